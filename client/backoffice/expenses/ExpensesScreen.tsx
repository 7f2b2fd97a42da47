/*
 * Shows one month of a restaurant's expenses against its budgets and opens the forms for adding,
 * editing, scanning and arranging categories. Categories and the chosen month's expenses come from
 * two queries, and `groupByCategory` joins them on each render; the summary, tiles and list all
 * read those groups. `month` drives the expense query, `viewMode` picks the layout, and `edited`
 * and `dialog` decide what lies on top. After a change the children call `finish` or `refresh`, so
 * new figures arrive through the queries and are not patched in here.
 */
import { useState } from "react";
import { AiTools, useIsAiOff } from "../../ai";
import { supabase } from "../../core/backend/supabase";
import { downloadFile } from "../../core/device/download-file";
import { formatMoney, roundMoney } from "../../core/money";
import { useRestaurant } from "../../core/session/app-context";
import { runWithToast } from "../../core/toast";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { Icon } from "../../core/ui/Icon";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { addDaysToDateKey, formatVenueDateTime, venueBusinessDate } from "../../core/venue-time";
import { BudgetBar } from "./BudgetBar";
import { ColourDot } from "./ColourDot";
import { ExpenseCategoriesEditor } from "./ExpenseCategoriesEditor";
import { ExpenseDays } from "./ExpenseDays";
import { ExpenseForm } from "./ExpenseForm";
import { ExpenseGroups } from "./ExpenseGroups";
import {
  type Expense,
  type ExpenseGroup,
  expensesCsv,
  groupByCategory,
  percentOf,
  sumOf,
} from "./figures";
import { monthStart, nextMonthStart, previousMonthStart } from "./months";
import { useExpenseCategories, useExpensesOfMonth, useRefreshExpenses } from "./queries";
import { ReceiptScanDialog } from "./ReceiptScanDialog";

type Money = (amount: number) => string;
/**
 * One shared array serves while a query has no data, so the fallback keeps the same reference from
 * render to render.
 */
const NOTHING: never[] = [];

export function ExpensesScreen() {
  const restaurant = useRestaurant();
  const { id, timezone, business_day_start, currency, locale } = restaurant;
  // The venue's own business date, from its timezone and the hour its day starts; around midnight
  // it can differ from the date on the device.
  const today = venueBusinessDate(timezone, business_day_start);
  // Computed on mount only: if `today` moves on while the screen stays open, the chosen month
  // stays put.
  const [month, setMonth] = useState(() => monthStart(today));
  const [viewMode, setViewMode] = useViewMode("expenses-entries");
  // Null keeps the form closed, "new" opens it blank, and an expense opens it filled with that
  // entry.
  const [edited, setEdited] = useState<Expense | "new" | null>(null);
  const isAiOff = useIsAiOff();
  const [dialog, setDialog] = useState<"scan" | "categories" | null>(null);
  const cats = useExpenseCategories(id);
  // The month is part of the query key, so stepping to another month loads and caches that month
  // separately.
  const list = useExpensesOfMonth(id, month);
  const refresh = useRefreshExpenses();
  const categories = cats.data ?? NOTHING;
  const expenses = list.data ?? NOTHING;

  const money = (amount: number) => formatMoney(amount, currency, locale);
  // Holds every active category, even one without expenses, plus an uncategorised group when
  // something belongs there.
  const groups = groupByCategory(categories, expenses);
  // Leaves out categories with neither expenses nor a budget. A budgeted category without expenses
  // stays, and its section then says that nothing was recorded.
  const shownGroups = groups.filter((group) => group.expenses.length > 0 || group.budget > 0);
  // Takes the keys of the shown groups only, so expanding or collapsing all matches the sections
  // on screen.
  const folding = useCollapsibleGroups(shownGroups.map(({ key }) => key));
  // Both queries are needed for correct groups, so a failure of either one replaces the figures
  // with the error.
  const error = cats.error ?? list.error;
  // Date keys compare correctly as text, which is how the Next button finds its limit of 31 days
  // after today. On 2026-03-15 the limit is 2026-04-15: April can be opened, but from there
  // 2026-05-01 lies past it and the button is disabled.
  const next = nextMonthStart(month);

  // Exports all loaded expenses of the month, wages sums included, whatever the view mode or
  // folding. The first seven characters of "2026-03-01" give the file name expenses_2026-03.csv.
  function exportMonth() {
    const text = expensesCsv(categories, expenses);
    downloadFile(`expenses_${month.slice(0, 7)}.csv`, text, "text/csv");
  }
  // Shared by all three overlays, so it resets both states; clearing the one that is already null
  // changes nothing.
  function close() {
    setEdited(null);
    setDialog(null);
  }
  // For children that have saved something: the overlay goes first, then the queries are told that
  // expenses changed. The categories editor calls `refresh` alone and so stays open.
  function finish() {
    close();
    refresh();
  }
  // Used in the empty state, where the scan button appears next to the plain one only if `AiTools`
  // renders its children.
  const addButtons = (
    <>
      <AiTools>
        <button type="button" className="btn" onClick={() => setDialog("scan")}>
          <Icon name="receipt" size={18} /> Scan receipt (AI)
        </button>
      </AiTools>
      <button type="button" className="btn btn-primary" onClick={() => setEdited("new")}>
        ＋ Add expense
      </button>
    </>
  );

  // The middle part shows an error first, then loading, then the figures. The form and dialogs sit
  // outside that choice, so a reload or a failed query does not unmount a half-filled form. The
  // two modals are mounted only while needed and start fresh, whereas `ReceiptScanDialog` stays
  // mounted and must clear itself. Tiles drop the uncategorised group by checking each key against
  // the category ids.
  return (
    <div className="scroll-y flex h-full flex-col gap-4 p-4 lg:p-6">
      <header className="flex flex-wrap items-center gap-2">
        <button
          type="button"
          className="btn px-3"
          aria-label="Previous month"
          onClick={() => setMonth(previousMonthStart(month))}
        >
          ◀
        </button>
        <h1 className="min-w-36 flex-1 text-center font-extrabold text-xl sm:flex-none">
          {formatVenueDateTime(`${month}T12:00:00Z`, "UTC", "MMMM yyyy")}
        </h1>
        <button
          type="button"
          className="btn px-3"
          aria-label="Next month"
          disabled={next > addDaysToDateKey(today, 31)}
          onClick={() => setMonth(next)}
        >
          ▶
        </button>
        <button
          type="button"
          className="btn btn-primary max-sm:w-full sm:ms-auto"
          onClick={() => setEdited("new")}
        >
          ＋ Add expense
        </button>
      </header>
      <div className="kv-pill-rail kv-pill-rail-md-wrap shrink-0 items-center">
        <ViewModeToggle
          value={viewMode}
          onChange={setViewMode}
          preferenceKey="expenses-entries"
          label="Expenses"
        />
        <AiTools>
          <button type="button" className="btn btn-sm" onClick={() => setDialog("scan")}>
            <Icon name="receipt" size={16} /> Scan receipt (AI)
          </button>
        </AiTools>
        <button type="button" className="btn btn-sm" onClick={() => setDialog("categories")}>
          Categories & budgets
        </button>
        <button
          type="button"
          className="btn btn-sm"
          disabled={expenses.length === 0}
          onClick={exportMonth}
        >
          CSV
        </button>
        {viewMode === "list" && shownGroups.length > 0 && (
          <ExpandCollapseAllButtons
            allExpanded={folding.allExpanded}
            allCollapsed={folding.allCollapsed}
            onExpandAll={folding.expandAll}
            onCollapseAll={folding.collapseAll}
            label="expense categories"
          />
        )}
      </div>

      {error ? (
        <ErrorState error={error} onRetry={refresh} />
      ) : list.isPending || cats.isPending ? (
        <LoadingRows />
      ) : (
        <>
          <section className="card flex flex-col gap-4">
            <MonthSummary groups={groups} spent={sumOf(expenses)} money={money} />
            {categories.length === 0 ? (
              <StandardCategories restaurantId={id} onAdded={refresh} />
            ) : (
              viewMode === "cards" && (
                <CategoryTiles
                  groups={groups.filter(({ key }) => categories.some(({ id }) => id === key))}
                  money={money}
                />
              )
            )}
          </section>
          {expenses.length === 0 && (
            <EmptyState
              icon="🧾"
              title="No expenses this month"
              hint={
                isAiOff
                  ? "Add bills manually. Supplier invoices you receive in Stock appear here automatically."
                  : "Add bills manually or scan a receipt photo/PDF for review. Supplier invoices you receive in Stock appear here automatically."
              }
              action={<div className="flex flex-wrap justify-center gap-2">{addButtons}</div>}
            />
          )}
          {viewMode === "list" ? (
            <ExpenseGroups
              groups={shownGroups}
              folding={folding}
              money={money}
              onEdit={setEdited}
            />
          ) : (
            <ExpenseDays groups={groups} expenses={expenses} money={money} onEdit={setEdited} />
          )}
        </>
      )}

      {edited && (
        <Modal open onClose={close} title={edited === "new" ? "Add expense" : "Edit expense"}>
          <ExpenseForm
            initial={edited === "new" ? undefined : edited}
            cats={categories}
            today={today}
            onDone={finish}
          />
        </Modal>
      )}
      <ReceiptScanDialog
        open={dialog === "scan"}
        cats={categories}
        today={today}
        onClose={close}
        onSaved={finish}
      />
      {dialog === "categories" && (
        <Modal open wide onClose={close} title="Categories & monthly budgets">
          <ExpenseCategoriesEditor cats={categories} onChanged={refresh} />
        </Modal>
      )}
    </div>
  );
}

type SummaryProps = { groups: readonly ExpenseGroup[]; spent: number; money: Money };

/**
 * Compares the month's whole spending, uncategorised expenses included, with the sum of all
 * category budgets. With budgets of 100 and 50 and 160 spent it shows 10 over; with exactly 150
 * spent it shows 0 left, since only more than the budget counts as over. Without any budget just
 * the sum spent appears.
 */
function MonthSummary({ groups, spent, money }: SummaryProps) {
  // Rounding after the addition removes floating-point residue, such as 0.1 + 0.2 giving
  // 0.30000000000000004, which could otherwise tip the comparison with `spent`.
  const budget = roundMoney(groups.reduce((sum, group) => sum + group.budget, 0));
  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap items-end justify-between gap-x-4">
        <div>
          <p className="text-muted text-sm">Spent this month</p>
          <p className="font-extrabold text-3xl">{money(spent)}</p>
        </div>
        {budget > 0 && (
          <div className="sm:text-right">
            <p className="text-muted text-sm">Budget {money(budget)}</p>
            <p className={`font-bold ${spent > budget ? "text-danger" : "text-success"}`}>
              {money(Math.abs(budget - spent))} {spent > budget ? "over" : "left"}
            </p>
          </div>
        )}
      </div>
      {budget > 0 && <BudgetBar spent={spent} budget={budget} />}
    </div>
  );
}

function CategoryTiles({ groups, money }: { groups: readonly ExpenseGroup[]; money: Money }) {
  return (
    <div className="grid grid-cols-[repeat(auto-fill,minmax(10rem,1fr))] gap-3">
      {groups.map(({ key, name, colour, spent, budget, isOver }) => {
        // Comes out as 0 for a category without a budget, and the block that would show it is then
        // skipped.
        const percent = percentOf(spent, budget);
        // Warns above 80 percent and up to the full budget: 80 of 100 stays muted, while 85 and
        // 100 are coloured. Beyond the budget `isOver` switches to the danger text and this value
        // is not used.
        const ink = percent > 80 ? "text-warning" : "text-muted";
        return (
          <div key={key} className="flex flex-col gap-1 rounded-xl border border-line p-3 text-sm">
            <p className="flex items-center gap-2 font-semibold">
              <ColourDot colour={colour} /> <span className="truncate">{name}</span>
            </p>
            <p className="font-extrabold text-lg">{money(spent)}</p>
            {budget > 0 && (
              <>
                <BudgetBar spent={spent} budget={budget} />
                {isOver ? (
                  <p className="font-bold text-danger">
                    ⚠ {money(spent - budget)} over budget of {money(budget)}
                  </p>
                ) : (
                  <p className={ink}>
                    {Math.round(percent)}% of {money(budget)}
                  </p>
                )}
              </>
            )}
          </div>
        );
      })}
    </div>
  );
}

/**
 * Offered only while the restaurant has no active categories. Once `onAdded` has brought the new
 * ones in, the parent stops rendering it.
 */
function StandardCategories({
  restaurantId,
  onAdded,
}: {
  restaurantId: string;
  onAdded: () => void;
}) {
  const [isAdding, setIsAdding] = useState(false);
  // The button stays disabled while the call runs, so a second click cannot start another one. It
  // is enabled again whatever `ok` says, which lets the user retry after a failure, but the parent
  // refreshes only on success.
  async function add() {
    setIsAdding(true);
    const { ok } = await runWithToast(
      () => supabase.rpc("ensure_default_expense_categories", { p_restaurant: restaurantId }),
      "Standard categories added",
    );
    setIsAdding(false);
    if (ok) onAdded();
  }
  return (
    <p className="flex flex-wrap items-center gap-3">
      Start with standard categories (ingredients, utilities, rent…)?
      <button type="button" className="btn btn-sm btn-primary" disabled={isAdding} onClick={add}>
        Add them
      </button>
    </p>
  );
}
