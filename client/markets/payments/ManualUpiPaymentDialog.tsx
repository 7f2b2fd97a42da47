/*
 * Shows one payment request as a QR code with its amount, payee and UPI ID, and lets the payer
 * either hand in a transaction number or ask for confirmation by hand. The outer dialog opens only
 * when there is a request; the panel inside then starts the waiting hook, which asks the server
 * for news as long as the panel stays mounted. What the hook returns decides which buttons are
 * disabled, which error appears and whether the manual route is offered. On confirmation the
 * caller's `onConfirmed` gets the result, and shutting the dialog is left to the caller.
 */
import { useState } from "react";
import type { Json } from "../../../backend/schema";
import { copyText } from "../../core/device/copy-text";
import { Field } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import { Icon } from "../../core/ui/Icon";
import { Modal } from "../../core/ui/Modal";
import { useQrImage } from "../../core/ui/qr-image";
import { submits } from "../../core/ui/submits";
import { useCopyStatus } from "./copy-status";
import { OpenPaymentNotice } from "./OpenPaymentNotice";
import {
  type ManualUpiPaymentRequest,
  usePublicManualUpiConfig,
  useUpiPayment,
} from "./upi-payment";

/**
 * Kept outside the component, so the last wording outlives a remount: if the previous panel ended
 * on "Copied", the first copy in the next one still gives a different text.
 */
const lastUpiCopyStatusText = { current: "" };

type Props = {
  open: boolean;
  onClose: () => void;
  /**
   * Null keeps the dialog shut even while `open` is true.
   */
  session: ManualUpiPaymentRequest | null;
  title?: string;
  /** Gets what the server says of the completed purchase. Runs once for each request. */
  onConfirmed: (result: Json | undefined) => unknown;
};

/** Shows what to pay, and to whom, until the payment is confirmed. Closing it leaves the payment open. */
export function ManualUpiPaymentDialog(props: Props) {
  const { open, onClose, session, title = "Pay via UPI QR Code", onConfirmed } = props;
  return (
    <Modal open={open && session !== null} onClose={onClose} title={title}>
      {session && (
        <UpiPayment
          key={session.request_id + session.upi_uri}
          session={session}
          onConfirmed={onConfirmed}
        />
      )}
    </Modal>
  );
}

/**
 * Holds the state that belongs to one request. The key set by the dialog joins the request ID and
 * the UPI link, so when either changes React mounts a new panel, with an empty number field, no
 * old error and a fresh round of waiting.
 */
function UpiPayment({
  session,
  onConfirmed,
}: {
  session: ManualUpiPaymentRequest;
  onConfirmed: Props["onConfirmed"];
}) {
  const payment = useUpiPayment(session.request_id, onConfirmed);
  const { data: payee } = usePublicManualUpiConfig();
  const [utr, setUtr] = useState("");
  const [copied, copyId] = useCopyStatus(lastUpiCopyStatusText, copyText);
  // Drawn from the link that came with the request, not put together here from the payee's config.
  // The code is left out of the page until there is an image.
  const image = useQrImage(session.upi_uri, { width: 224, margin: 1 });
  // Amounts are held in hundredths, so 4999 is formatted as 49.99. An empty currency counts as
  // rupees.
  const amount = formatMoney(session.amount_cents / 100, session.currency || "INR");

  return (
    <div className="grid gap-4 text-center">
      {session.open_payment && <OpenPaymentNotice payment={session.open_payment} />}
      <div>
        <span className="chip tone-info">📲 Scan UPI QR & Pay Exact Amount</span>
        <p className="mt-2 font-bold text-3xl">{amount}</p>
        <p className="text-muted text-sm">
          Pay to <b translate="no">{session.upi_merchant_name}</b> · Ref{" "}
          <span translate="no">{session.request_ref}</span>
        </p>
      </div>
      {image && (
        <img
          src={image}
          alt={`UPI QR for ${amount}`}
          width={224}
          height={224}
          className="qr-code mx-auto rounded-xl"
        />
      )}
      {payee?.instructions && (
        <p translate="no" className="whitespace-pre-line text-sm">
          {payee.instructions}
        </p>
      )}
      <div className="flex flex-wrap items-center justify-center gap-2">
        <code className="break-all" translate="no">
          {session.upi_vpa}
        </code>
        <button type="button" className="btn btn-sm" onClick={() => copyId(session.upi_vpa)}>
          <Icon name={copied.hasCopied ? "check" : "copy"} size={16} /> Copy UPI ID
        </button>
        <output className={`text-sm ${copied.hasCopied ? "text-success" : "text-danger"}`}>
          {copied.text}
        </output>
      </div>

      <form
        className="grid gap-2 text-left"
        onSubmit={submits(() => payment.submitUtr(utr.trim()))}
      >
        <Field
          label="Enter 12-digit UPI Transaction ID / UTR (Instant Activation)"
          inputMode="numeric"
          autoComplete="off"
          placeholder="e.g. 432618904512"
          value={utr}
          onChange={({ target }) => {
            // Letters are raised while typing, but blanks at the ends are cut off only on submit,
            // so a field of blanks counts as empty there.
            setUtr(target.value.toUpperCase());
            // An error speaks of the number as it was sent, so it goes at the first change.
            payment.clearError();
          }}
        />
        {payment.error && (
          <p role="alert" className="text-danger text-sm">
            {payment.error}
          </p>
        )}
        <button
          type="submit"
          className="btn btn-primary"
          disabled={payment.task === "verifying"}
          aria-busy={payment.task === "verifying"}
        >
          {payment.task === "verifying" ? "Verifying…" : "✓ Verify Code & Complete"}
        </button>
      </form>

      {!payment.isRejected && (
        <div className="grid gap-2 border-line border-t pt-4 text-sm">
          <p className="text-muted">Or ask Platform Admin to confirm manually:</p>
          {payment.hasNotified ? (
            <p className="tone-success rounded-xl p-3">
              ✓ Sent to Platform Admin → Incoming Payments & Confirmations! Keep this window open to
              finish automatically once confirmed.
            </p>
          ) : (
            <button
              type="button"
              className="btn"
              disabled={payment.task === "notifying"}
              onClick={payment.askOperator}
            >
              {payment.task === "notifying"
                ? "Notifying…"
                : "I've Paid — Request Manual Confirmation"}
            </button>
          )}
        </div>
      )}
    </div>
  );
}
