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

/** What the outlet still owes; a statement is paid in full or not at all. */
export const balanceOf = ({ status, total_amount }: Pick<Statement, "status" | "total_amount">) =>
  status === "paid" || status === "cancelled" ? 0 : Number(total_amount) || 0;

type Billed = Pick<Statement, "franchisee_id" | "billing_type" | "status" | "period_end">;

/** Those without a combined statement of this month: a second one would bill the same sales again. */
export const withoutMonthlyStatement = <Outlet extends { id: string }>(
  outlets: readonly Outlet[],
  statements: readonly Billed[],
  firstOfMonth: string,
) =>
  outlets.filter(
    ({ id }) =>
      !statements.some(
        (one) =>
          one.franchisee_id === id &&
          one.billing_type === "combined" &&
          one.status !== "cancelled" &&
          one.period_end >= firstOfMonth,
      ),
  );

export function totalsOf(statements: readonly Pick<Statement, "status" | "total_amount">[]) {
  let billed = 0;
  let collected = 0;
  for (const { status, total_amount } of statements) {
    if (status !== "cancelled") billed += Number(total_amount) || 0;
    if (status === "paid") collected += Number(total_amount) || 0;
  }
  return { billed, collected, open: Math.max(0, billed - collected) };
}

/** Contracts count by UTC days. */
export const utcDay = (offset = 0) =>
  new Date(Date.now() + offset * 86_400_000).toISOString().slice(0, 10);

export const statementTone = (status: string) =>
  status === "paid" ? "tone-success" : status === "overdue" ? "tone-danger" : "tone-warning";
