/*
 * Shows one staff member's breakages as four totals and a list, and lets a manager add, settle or
 * delete them. A single query supplies both the totals and the rows, so they describe the same
 * records. Writes go through useBreakageWrites: the form records, the row buttons settle, and
 * deletion waits for a confirmation. The ledger owns the open state of the form and builds the
 * buttons that it passes into each row.
 */
import { useState } from "react";
import { formatMoney } from "../../core/money";
import type { Restaurant } from "../../core/session/app-context";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { PlusSign } from "../../core/ui/PlusSign";
import { StatTile } from "../../core/ui/StatTile";
import { useConfirm } from "../../core/ui/use-confirm";
import { BreakageForm } from "./BreakageForm";
import {
  type Breakage,
  breakageCategory,
  breakageTone,
  breakageTotals,
  statusWords,
} from "./breakages";
import { useBreakages, useBreakageWrites } from "./queries";

/**
 * canManage decides whether the add button, the form and the row actions are rendered. Without it
 * the ledger is a plain list with totals.
 */
type Props = { restaurant: Restaurant; userId: string; staffName: string; canManage: boolean };

/** What one person broke or lost, and how the charge for it is settled. */
export function BreakageLedger({ restaurant, userId, staffName, canManage }: Props) {
  const { data: breakages, error, refetch } = useBreakages(restaurant.id, userId);
  // Settling is offered while a row is pending_payroll_deduction. Once its status is paid_cash or
  // waived, both settle buttons disappear and deletion remains.
  const writes = useBreakageWrites(restaurant.id);
  // The promise from confirm is answered through dialog, so dialog must stay in the rendered
  // output or the question can't appear.
  const { confirm, dialog } = useConfirm();
  // The form stays mounted and merely gets isOpen, which is what lets it keep typed text after
  // Cancel. The add button is hidden while the form is open.
  const [isAdding, setIsAdding] = useState(false);
  // Binds the restaurant's currency and locale once, so tiles and rows format amounts alike.
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);

  // Checked before the data, so an error takes the place of the list even if breakages are still
  // at hand. The retry runs the same query again.
  if (error) return <ErrorState error={error} onRetry={refetch} />;
  // Missing data means loading here, while an empty array passes on and leads to the empty state
  // with its totals.
  if (!breakages) return <LoadingRows />;
  // Must follow the two returns above, since breakages may be undefined before them.
  const totals = breakageTotals(breakages);

  return (
    <div className="grid gap-4">
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <StatTile
          label="Total Incidents"
          value={totals.count}
          hint={`Total loss: ${money(totals.loss)}`}
        />
        <StatTile
          label="Charged to Staff"
          value={money(totals.charged)}
          hint="Assigned liability"
        />
        <StatTile
          label="Pending Payroll"
          value={money(totals.pending)}
          hint="Queued for deduction"
        />
        <StatTile
          label="Deducted in Payroll"
          value={money(totals.deducted)}
          hint="Recovered to date"
        />
      </div>
      <header className="flex flex-wrap items-center justify-between gap-3">
        <div className="min-w-0 flex-[1_1_16rem]">
          <h3 className="kv-section-title">Recorded Breakages & Losses ({staffName})</h3>
          <p className="text-muted text-sm">
            Track broken glassware, kitchen equipment damage, or drawer shortages charged to this
            staff member.
          </p>
        </div>
        {canManage && !isAdding && (
          <button type="button" className="btn btn-primary" onClick={() => setIsAdding(true)}>
            <PlusSign /> Record Breakage / Loss
          </button>
        )}
      </header>
      {canManage && (
        <BreakageForm
          isOpen={isAdding}
          currency={restaurant.currency}
          onClose={() => setIsAdding(false)}
          onSave={(breakage) => writes.record(userId, breakage)}
        />
      )}
      {breakages.length === 0 ? (
        <EmptyState
          icon="✨"
          title="No Breakage or Loss Records"
          hint={`No breakages or equipment damages have been recorded for ${staffName}.`}
        />
      ) : (
        <ul className="kv-list">
          {breakages.map((breakage) => (
            <BreakageRow key={breakage.id} {...{ breakage, money }}>
              {canManage && breakage.payment_status === "pending_payroll_deduction" && (
                <>
                  <button
                    type="button"
                    className="btn btn-sm"
                    title="Mark as directly settled in cash"
                    onClick={() => writes.settle(breakage.id, "paid_cash")}
                  >
                    Paid Cash
                  </button>
                  <button
                    type="button"
                    className="btn btn-sm"
                    title="Waive charge for this incident"
                    onClick={() => writes.settle(breakage.id, "waived")}
                  >
                    Waive
                  </button>
                </>
              )}
              {canManage && (
                <button
                  type="button"
                  className="btn btn-ghost btn-sm"
                  title="Delete breakage record"
                  aria-label={`Delete breakage record ${breakage.item_name}`}
                  onClick={async () => {
                    const question = "Are you sure you want to delete this breakage record?";
                    // Nothing is removed until the dialog has been answered with yes. The row is
                    // not taken out here, so it disappears once the query delivers a list without
                    // it.
                    if (await confirm(question, "Delete")) writes.remove(breakage.id);
                  }}
                >
                  ✕
                </button>
              )}
            </BreakageRow>
          ))}
        </ul>
      )}
      {dialog}
    </div>
  );
}

/**
 * The row knows nothing of permissions or writes. Its buttons come in as children, so a new action
 * belongs in the ledger.
 */
type RowProps = {
  breakage: Breakage;
  money: (amount: number) => string;
  /**
   * For a viewer who can't manage, both conditions give false and React renders nothing. The
   * wrapper is then truly empty, and its empty:hidden class removes it from the layout.
   */
  children: React.ReactNode;
};

/**
 * Looks up the icon and label from the stored category key and derives the chip's colour and words
 * from the payment status. Cost and charge stand side by side because staff may be charged less
 * than the loss: 80 lost and 40 charged appear as two amounts.
 */
function BreakageRow({ breakage, money, children }: RowProps) {
  const category = breakageCategory(breakage.category);
  return (
    <li className="kv-list-row flex flex-wrap items-center gap-x-4 gap-y-2 px-4 py-3">
      <div className="min-w-0 flex-[1_1_14rem]">
        <p className="font-semibold">
          {category.icon} {breakage.item_name}
        </p>
        <p className="text-muted text-sm">
          {breakage.incident_date} · {category.label}
        </p>
        {breakage.notes && (
          <p translate="no" className="text-muted text-sm">
            "{breakage.notes}"
          </p>
        )}
      </div>
      <span className={`chip uppercase ${breakageTone(breakage.payment_status)}`}>
        {statusWords(breakage.payment_status)}
      </span>
      <div className="ms-auto flex gap-2 empty:hidden">{children}</div>
      <dl className="ms-auto grid grid-cols-2 gap-x-4 text-end text-sm sm:grid-cols-[6rem_6rem]">
        <dt className="text-muted">Cost</dt>
        <dt className="text-muted">Charged</dt>
        <dd>{money(breakage.total_cost)}</dd>
        <dd className="font-bold">{money(breakage.amount_charged)}</dd>
      </dl>
    </li>
  );
}
