/*
 * Lists the statements billed to an outlet, with former head offices' statements kept among them
 * in their own currency, and lets the outlet record that it has paid one. The balance of a
 * statement decides whether its row offers a payment button or a closed-state chip. The button
 * stores the statement in state, which opens a dialog for channel and reference. Confirming writes
 * the change through the shared write helper, which is also given the refresh callback, and the
 * dialog closes only if the write succeeded.
 */
import { useState } from "react";
import { changeRow } from "../../core/backend/write";
import { Field, SelectField } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import { formatShortDate } from "../../core/short-date";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { EmptyState } from "../../core/ui/EmptyState";
import { Modal } from "../../core/ui/Modal";
import { useRowExpansion } from "../../core/ui/row-expansion";
import {
  balanceOf,
  feeModelLabel,
  isCreditNote,
  type Statement,
  statementStatusOf,
} from "../billing/fees";
import { WaitingCredits } from "../billing/WaitingCredits";
import { ACCENTS, ConsoleRecord, ConsoleRecords } from "../console/ConsoleRecord";
import type { OutletInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";

/**
 * The chosen text itself is stored as the payment method, so rewording an entry changes what later
 * payments record. The first entry is the one selected at the start.
 */
const HQ_PAYMENT_CHANNELS = [
  "NEFT / UPI Corporate",
  "RTGS Bank Transfer",
  "Cashfree Split Auto-Settlement",
];

/** What the head office billed, and what has been sent for it. */
export function OutletStatements(inputs: OutletInputs) {
  const { invoices, formerHqs, currency, onRefresh, viewMode } = inputs;
  const { isBusy, write } = useWrite(onRefresh);
  const rows = useRowExpansion();
  // The statement whose payment dialog is open, or null. Despite the name it has not been marked
  // paid yet; that happens on confirmation.
  const [paid, setPaid] = useState<Statement | null>(null);
  // The fallback covers an empty channel list, for which the index would give undefined. The
  // choice is kept from one statement to the next while this component stays mounted.
  const [channel, setChannel] = useState(HQ_PAYMENT_CHANNELS[0] ?? "");
  const [reference, setReference] = useState("");
  // Finds nothing for a statement of the present head office, provided that it is not among the
  // former ones. Callers use that result both to pick the currency and to decide whether to name
  // the issuer.
  const formerHqOf = ({ franchisor_id }: Statement) =>
    formerHqs.find(({ id }) => id === franchisor_id);
  // Amounts are only formatted, not converted: a former head office's statement appears in that
  // office's currency, any other in the outlet's.
  const money = (amount: number, statement: Statement) =>
    formatMoney(amount, formerHqOf(statement)?.currency ?? currency);

  async function markHqInvoicePaid(statement: Statement) {
    // The helper's result tells whether the write went through. The returned sentence is the
    // success message and the last argument is the one for a failure.
    const isMarked = await write(async () => {
      // The reference is trimmed, and a blank one is replaced by a prefix and the last six digits
      // of the clock in milliseconds: a clock of 1700000123456 gives UTR-123456.
      const change = {
        status: "paid" as const,
        payment_method: channel,
        payment_reference: reference.trim() || `UTR-${String(Date.now()).slice(-6)}`,
        paid_at: new Date().toISOString(),
      };
      // Passes along the status this screen was showing, as a condition on the change, so that the
      // update is tied to the statement as the outlet saw it and not to a state it has moved to
      // since.
      const where = { status: statement.status };
      await done(changeRow("franchise_invoices", statement.id, change, { where }));
      return `Marked ${statement.invoice_number} settled!`;
    }, "Could not record payment");
    // After a failure the dialog stays open with the channel and reference as entered, so the user
    // can try again without retyping.
    if (isMarked) setPaid(null);
  }

  // This early return has to stay below the hooks above, because React needs them called in the
  // same order on every render.
  if (invoices.length === 0) {
    return (
      <EmptyState
        icon="🧾"
        title="No HQ statements"
        hint="Monthly royalty and supply statements appear here."
      />
    );
  }
  return (
    <>
      <WaitingCredits {...inputs} />
      <ConsoleRecords viewMode={viewMode}>
        {invoices.map((statement) => {
          // Steers the row's accent, its action and the balance text, so the three agree with one
          // another.
          const balance = balanceOf(statement);
          const formerHq = formerHqOf(statement);
          // The order of the action's cases matters. An open balance comes first and offers
          // payment; then cancelled is tested before credit note, so a cancelled credit note reads
          // "Cancelled" and not "Paid out". Whatever is left counts as paid. The balance line is
          // left out for credit notes and cancelled statements, since neither is something the
          // outlet settles.
          return (
            <ConsoleRecord
              key={statement.id}
              viewMode={viewMode}
              accent={balance > 0 ? ACCENTS.waiting : ACCENTS.good}
              toggleLabel={`Toggle details for ${statement.invoice_number}`}
              open={rows.isExpanded(statement.id)}
              onToggle={() => rows.toggleRow(statement.id)}
              summary={
                <span className="flex flex-wrap items-center gap-2">
                  <span className="badge" translate="no">
                    {statement.invoice_number}
                  </span>
                  <span>{feeModelLabel(statement.billing_type)}</span>
                  {formerHq && (
                    <span className="chip tone-neutral" translate="no">
                      {formerHq.name}
                    </span>
                  )}
                  {statementStatusOf(statement) === "overdue" && (
                    <span className="chip tone-danger">OVERDUE</span>
                  )}
                </span>
              }
              amount={money(statement.total_amount, statement)}
              actions={
                balance > 0 ? (
                  <button
                    type="button"
                    className="btn btn-sm"
                    onClick={() => {
                      // Clears what was typed for an earlier statement, since cancelling the
                      // dialog leaves the text in state and it would otherwise be offered as this
                      // statement's reference.
                      setReference("");
                      setPaid(statement);
                    }}
                  >
                    Record Payment
                  </button>
                ) : statement.status === "cancelled" ? (
                  <span className="chip tone-neutral">Cancelled</span>
                ) : isCreditNote(statement) ? (
                  <span className="chip tone-info max-w-full whitespace-normal">
                    {statement.status === "issued"
                      ? "Credit: your head office pays it out"
                      : "✓ Paid out"}
                  </span>
                ) : (
                  <span className="chip tone-success">✓ Paid</span>
                )
              }
            >
              <p className="flex flex-wrap gap-x-4 text-sm">
                <span>
                  {`Period: ${formatShortDate(statement.period_start)} – ${formatShortDate(statement.period_end)}`}
                </span>
                {statement.due_date && statement.status !== "cancelled" && (
                  <span>{`Due: ${formatShortDate(statement.due_date)}`}</span>
                )}
                {!isCreditNote(statement) && statement.status !== "cancelled" && (
                  <span>{`Balance: ${balance > 0 ? money(balance, statement) : "Settled"}`}</span>
                )}
              </p>
            </ConsoleRecord>
          );
        })}
      </ConsoleRecords>
      {paid && (
        <Modal
          open
          onClose={() => setPaid(null)}
          title={`Settle Statement ${paid.invoice_number}`}
          footer={
            <CancelOrConfirm
              onCancel={() => setPaid(null)}
              onConfirm={() => markHqInvoicePaid(paid)}
              disabled={isBusy}
              tone="success"
            >
              ✓ Confirm Payment Sent
            </CancelOrConfirm>
          }
        >
          <div className="grid gap-3">
            <strong>{`Amount Due: ${money(paid.total_amount, paid)}`}</strong>
            <SelectField
              label="Payment Channel"
              value={channel}
              onChange={(event) => setChannel(event.target.value)}
              options={HQ_PAYMENT_CHANNELS}
            />
            <Field
              label="UTR / Transaction Reference"
              placeholder="Enter UTR #"
              value={reference}
              onChange={(event) => setReference(event.target.value)}
            />
          </div>
        </Modal>
      )}
    </>
  );
}
