/*
 * Shows expenses under one heading per day with that day's total, each as a button that hands the
 * expense to onEdit. The rows come from expenses, while groups only lends them a category name and
 * colour, matched by expense id. Lines that isWagesLine recognises are listed and counted, but
 * their button is disabled.
 */
import { ColourDot } from "./ColourDot";
import { dayLabel } from "./ExpenseGroups";
import { type Expense, type ExpenseGroup, isWagesLine, sumOf } from "./figures";

type Props = {
  /**
   * An expense that is in none of these groups is still listed, without a category name or colour.
   */
  groups: readonly ExpenseGroup[];
  /**
   * Has to arrive with the newest day first, since nothing is sorted here.
   */
  expenses: readonly Expense[];
  money: (amount: number) => string;
  onEdit: (expense: Expense) => void;
};

/** The month's expenses day by day, the newest first. */
export function ExpenseDays({ groups, expenses, money, onEdit }: Props) {
  // Built once per render, so that a row finds its group by id without searching through all
  // groups.
  const groupOf = new Map(
    groups.flatMap((group) => group.expenses.map(({ id }) => [id, group] as const)),
  );
  // A Set keeps the order of first appearance: the days 12, 12, 11 become 12, 11.
  const days = [...new Set(expenses.map(({ spent_on }) => spent_on))];
  return days.map((day) => {
    // Keeps the order that the expenses of a day have in the list.
    const ofDay = expenses.filter(({ spent_on }) => spent_on === day);
    return (
      <section key={day} className="flex flex-col gap-2">
        <h2 className="flex justify-between font-bold">
          <span>{dayLabel(day)}</span> <span>{money(sumOf(ofDay))}</span>
        </h2>
        {ofDay.map((expense) => {
          const { id, vendor, note, paid_via, source, receipt_path, amount } = expense;
          const { name = "", colour = "" } = groupOf.get(id) ?? {};
          return (
            <button
              key={id}
              type="button"
              className="card flex w-full items-center gap-3 py-3 text-start"
              disabled={isWagesLine(expense)}
              onClick={() => onEdit(expense)}
            >
              <ColourDot colour={colour} />
              <span className="min-w-0 flex-1">
                <span className="block font-bold">{vendor || note || name || "Expense"}</span>
                <span className="block text-muted text-sm">
                  {name} · {paid_via}
                  {vendor && note && ` · ${note}`}
                  {source === "supplier_invoice" && " · from supplier invoice"}
                </span>
              </span>
              {receipt_path && <span title="Has receipt">📎</span>}
              <span className="font-extrabold">{money(amount)}</span>
            </button>
          );
        })}
      </section>
    );
  });
}
