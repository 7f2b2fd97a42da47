/*
 * Lists the head office's statements with their totals and lets those with the right permission
 * bill outlets, take payments, pay out credit notes, reopen, cancel and rewrite. Each of these
 * changes goes through the shared write helper, which reports the outcome and gives one busy flag
 * that locks the buttons of the tab and of the issuing dialog. Changes to an existing row name the
 * status it had on screen, so they don't apply to a row that has moved on. Which buttons a
 * statement offers follows from its status, its balance and whether it is a credit note.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { entryIds } from "../../core/forms/entry-ids";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { decimalsOf, formatMoney, roundMoney } from "../../core/money";
import { useApp } from "../../core/session/app-context";
import { formatShortDate } from "../../core/short-date";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { EmptyState } from "../../core/ui/EmptyState";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { StatTile } from "../../core/ui/StatTile";
import { useConfirm } from "../../core/ui/use-confirm";
import { ACCENTS, ConsoleRecord, ConsoleRecords } from "../console/ConsoleRecord";
import type { HqInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { ownershipOf } from "../outlets/terms";
import {
  balanceOf,
  feeModelLabel,
  formerPartnerOf,
  isCreditNote,
  isOfThisStay,
  type Statement,
  statementLabel,
  statementStatusOf,
  statementTone,
  totalsOf,
} from "./fees";
import { IssueStatementDialog } from "./IssueStatementDialog";
import { StatementView } from "./StatementView";
import { WaitingCredits } from "./WaitingCredits";

/**
 * The first entry is the one preselected in the payment dialog, so the order matters.
 */
const METHODS = ["NEFT / RTGS", "NACH Auto-Debit", "UPI Corporate", "Cashfree Split Settlement"];
/**
 * Statuses without an entry here fall back to the waiting accent in the list. Credit notes don't
 * reach this table: they get the moving accent whatever their status.
 */
const STATEMENT_ACCENTS: Partial<Record<Row<"franchise_invoices">["status"], string>> = {
  paid: ACCENTS.good,
  overdue: ACCENTS.bad,
};

/** A credit note that the head office has not paid out yet. */
const owes = (statement: Statement) =>
  isCreditNote(statement) && statement.status !== "paid" && statement.status !== "cancelled";

/** An outlet whose statement couldn't be written. */
type Failure = { outlet: string; why: string };

/** What outlets owe the head office: fees by contract, supplies, and what has been paid. */
export function HqBillingTab(inputs: HqInputs) {
  const { hq, currency, outlets, invoices, onRefresh, viewMode } = inputs;
  // One busy flag serves the whole tab, so while one statement is being written, no other can be
  // collected, cancelled or billed.
  const { isBusy: isWriting, write } = useWrite(onRefresh);
  const mayBill = useApp().can("franchise_hq");
  // Lacking the permission is treated like being busy: the buttons that write are disabled, while
  // viewing, printing and expanding a statement still work.
  const isBusy = isWriting || !mayBill;
  const { confirm, dialog } = useConfirm();
  const rows = useRowExpansion();
  const [isIssuing, setIsIssuing] = useState(false);
  // React calls entryIds once, on the first render, and keeps the function it returns. Calling it
  // in the component's body instead would make a new one on each render, and two presses for the
  // same statement would no longer share it.
  const [newIdOf] = useState(entryIds);
  // This and the next state hold the statement as it was when its button was pressed. A refresh of
  // the list doesn't replace the object in an open dialog.
  const [viewed, setViewed] = useState<Statement | null>(null);
  const [collecting, setCollecting] = useState<Statement | null>(null);
  // One draft serves all statements. It isn't cleared on closing; collect fills it anew before the
  // dialog opens.
  const [payment, setPayment] = useState({ amount: "", method: METHODS[0] ?? "", reference: "" });
  const money = (amount: number) => formatMoney(amount, currency);
  const totals = totalsOf(invoices);
  // An outlet that is no longer in the list is named from the statement's own former_outlet, so
  // old bills stay readable.
  const outletName = (statement: (typeof invoices)[number]) =>
    outlets.find(({ id }) => id === statement.franchisee_id)?.name ??
    statement.former_outlet ??
    "Outlet";

  /**
   * The server bills each outlet for the days that no statement has yet: pressed twice, it finds nothing left. A large chain
   * takes several calls, and what one has done stays done.
   */
  async function batchBillFranchisees() {
    // The counters live outside the callback so that they survive an error thrown in it. If the
    // first call issues 40 statements and the second fails, issued is still 40 when the code after
    // write looks at it.
    let issued = 0;
    let abroad = 0;
    const failed: Failure[] = [];
    const isDone = await write(async () => {
      let next: string | undefined = "00000000-0000-0000-0000-000000000000";
      // Each answer's next value is the starting point of the following call, and an answer
      // without one ends the loop. Calls run one after another because each needs the cursor from
      // the last. With 40 issued and a next value, then 15 and none, the loop stops after two
      // calls with 55.
      do {
        const args = { p_franchisor_id: hq.id, p_after: next };
        const { data } = await done(supabase.rpc("issue_monthly_statements", args));
        const part = data as { issued: number; abroad: number; next?: string; failed?: Failure[] };
        issued += part.issued;
        abroad += part.abroad;
        // The failed list may be absent from an answer, hence the empty fallback. An outlet that
        // fails doesn't stop the loop; it is reported at the end.
        failed.push(...(part.failed ?? []));
        next = part.next;
      } while (next);
      // From here the first matching message wins: failed outlets, then a chain with nothing to
      // bill, then outlets with another currency, then the plain result. With 12 issued and 2
      // failed, the message gives both counts but names just the first outlet and its reason.
      const [first] = failed;
      if (first) {
        return `Generated ${issued} statement(s). ${failed.length} outlet(s) got none, first ${first.outlet}: ${first.why}`;
      }
      // A partner whose store the company took back may still owe for his last days.
      if (issued === 0 && outlets.every((outlet) => ownershipOf(outlet).id === "COCO")) {
        // Thrown rather than returned, so that write reports it as a failure. As every is true for
        // an empty list, a chain without outlets ends here too when nothing was issued.
        throw new Error("No external FOFO/FOCO franchisee outlets to batch-bill.");
      }
      if (abroad > 0) {
        return `Generated ${issued} statement(s). ${abroad} outlet(s) sell in another currency: bill them one by one.`;
      }
      return issued > 0
        ? `Generated Combined Monthly Statements for ${issued} franchisee outlet(s)!`
        : "Everything is billed up to yesterday";
    }, "Batch billing failed");
    // Reached with a count above zero when a later call failed after earlier ones had written
    // statements. Those remain on the server, so the list is refreshed here to show them, and the
    // user is told to press again for the rest.
    if (!isDone && issued > 0) {
      notify(`${issued} statement(s) are written. Press again for the others.`);
      await onRefresh();
    }
  }

  // Opens the payment dialog for bills and credit notes alike. The amount is prefilled with the
  // whole balance in the currency's own decimals: with two of them, 1180 becomes "1180.00". The
  // method chosen last time is kept, but the reference is cleared so that one payment's bank
  // reference doesn't end up on another statement.
  function collect(statement: Statement) {
    const amount = balanceOf(statement).toFixed(decimalsOf(currency));
    setPayment({ ...payment, amount, reference: "" });
    setCollecting(statement);
  }

  async function recordFranchisePayment(statement: Statement) {
    // Older ones may hold fractions of a yen, which nobody sees or pays.
    const due = roundMoney(balanceOf(statement), currency);
    // Both sides must be rounded alike. A balance of 1000.4 yen is prefilled as "1000"; compared
    // with the raw balance, it would be refused as too little, but the rounded due is 1000 and it
    // passes. An emptied field counts as 0 and is refused while anything is due. For a credit note
    // the dialog shows no amount field, so the prefilled figure is compared with the balance it
    // came from.
    if (Number(payment.amount) < due) {
      return notify(`A statement is settled in full: ${money(due)} is due`, "err");
    }
    // The amount typed isn't part of the change; it appears in the message alone. What is stored
    // is the paid status, the method, the reference and the time. A blank reference is replaced by
    // "UTR-" and the last six digits of the clock in milliseconds, so a clock ending in 123456
    // gives "UTR-123456".
    const isRecorded = await write(async () => {
      const change = {
        status: "paid" as const,
        payment_method: payment.method,
        payment_reference: payment.reference.trim() || `UTR-${String(Date.now()).slice(-6)}`,
        paid_at: new Date().toISOString(),
      };
      // The status in the where clause is the one this screen loaded. If somebody has cancelled or
      // settled the statement since, the row no longer matches, and the payment isn't written over
      // that change.
      await done(
        changeRow("franchise_invoices", statement.id, change, {
          where: { status: statement.status },
        }),
      );
      return isCreditNote(statement)
        ? `${statement.invoice_number} is paid out`
        : `Recorded ${money(Number(payment.amount) || 0)} on ${statement.invoice_number}`;
    }, "Payment update failed");
    // After a failure the dialog stays open with what was typed, so the user can try again.
    if (isRecorded) setCollecting(null);
  }

  /** An outlet's word that it has paid counts at once; the bank account may know better. */
  async function reopenStatement(statement: Statement) {
    // A credit note's total is negative, so its sign is turned for the question: a total of -500
    // reads as owing 500.
    const { id, invoice_number, total_amount } = statement;
    const question = isCreditNote(statement)
      ? `Did the payout of ${invoice_number} not arrive? You will owe ${money(-total_amount)} again.`
      : `Did no payment arrive for ${invoice_number}? The outlet will owe ${money(total_amount)} again.`;
    if (!(await confirm(question, "Payment didn't arrive"))) return;
    await write(async () => {
      // The payment fields are cleared along with the status. Otherwise an open statement would
      // still carry the date and reference of money that never came.
      const change = {
        status: "issued" as const,
        paid_at: null,
        payment_method: null,
        payment_reference: null,
      };
      // Reopening applies to a row that is still paid, so a second press from a stale screen
      // doesn't match.
      await done(changeRow("franchise_invoices", id, change, { where: { status: "paid" } }));
      return `${invoice_number} is open again`;
    }, "Payment update failed");
  }

  // The list offers this for a statement that isn't cancelled and either has a balance above zero
  // or totals zero. One with nothing left to pay and another total has no such button. The row is
  // kept and just changes its status, so its number stays in the list.
  async function cancelStatement(statement: Statement) {
    const { id, invoice_number, status } = statement;
    // The two questions differ because the consequences do: for an outlet's present stay a later
    // statement picks up the freed days and orders, after it has left none will.
    const question = isOfThisStay(statement, outlets)
      ? `Cancel ${invoice_number}? The next statement takes its days and supply orders.`
      : `Cancel ${invoice_number}? The outlet has left, so nothing else bills its days and supply orders. You can write it again.`;
    if (!(await confirm(question, "Cancel Statement"))) return;
    await write(async () => {
      const change = { status: "cancelled" as const };
      await done(changeRow("franchise_invoices", id, change, { where: { status } }));
      return `${invoice_number} is cancelled`;
    }, "Failed to cancel the statement");
  }

  // The server builds the replacement and returns it, which is where the new number in the message
  // comes from. The replacement's id is asked for by the old statement's id, through the function
  // kept in state, so a repeated press asks with the same key.
  async function writeAgain({ id, invoice_number }: Statement) {
    await write(async () => {
      const args = { p_invoice_id: id, p_id: newIdOf(id) };
      const { data } = await done(supabase.rpc("renew_franchise_statement", args));
      return `${(data as Statement).invoice_number} takes the place of ${invoice_number}`;
    }, "Failed to generate statement");
  }

  return (
    <div className="grid gap-4">
      <div className="grid gap-3 max-md:order-2 sm:grid-cols-3">
        <StatTile
          label="Total Franchise Fees & Supplies Billed"
          value={money(totals.billed)}
          hint={`${invoices.length} statements issued`}
        />
        <StatTile
          label="Collected from Franchisees"
          value={money(totals.collected)}
          hint="Royalties, Ad-Fund, Tech & Supplies"
        />
        <StatTile
          label="Open Receivables"
          value={money(totals.open)}
          hint="Due from franchise partners"
        />
      </div>
      <WaitingCredits {...inputs} />
      <section className="card grid gap-3 p-4">
        <div className="flex flex-wrap items-center gap-3">
          <div className="min-w-0 flex-1 basis-72">
            <h2 className="font-bold">
              🧾 Franchise Fees, Royalties, Ad-Fund &amp; Supply Billing
            </h2>
            <p className="hidden text-muted text-sm md:block">
              Bill FOFO franchisees via 7 flexible fee models (COCO company-owned stores
              automatically skip external royalties).
            </p>
          </div>
          <button type="button" className="btn" disabled={isBusy} onClick={batchBillFranchisees}>
            ⚡ Batch Monthly Statement (All FOFO)
          </button>
          <button
            type="button"
            className="btn btn-primary"
            disabled={isBusy}
            onClick={() => setIsIssuing(true)}
          >
            <PlusSign /> Create Franchise Bill
          </button>
        </div>
        {!mayBill && (
          <p className="text-muted text-sm">
            Those who lead the chain write and settle its statements.
          </p>
        )}
        {invoices.length === 0 ? (
          <EmptyState
            icon="🧾"
            title="No franchise invoices yet"
            hint="Generate a Combined Monthly Statement, Sales Royalty bill, Ad-Fund levy, or Supply/Asset invoice."
          />
        ) : (
          <ConsoleRecords viewMode={viewMode}>
            {invoices.map((statement) => {
              // Worked out once per statement, since the Collect button, the balance line and the
              // Cancel button all depend on it. Zero or less reads as "Settled". Credit notes show
              // no balance line; their Pay Out button follows from owes instead.
              const balance = balanceOf(statement);
              return (
                <ConsoleRecord
                  key={statement.id}
                  viewMode={viewMode}
                  accent={
                    isCreditNote(statement)
                      ? ACCENTS.moving
                      : (STATEMENT_ACCENTS[statementStatusOf(statement)] ?? ACCENTS.waiting)
                  }
                  toggleLabel={`Toggle statement details for ${statement.invoice_number}`}
                  open={rows.isExpanded(statement.id)}
                  onToggle={() => rows.toggleRow(statement.id)}
                  actions={
                    <>
                      <button
                        type="button"
                        className="btn btn-sm"
                        onClick={() => setViewed(statement)}
                      >
                        View / Print
                      </button>
                      {balance > 0 && (
                        <button
                          type="button"
                          className="btn btn-sm btn-success"
                          disabled={isBusy}
                          onClick={() => collect(statement)}
                        >
                          Collect
                        </button>
                      )}
                      {owes(statement) && (
                        <button
                          type="button"
                          className="btn btn-sm btn-success"
                          disabled={isBusy}
                          onClick={() => collect(statement)}
                        >
                          Pay Out
                        </button>
                      )}
                      {statement.status === "paid" && statement.total_amount !== 0 && (
                        <button
                          type="button"
                          className="btn btn-sm"
                          disabled={isBusy}
                          onClick={() => reopenStatement(statement)}
                        >
                          Payment didn't arrive
                        </button>
                      )}
                      {statement.is_renewable && (
                        <button
                          type="button"
                          className="btn btn-sm"
                          disabled={isBusy}
                          onClick={() => writeAgain(statement)}
                        >
                          Write Again
                        </button>
                      )}
                    </>
                  }
                  amount={money(statement.total_amount)}
                  summary={
                    <>
                      <span className="flex flex-wrap items-center gap-2">
                        <span className="badge" translate="no">
                          {statement.invoice_number}
                        </span>
                        <strong translate="no">{outletName(statement)}</strong>
                        <span
                          className={`chip ${isCreditNote(statement) ? "tone-info" : statementTone(statementStatusOf(statement))}`}
                        >
                          {statementLabel(statement)}
                        </span>
                        {formerPartnerOf(statement) && (
                          <span className="chip tone-neutral max-w-full whitespace-normal">
                            {formerPartnerOf(statement)}
                          </span>
                        )}
                      </span>
                      <span className="block text-muted text-sm">
                        {feeModelLabel(statement.billing_type)}
                        {statement.due_date &&
                          statement.status !== "cancelled" &&
                          ` · Due ${formatShortDate(statement.due_date)}`}
                      </span>
                    </>
                  }
                >
                  <p className="flex flex-wrap gap-x-4 text-sm">
                    <span>{`Period: ${statement.period_start} – ${statement.period_end}`}</span>
                    {!isCreditNote(statement) && statement.status !== "cancelled" && (
                      <span>
                        Balance:{" "}
                        {balance > 0 ? (
                          <strong className="text-danger">{money(balance)}</strong>
                        ) : (
                          "Settled"
                        )}
                      </span>
                    )}
                  </p>
                  {statement.notes && (
                    <p className="text-muted text-sm">{`Notes: ${statement.notes}`}</p>
                  )}
                  {statement.status !== "cancelled" &&
                    (balance > 0 || statement.total_amount === 0) && (
                      <button
                        type="button"
                        className="btn btn-sm justify-self-start"
                        disabled={isBusy}
                        onClick={() => cancelStatement(statement)}
                      >
                        Cancel Statement
                      </button>
                    )}
                </ConsoleRecord>
              );
            })}
          </ConsoleRecords>
        )}
      </section>
      <IssueStatementDialog
        outlets={outlets}
        currency={currency}
        open={isIssuing}
        onClose={() => setIsIssuing(false)}
        isBusy={isBusy}
        write={write}
      />
      {viewed && (
        <StatementView
          statement={viewed}
          hqName={hq.name}
          outletName={outletName(viewed)}
          currency={currency}
          onClose={() => setViewed(null)}
        />
      )}
      {dialog}
      {collecting && (
        <Modal
          open
          onClose={() => setCollecting(null)}
          title={
            isCreditNote(collecting)
              ? `Pay Out Credit Note — ${collecting.invoice_number}`
              : `Collect Franchise Fee — ${collecting.invoice_number}`
          }
          footer={
            <CancelOrConfirm
              onCancel={() => setCollecting(null)}
              onConfirm={() => recordFranchisePayment(collecting)}
              disabled={isBusy}
              tone="success"
            >
              {isCreditNote(collecting) ? "✓ Mark as Paid Out" : "✓ Confirm Receipt"}
            </CancelOrConfirm>
          }
        >
          <div className="grid gap-3">
            {formerPartnerOf(collecting) && <p>{formerPartnerOf(collecting)}</p>}
            {isCreditNote(collecting) ? (
              <strong>{`To pay to ${outletName(collecting)}: ${money(-collecting.total_amount)}`}</strong>
            ) : (
              <NumberField
                label={`Amount Received (${currency})`}
                min={0}
                value={payment.amount}
                onChange={(amount) => setPayment({ ...payment, amount })}
              />
            )}
            <SelectField
              label="Settlement Method"
              value={payment.method}
              onChange={(event) => setPayment({ ...payment, method: event.target.value })}
              options={METHODS}
            />
            <Field
              label="UTR / Bank Reference"
              value={payment.reference}
              onChange={(event) => setPayment({ ...payment, reference: event.target.value })}
            />
          </div>
        </Modal>
      )}
    </div>
  );
}
