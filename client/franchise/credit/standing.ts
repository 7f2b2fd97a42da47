import { isPlainObject } from "../../core/plain-object";
import type { Restaurant } from "../../core/session/app-context";
import type { Statement } from "../billing/fees";

export type CreditStanding = {
  isCoco: boolean;
  creditLimit: number;
  openBalance: number;
  availableCredit: number;
  utilizationPct: number;
  overdueCount: number;
  overdueAmount: number;
  overrideActive: boolean;
  holdActive: boolean;
};

type Owed = Pick<
  Statement,
  "franchisor_id" | "franchisee_id" | "of_former_partner" | "status" | "total_amount" | "due_date"
>;

const sumOf = (statements: readonly Owed[]) =>
  statements.reduce((sum, { total_amount }) => sum + (Number(total_amount) || 0), 0);

/**
 * What an outlet owes its head office, and whether it may still order machines. What it owes a former one, and what a former
 * partner owes, is no matter of its credit here. The server decides the same.
 */
export function computeCreditStanding(
  outlet: Pick<Restaurant, "id" | "parent_franchise_id" | "franchise_policies">,
  statements: readonly Owed[],
): CreditStanding {
  const terms = isPlainObject(outlet.franchise_policies) ? outlet.franchise_policies : {};
  const isCoco = terms.ownership_model === "COCO";
  const creditLimit = Number(terms.credit_limit ?? (isCoco ? 1_000_000 : 250_000));
  const today = new Date().toISOString().slice(0, 10);
  const open = statements.filter(
    ({ franchisor_id, franchisee_id, of_former_partner, status, total_amount }) =>
      franchisee_id === outlet.id &&
      !of_former_partner &&
      franchisor_id === outlet.parent_franchise_id &&
      status !== "paid" &&
      status !== "cancelled" &&
      // What the head office owes holds up nobody.
      total_amount > 0,
  );
  const overdue = open.filter(
    ({ status, due_date }) => status === "overdue" || Boolean(due_date && due_date < today),
  );
  const openBalance = sumOf(open);
  const overrideActive = terms.credit_hold_override === true;
  return {
    isCoco,
    creditLimit,
    openBalance,
    availableCredit: Math.max(0, creditLimit - openBalance),
    utilizationPct:
      creditLimit > 0 ? Math.min(999, Math.round((openBalance / creditLimit) * 100)) : 0,
    overdueCount: overdue.length,
    overdueAmount: sumOf(overdue),
    overrideActive,
    holdActive: !isCoco && !overrideActive && (openBalance > creditLimit || overdue.length > 0),
  };
}
