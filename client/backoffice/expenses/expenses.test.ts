/*
 * Checks the pure calculations behind the expense screens: stepping between months, grouping
 * against budgets and the CSV text. The fixtures are cast to the row types and fill in only some
 * of the columns.
 */
import { expect, test } from "vitest";
import { type Expense, type ExpenseCategory, expensesCsv, groupByCategory } from "./figures";
import { monthStart, nextMonthStart, previousMonthStart } from "./months";

const food = { id: "food", name: "Food, drinks", color: "#16a34a", monthly_budget: 100 };
const categories = [food] as ExpenseCategory[];
const expense = (amount: number, category_id: string | null, vendor: string | null = null) =>
  ({
    amount,
    category_id,
    vendor,
    note: null,
    paid_via: "cash",
    spent_on: "2026-03-02",
  }) as Expense;

test("months follow each other over the turn of the year", () => {
  expect(monthStart("2026-12-24")).toBe("2026-12-01");
  expect(nextMonthStart("2026-12-01")).toBe("2027-01-01");
  expect(previousMonthStart("2026-01-01")).toBe("2025-12-01");
});

test("a budget that is used up to the cent is not exceeded", () => {
  // These add up to exactly the budget of 100, and reaching it must not count as over.
  const cents = [28.1, 35.95, 35.95].map((amount) => expense(amount, "food"));
  expect(groupByCategory(categories, cents)).toMatchObject([{ spent: 100, isOver: false }]);
  // One cent more takes food to 100.01, while 5 under an unknown category and 6 without any meet
  // in one group of 11.
  const more = [...cents, expense(0.01, "food"), expense(5, "removed"), expense(6, null)];
  expect(groupByCategory(categories, more)).toMatchObject([
    { spent: 100.01, isOver: true },
    { name: "Uncategorised", spent: 11 },
  ]);
});

test("every line of the export has six fields", () => {
  // Commas inside names would add fields, so they must come out as spaces.
  const rows = [expense(12.5, "food", "North Market, Stall 4"), expense(3, "removed")];
  expect(expensesCsv(categories, rows)).toBe(
    "Date,Category,Vendor,Note,Paid via,Amount\n2026-03-02,Food  drinks,North Market  Stall 4,,cash,12.5\n2026-03-02,,,,cash,3",
  );
});
