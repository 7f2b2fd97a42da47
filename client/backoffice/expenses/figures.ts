/*
 * Defines the expense types and the calculations on them, without loading or saving anything.
 * Wages sums are given the shape of an expense, so they run through the same totals, groups and
 * export as entered ones; the prefix of their id is what tells them apart. Groups and month totals
 * share `sumOf`, so both are rounded the same way.
 */
import type { Database } from "../../../backend/schema";
import { sheetText } from "../../core/csv";
import { roundMoney } from "../../core/money";

type Tables = Database["public"]["Tables"];
export type Expense = Tables["expenses"]["Row"];
export type ExpenseCategory = Tables["expense_categories"]["Row"];

type Wages = { category_id: string | null; spent_on: string; amount: number };

/** What a month's wages come to, for whoever may not see them one by one. */
export const wagesLine = ({ category_id, spent_on, amount }: Wages): Expense => ({
  id: `wages-${category_id}`,
  restaurant_id: "",
  category_id,
  spent_on,
  amount,
  vendor: "Wages",
  note: null,
  paid_via: "bank",
  receipt_path: null,
  purchase_order_id: null,
  other_orders: [],
  invoice_no: null,
  source: "payroll",
  created_at: spent_on,
});
/** A sum of wages is no entry of its own. */
export const isWagesLine = ({ id }: Pick<Expense, "id">) => id.startsWith("wages-");

export const PAID_VIA_OPTIONS = [
  { value: "cash", label: "💵 Cash" },
  { value: "card", label: "💳 Card" },
  { value: "upi", label: "📱 UPI" },
  { value: "bank", label: "🏦 Bank" },
] as const;

export type ExpenseGroup = {
  key: string;
  name: string;
  colour: string;
  budget: number;
  spent: number;
  isOver: boolean;
  expenses: readonly Expense[];
};

/**
 * Always grouped with a budget of 0, so it is never marked as over.
 */
export const UNCATEGORISED = { key: "uncategorised", name: "Uncategorised", colour: "#94a3b8" };

/**
 * Rounds once, after adding, so float residue cannot push a sum past its budget. An empty list
 * gives 0.
 */
export const sumOf = (expenses: readonly Expense[]) =>
  roundMoney(expenses.reduce((sum, { amount }) => sum + amount, 0));

/** All active categories, and last what belongs to none of them. */
export function groupByCategory(
  categories: readonly ExpenseCategory[],
  expenses: readonly Expense[],
): ExpenseGroup[] {
  const active = new Set(categories.map(({ id }) => id));
  const group = (about: typeof UNCATEGORISED, budget: number, own: readonly Expense[]) => {
    const spent = sumOf(own);
    return { ...about, budget, spent, isOver: budget > 0 && spent > budget, expenses: own };
  };
  // Catches a null category and also an id that is not in the list, so no expense drops out of the
  // groups.
  const rest = expenses.filter(({ category_id }) => !category_id || !active.has(category_id));
  return [
    ...categories.map(({ id, name, color, monthly_budget }) =>
      group(
        { key: id, name, colour: color },
        monthly_budget ?? 0,
        expenses.filter(({ category_id }) => category_id === id),
      ),
    ),
    ...(rest.length ? [group(UNCATEGORISED, 0, rest)] : []),
  ];
}

/**
 * Not capped: 150 of 100 gives 150. A budget of 0 gives 0 and avoids dividing by zero.
 */
export const percentOf = (spent: number, budget: number) =>
  budget > 0 ? (spent / budget) * 100 : 0;

export function expensesCsv(
  categories: readonly ExpenseCategory[],
  expenses: readonly Expense[],
): string {
  const names = new Map(categories.map(({ id, name }) => [id, name]));
  // Fields are joined without quotes, so each run of commas and line breaks becomes one space:
  // "Market, Stall 4" turns into "Market  Stall 4", keeping the space that was there.
  const plain = (text: string | null | undefined) => sheetText(text).replace(/[,\r\n]+/g, " ");
  return [
    "Date,Category,Vendor,Note,Paid via,Amount",
    ...expenses.map(({ spent_on, category_id, vendor, note, paid_via, amount }) =>
      [
        spent_on,
        plain(names.get(category_id ?? "")),
        plain(vendor),
        plain(note),
        paid_via,
        amount,
      ].join(","),
    ),
  ].join("\n");
}
