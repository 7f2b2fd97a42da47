/*
 * Holds the fixed lists that staff breakages are shown with and the sums and rules worked out from
 * their rows. Lookups take plain strings and fall back instead of failing, so a value the lists
 * lack can still be drawn. Everything here is a pure function over rows that the caller has
 * already fetched.
 */
import type { Database } from "../../../backend/schema";

export const BREAKAGE_CATEGORIES = [
  { key: "crockery_glassware", label: "Crockery & Glassware", icon: "🍷" },
  { key: "kitchen_equipment", label: "Kitchen Equipment", icon: "🍳" },
  { key: "inventory_spoilage", label: "Food & Inventory Spoilage", icon: "🥩" },
  { key: "pos_hardware", label: "POS & Peripherals Hardware", icon: "💻" },
  { key: "cash_shortage", label: "Cash Drawer Shortage", icon: "💵" },
  { key: "other", label: "Other Damage / Loss", icon: "📦" },
] as const;

/**
 * A key that the list lacks becomes its own label, so the row still shows.
 */
export const breakageCategory = (key: string) =>
  BREAKAGE_CATEGORIES.find((category) => category.key === key) ?? { key, label: key, icon: "📦" };

export const BREAKAGE_PAYMENT_STATUSES = [
  {
    value: "pending_payroll_deduction",
    label: "🟡 Pending Payroll Deduction",
    tone: "tone-warning",
  },
  { value: "deducted_in_payroll", label: "🟢 Deducted in Payroll", tone: "tone-success" },
  { value: "paid_cash", label: "💵 Paid Directly in Cash", tone: "tone-info" },
  { value: "waived", label: "⚪ Waived / Written Off by Management", tone: "tone-neutral" },
] as const;

/**
 * An unlisted status gets the same warning tone as a pending deduction.
 */
export const breakageTone = (status: string) =>
  BREAKAGE_PAYMENT_STATUSES.find(({ value }) => value === status)?.tone ?? "tone-warning";

/** `paid_cash` reads as "paid cash". */
export const statusWords = (status: string) => status.replaceAll("_", " ");

type Person = { id: string; full_name: string | null } | null;
export type Breakage = Database["public"]["Tables"]["staff_breakages"]["Row"] & {
  staff: Person;
  recorder: Person;
  /** The payslip that deducted the charge, for those who may read it. */
  slip: { run: { title: string; period_month: string } | null } | null;
};

/**
 * Pending and deducted needn't add up to charged, because waived and cash-paid rows count in
 * charged alone. Charges of 100 pending, 40 waived and 5 deducted give charged 145, pending 100,
 * deducted 5. An empty list gives zeros.
 */
export function breakageTotals(breakages: readonly Breakage[]) {
  // Called without a status, it sums the rows of every status.
  const charged = (status?: string) =>
    breakages
      .filter(({ payment_status }) => !status || payment_status === status)
      .reduce((sum, { amount_charged }) => sum + amount_charged, 0);
  return {
    count: breakages.length,
    loss: breakages.reduce((sum, { total_cost }) => sum + total_cost, 0),
    charged: charged(),
    pending: charged("pending_payroll_deduction"),
    deducted: charged("deducted_in_payroll"),
  };
}

/** The charge follows the cost until somebody decides otherwise. */
export const chargeForCost = (cost: string, old: { cost: string; charge: string }) =>
  old.charge === "" || old.charge === old.cost ? cost : old.charge;
