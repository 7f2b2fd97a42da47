/*
 * Renders a month's expenses as one collapsible section per category group, with an expandable row
 * for each expense. Two kinds of open state meet here: the caller's `folding` decides which
 * sections are open, while the open rows are tracked inside this component. Amounts are formatted
 * by the caller's `money`, and Edit hands the whole expense back through `onEdit`, so nothing is
 * written here.
 */
import type { Row } from "../../../backend/schema";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import type { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { formatVenueDateTime } from "../../core/venue-time";
import { type Expense, type ExpenseGroup, isWagesLine } from "./figures";

type Props = {
  groups: readonly ExpenseGroup[];
  /**
   * Sections look up and toggle their open state by group `key`, so this must be built from the
   * keys of the same `groups`.
   */
  folding: ReturnType<typeof useCollapsibleGroups>;
  money: (amount: number) => string;
  onEdit: (expense: Expense) => void;
};

/**
 * A source without an entry here is labelled "Manual / OCR" in the row details.
 */
const SOURCES: Partial<Record<Row<"expenses">["source"], string>> = {
  supplier_invoice: "Supplier invoice",
  payroll: "Payroll",
};

/**
 * Noon UTC, formatted in UTC, keeps the calendar day of the key: "2026-03-02" reads Mon 2 Mar in
 * whatever zone the browser runs.
 */
export const dayLabel = (date: string) =>
  formatVenueDateTime(`${date}T12:00:00Z`, "UTC", "EEE d MMM");

/**
 * A budget of 0 means no budget, and the subtitle then gives only the sum spent. With 120 spent of
 * 100 it adds that 20 is over. Wages lines get no Edit button, because they are sums with no
 * expense entry behind them.
 */
export function ExpenseGroups({ groups, folding, money, onEdit }: Props) {
  const rows = useRowExpansion();
  return groups.map(({ key, name, colour, budget, spent, isOver, expenses }) => (
    <CollapsibleSection
      key={key}
      testId={`expense-cat-${key}`}
      title={name}
      count={expenses.length}
      accentColor={colour}
      subtitle={
        budget > 0
          ? `${money(spent)} of ${money(budget)} budget${isOver ? ` (${money(spent - budget)} over)` : ""}`
          : `${money(spent)} spent`
      }
      badges={isOver && <span className="chip tone-danger">Over budget</span>}
      open={folding.isOpen(key)}
      onToggle={() => folding.toggle(key)}
      className="shrink-0"
      bodyClassName="kv-list px-2 pb-2 sm:px-4 sm:pb-4"
    >
      {expenses.length === 0 && (
        <p className="text-muted text-sm">No expenses recorded in {name} this month.</p>
      )}
      {expenses.map((expense) => (
        <ExpandableListRow
          key={expense.id}
          open={rows.isExpanded(expense.id)}
          onToggle={() => rows.toggleRow(expense.id)}
          toggleLabel={`Toggle details for ${expense.vendor || name} expense`}
          accentColor={colour}
          summary={
            <>
              <span className="flex flex-wrap items-center gap-2 font-bold">
                {expense.vendor || expense.note || name || "Expense"}
                {expense.receipt_path && (
                  <span className="chip" title="Has receipt">
                    📎 Receipt
                  </span>
                )}
              </span>
              <span className="block text-muted text-sm">
                {dayLabel(expense.spent_on)} · {expense.paid_via.toUpperCase()}
              </span>
            </>
          }
          amount={money(expense.amount)}
          actions={
            !isWagesLine(expense) && (
              <button type="button" className="btn btn-sm" onClick={() => onEdit(expense)}>
                Edit
              </button>
            )
          }
        >
          <div className="flex flex-wrap gap-2">
            <span className="chip">Category: {name}</span>
            {expense.note && (
              <span className="chip h-auto whitespace-normal">Note: {expense.note}</span>
            )}
            <span className="chip">Source: {SOURCES[expense.source] ?? "Manual / OCR"}</span>
          </div>
        </ExpandableListRow>
      ))}
    </CollapsibleSection>
  ));
}
