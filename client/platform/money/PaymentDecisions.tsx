/*
 * Holds the two dialogs in which staff decide on an incoming payment. Both name the payment to a
 * database function by its source and id; on success they hand over the relay mails, show a toast,
 * mark the affected queries stale and close. An error keeps the dialog open with its inputs
 * intact. Confirming has a second stage: if the backend answers with a conflict, the same form
 * turns into one that records the money as owed back.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { Field } from "../../core/forms/Field";
import { sendRelayEmails } from "../../core/messages/mail";
import { describeRpcError, showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { formatAmountWithSymbol } from "./amount-text";
import { afterRejection, type IncomingPaymentRow } from "./incoming-payments";

type Props = { payment: IncomingPaymentRow; symbol: string; onClose: () => void };
type Buttons = { isBusy: boolean; busyLabel: string; label: string; tone: string };

/**
 * The submit button has no click handler, so this must sit inside the form whose `onSubmit` does
 * the work. Both buttons are disabled while a call runs, which prevents a second submit through
 * them.
 */
const DecisionButtons = ({
  isBusy,
  busyLabel,
  label,
  tone,
  onClose,
}: Buttons & Pick<Props, "onClose">) => (
  <div className="flex flex-wrap justify-end gap-2">
    <button type="button" className="btn" disabled={isBusy} onClick={onClose}>
      Cancel
    </button>
    <button type="submit" className={`btn ${tone}`} disabled={isBusy}>
      {isBusy ? busyLabel : label}
    </button>
  </div>
);

/**
 * `refusal` decides the stage. While it is empty a submit confirms the payment; once it is set,
 * the notice, the buttons and the submit handler all switch to owing the money back. Nothing here
 * clears it, so returning to the first stage takes a fresh mount. The reference and the note carry
 * over between the stages.
 */
export function ConfirmPaymentDialog({ payment, symbol, onClose }: Props) {
  const cache = useQueryClient();
  // Starts from the reference already on the payment, if there is one. Later typing is upper-cased
  // by the input, but this first value is taken as it is.
  const [utr, setUtr] = useState(payment.utr_number ?? "");
  const [note, setNote] = useState("");
  const [isBusy, setIsBusy] = useState(false);
  /** Why this money buys nothing. */
  const [refusal, setRefusal] = useState("");
  // The arguments shared by both calls, so the two stages describe the same payment in the same
  // way. Text is trimmed and a blank becomes null: " AB12 " is sent as "AB12" and "  " as null.
  // The casts only satisfy the argument types; null does go out at runtime.
  const found = {
    p_source: payment.source,
    p_id: payment.id,
    p_utr_number: (utr.trim() || null) as string,
    p_admin_notes: (note.trim() || null) as string,
  };

  // Reached only after a refusal, since the form submits `confirm` until then. On an error the
  // dialog stays in this stage and can be submitted again.
  async function oweBack() {
    setIsBusy(true);
    const { data, error } = await supabase.rpc("platform_owe_back_payment", found);
    setIsBusy(false);
    if (error) {
      showToast(describeRpcError(error), "err");
      return;
    }
    sendRelayEmails([(data as { relay_token?: string }).relay_token ?? ""]);
    showToast(`${payment.reference} is owed back to ${payment.entity_name}`);
    cache.invalidateQueries({ queryKey: ["platform_incoming_payments"] });
    cache.invalidateQueries({ queryKey: ["platform_invoices"] });
    onClose();
  }

  async function confirm() {
    setIsBusy(true);
    const { data, error } = await supabase.rpc("platform_confirm_incoming_payment", found);
    setIsBusy(false);
    // Has to come before the general error branch, which would show a passing toast and leave the
    // form on confirming. PostgREST turns a `PT409` raised in the database into HTTP status 409, a
    // conflict. The text is kept in state because it heads the notice of the second stage.
    if (error?.code === "PT409") {
      setRefusal(describeRpcError(error));
      return;
    }
    if (error) {
      showToast(describeRpcError(error), "err");
      return;
    }
    // An empty answer is tolerated, and either token may be absent, in which case an empty string
    // takes its place in the list.
    const answer = (data ?? {}) as {
      relay_token?: string;
      seller_relay_token?: string;
      invoice_number?: string;
    };
    // The payment stands, whatever becomes of the mails.
    sendRelayEmails([answer.relay_token ?? "", answer.seller_relay_token ?? ""]);
    showToast(
      answer.invoice_number
        ? `Payment confirmed for ${payment.entity_name} · Invoice ${answer.invoice_number} issued`
        : `Payment confirmed & activated for ${payment.entity_name}`,
    );
    // React Query matches keys by prefix, so each name also reaches queries whose keys go on with
    // further parts, such as filters.
    for (const key of [
      "platform_incoming_payments",
      "platform_marketplace_transactions",
      "platform_invoices",
      "ad_campaigns",
      "pending_payout_orders",
      "platform_analytics",
      "platform_revenue_this_month",
    ] as const) {
      cache.invalidateQueries({ queryKey: [key] });
    }
    onClose();
  }

  return (
    <Modal open onClose={onClose} title="Confirm Incoming Payment & Activate">
      <form className="grid gap-4" onSubmit={submits(refusal ? oweBack : confirm)}>
        <dl className="grid grid-cols-[auto_1fr] gap-x-4 gap-y-1 rounded-xl bg-sunk p-3 text-sm">
          <dt className="text-muted">Customer / Venue:</dt>
          <dd translate="no">{payment.entity_name}</dd>
          <dt className="text-muted">Item:</dt>
          <dd translate="no">{payment.item_label}</dd>
          <dt className="text-muted">Amount to Confirm:</dt>
          <dd className="font-bold">{formatAmountWithSymbol(payment.amount, symbol)}</dd>
        </dl>
        <Field
          label="Bank / UPI UTR Reference (Optional — recorded on invoice & ledger)"
          placeholder="e.g. 432618904512 (leave blank for Admin reference)"
          autoComplete="off"
          value={utr}
          onChange={({ target }) => setUtr(target.value.toUpperCase())}
        />
        <Field
          label="Admin Note (Optional)"
          placeholder="e.g. Checked in the bank's statement"
          value={note}
          onChange={({ target }) => setNote(target.value)}
        />
        {refusal ? (
          <div role="alert" className="tone-warning grid gap-1 rounded-xl p-3 text-sm">
            <strong>{refusal}</strong>
            <p>
              If this money has come as well, record it as owed back: it stays on this desk until
              you have returned it, and its payer gets a mail.
            </p>
          </div>
        ) : (
          <p className="text-muted text-sm">
            Confirming will immediately activate the order, campaign, or invoice.
          </p>
        )}
        {refusal ? (
          <DecisionButtons
            isBusy={isBusy}
            busyLabel="Recording…"
            label="Record as owed back"
            tone="btn-primary"
            onClose={onClose}
          />
        ) : (
          <DecisionButtons
            isBusy={isBusy}
            busyLabel="Confirming & Activating…"
            label="✓ Confirm Payment & Activate Now"
            tone="btn-success"
            onClose={onClose}
          />
        )}
      </form>
    </Modal>
  );
}

/**
 * Also opens for a payment whose status is already "confirmed"; then an extra paragraph from
 * `afterRejection` is shown before the user decides.
 */
export function RejectPaymentDialog({ payment, symbol, onClose }: Props) {
  const cache = useQueryClient();
  const [reason, setReason] = useState("");
  const [isBusy, setIsBusy] = useState(false);

  // A blank reason is sent as null, so giving one is optional. The dialog closes only on success,
  // and after an error the typed reason is still there.
  async function reject() {
    setIsBusy(true);
    const { data, error } = await supabase.rpc("platform_reject_incoming_payment", {
      p_source: payment.source,
      p_id: payment.id,
      p_reason: (reason.trim() || null) as string,
    });
    setIsBusy(false);
    if (error) {
      showToast(describeRpcError(error), "err");
      return;
    }
    const mails = (data ?? {}) as { relay_token?: string; seller_relay_token?: string };
    sendRelayEmails([mails.relay_token ?? "", mails.seller_relay_token ?? ""]);
    showToast(`${payment.reference} marked as rejected`);
    // Shorter than the list after a confirmation: the pending payout orders and this month's
    // revenue are not refreshed here.
    for (const key of [
      "platform_incoming_payments",
      "platform_marketplace_transactions",
      "platform_invoices",
      "ad_campaigns",
      "platform_analytics",
    ] as const) {
      cache.invalidateQueries({ queryKey: [key] });
    }
    onClose();
  }

  return (
    <Modal open onClose={onClose} title="Reject Unpaid Checkout">
      <form className="grid gap-4" onSubmit={submits(reject)}>
        <p>
          Reject the pending payment <b translate="no">{payment.reference}</b> of{" "}
          <b translate="no">{payment.entity_name}</b>,{" "}
          {formatAmountWithSymbol(payment.amount, symbol)}?
        </p>
        {payment.status === "confirmed" && <p>{afterRejection(payment)}</p>}
        <Field
          label="Reason (shown if customer still has checkout open)"
          placeholder="Payment not received in UPI account"
          value={reason}
          onChange={({ target }) => setReason(target.value)}
        />
        <DecisionButtons
          isBusy={isBusy}
          busyLabel="Rejecting…"
          label="Reject Pending Checkout"
          tone="btn-danger"
          onClose={onClose}
        />
      </form>
    </Modal>
  );
}
