import type { Database, Row } from "../../../backend/schema";
import { entryOf, isPlainObject } from "../../core/plain-object";
import type { Restaurant } from "../../core/session/app-context";
import { formatShortDate } from "../../core/short-date";
import type { FranchiseConsoleData } from "../console/data";

export type Statement = FranchiseConsoleData["invoices"][number];

export const FRANCHISE_FEE_MODELS = [
  {
    id: "combined",
    label: "Combined Monthly Statement",
    description: "Royalty % + National Ad Fund % + Fixed Tech Fee + Unbilled Supply/Asset Orders",
    icon: "🧾",
  },
  {
    id: "royalty_only",
    label: "Sales Royalty (% or Min Guarantee)",
    description: "Percentage of outlet sales with automatic Minimum Monthly Guarantee floor",
    icon: "📈",
  },
  {
    id: "marketing_fund",
    label: "National Brand & Ad-Fund Levy",
    description: "Co-op marketing & loyalty fund contribution % on outlet revenue",
    icon: "📣",
  },
  {
    id: "fixed_license",
    label: "Fixed Software / Brand License Fee",
    description: "Flat recurring monthly brand license, POS & KDS tech fee",
    icon: "🏢",
  },
  {
    id: "supply_orders",
    label: "Supply, Packaging & Store Asset Orders",
    description: "Consolidates unbilled ingredient, packaging, fryer & signage POs",
    icon: "📦",
  },
  {
    id: "per_order_fee",
    label: "Per-Order Digital / QR Transaction Levy",
    description: "Fixed fee multiplied by completed outlet order count in period",
    icon: "🔢",
  },
  {
    id: "custom",
    label: "Custom Charge / Training / Ad-Fund Rebate",
    description: "Bespoke audit fee, store opening kit, capex installment, or co-op rebate",
    icon: "✍️",
  },
] as const;

export const feeModelLabel = (id: string) => {
  const model = FRANCHISE_FEE_MODELS.find((one) => one.id === id);
  return model ? `${model.icon} ${model.label}` : id;
};

type Sum = Pick<Statement, "status" | "total_amount">;

/** Whose it is, where the store is another one's by now: nobody asks the present partner for it, or pays it out to him. */
export const formerPartnerOf = ({
  of_former_partner,
  former_partner,
}: Pick<Statement, "of_former_partner"> & { former_partner: string | null }) =>
  of_former_partner
    ? former_partner
      ? `Former partner: ${former_partner}`
      : "A former partner"
    : null;

/** Where no next statement will take off what was asked too much, the head office pays it out. */
export const isCreditNote = ({ total_amount }: Pick<Statement, "total_amount">) => total_amount < 0;

/** What the outlet still owes; a statement is paid in full or not at all. */
export const balanceOf = ({ status, total_amount }: Sum) =>
  status === "paid" || status === "cancelled" ? 0 : Math.max(0, Number(total_amount) || 0);

/**
 * Whether a next statement takes what a cancelled one leaves: not of an outlet that has left, also when it has come back since.
 * The server decides the same (`is_renewable`).
 */
export function isOfThisStay(
  { franchisee_id, period_end }: Pick<Statement, "franchisee_id" | "period_end">,
  outlets: readonly Pick<Restaurant, "id" | "franchise_policies">[],
) {
  const outlet = outlets.find(({ id }) => id === franchisee_id);
  const terms = isPlainObject(outlet?.franchise_policies) ? outlet.franchise_policies : {};
  return Boolean(outlet) && String(terms._joined_on ?? "") <= period_end;
}

type BilledDays = Database["public"]["Functions"]["franchise_billing_days"]["Returns"][number];
const FEE_NAMES: Record<Row<"franchise_billed">["fee"], string> = {
  royalty: "Royalty",
  marketing_fund: "Ad-Fund",
  fixed_fee: "Fixed Fee",
  per_order_fee: "Per-Order Fee",
};

/** Which days each fee has had, and which a bill takes between these dates. Fees with the same days share a row. */
export function describeBillingDays(days: readonly BilledDays[], start = "", end = "") {
  const rows = new Map<string, { fees: string[]; billed: string[]; taken: string[] }>();
  for (const fee of new Set(days.map((one) => one.fee))) {
    const spans = (isBilled: boolean) =>
      days
        .filter((one) => one.fee === fee && one.is_billed === isBilled)
        .map(({ first_day, last_day }) => [
          !isBilled && start > first_day ? start : first_day,
          !isBilled && end && end < last_day ? end : last_day,
        ])
        .filter(([first = "", last = ""]) => first <= last)
        .map(([first, last]) => [...new Set([first, last])].map(formatShortDate).join(" – "));
    const row = { billed: spans(true), taken: spans(false) };
    const key = JSON.stringify(row);
    rows.set(key, {
      ...row,
      fees: [...(rows.get(key)?.fees ?? []), entryOf(FEE_NAMES, fee) ?? fee],
    });
  }
  return [...rows.values()];
}

export function totalsOf(statements: readonly Sum[]) {
  let [billed, collected, open] = [0, 0, 0];
  for (const statement of statements) {
    const amount = Number(statement.total_amount) || 0;
    if (statement.status !== "cancelled") billed += amount;
    if (statement.status === "paid") collected += amount;
    open += balanceOf(statement);
  }
  return { billed, collected, open };
}

/** Contracts count by UTC days. */
export const utcDay = (offset = 0) =>
  new Date(Date.now() + offset * 86_400_000).toISOString().slice(0, 10);

/** One that nobody paid in time is overdue, whoever looks and whatever was written down. */
export const statementStatusOf = ({
  status,
  due_date,
}: Pick<Statement, "status" | "due_date">): Statement["status"] =>
  status !== "paid" && status !== "cancelled" && due_date && due_date < utcDay()
    ? "overdue"
    : status;

export const statementLabel = (statement: Statement) =>
  isCreditNote(statement) && statement.status !== "cancelled"
    ? statement.status === "paid"
      ? "PAID OUT"
      : "CREDIT NOTE"
    : statementStatusOf(statement).toUpperCase();

export const statementTone = (status: Statement["status"]) =>
  status === "paid" ? "tone-success" : status === "overdue" ? "tone-danger" : "tone-warning";
