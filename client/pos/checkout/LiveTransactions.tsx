/*
 * Lists one order's guest payments at the till: a card with a confirm button for each awaited one,
 * and a summary of up to three confirmed ones. The rows come from useOrderTransactions and are
 * split by status on each render. Confirming asks the gateway first where there is one, may then
 * ask the cashier, and calls confirmTransaction. On success the rows are reloaded and the parent
 * gets the result.
 */
import { useState } from "react";
import { GATEWAYS } from "../../core/payments/ways";
import { isPlainObject } from "../../core/plain-object";
import { showToast } from "../../core/toast";
import { useConfirm } from "../../core/ui/use-confirm";
import { resultOf } from "./live-collection";
import { ProofPicture } from "./ProofPicture";
import {
  confirmTransaction,
  type PaymentResult,
  type PaymentTransaction,
  readCollectionStatus,
  useOrderTransactions,
} from "./queries";

type Props = {
  orderId: string;
  /** What the cashier typed as the payment's reference; it becomes the bank's. */
  reference: string;
  money: (amount: number) => string;
  /**
   * Also called with an empty message, which clears an earlier error before a new attempt.
   */
  onError: (message: string) => void;
  onChange: () => void;
  onConfirmed: (result: PaymentResult) => void;
};

/**
 * The meta field has no known shape, so a missing key, a number or a non-object all read as empty,
 * and the card leaves that piece out.
 */
const textIn = (meta: unknown, key: string) =>
  isPlainObject(meta) && typeof meta[key] === "string" ? meta[key] : "";

/** Codes that ran out are awaited no longer, unless a guest says that he has paid. */
const isAwaited = ({ status, expires_at }: PaymentTransaction) =>
  status === "processing" ||
  (status === "pending" && (!expires_at || Date.parse(expires_at) > Date.now()));

/** What guests are paying right now from their own phones, and what has arrived. */
export function LiveTransactions({ orderId, reference, money, ...on }: Props) {
  const { transactions, reload } = useOrderTransactions(orderId, on.onChange);
  // Holds the id of one transaction instead of a flag, so the other cards keep their buttons
  // enabled and their labels unchanged.
  const [confirming, setConfirming] = useState<string | null>(null);
  // The dialog has to stay in the returned markup, as it is what puts the question on the screen.
  const { confirm: ask, dialog } = useConfirm();
  // Expiry is judged at render time: a pending row that expires at 12:00 is kept by a render at
  // 11:59 and dropped by one at 12:01. A processing row stays whatever the time.
  const waiting = transactions.filter(isAwaited);
  const confirmed = transactions.filter(({ status }) => status === "confirmed");

  async function confirm(tx: PaymentTransaction) {
    setConfirming(tx.id);
    on.onError("");
    // A provider without an entry in GATEWAYS has nobody to ask, so the cashier's click goes
    // straight to confirmTransaction.
    if (GATEWAYS[tx.provider]) {
      // The gateway knows better than whoever stands at the till with a phone under his nose.
      const { reply } = await readCollectionStatus(tx.id);
      const question =
        "The payment gateway has not received this money. Take it as paid all the same?";
      // No reply counts as not confirmed and leads to the question too. A "no" stops before
      // anything is confirmed and frees the button.
      if (reply?.status !== "confirmed" && !(await ask(question, "Yes, it is paid")))
        return setConfirming(null);
    }
    const { reply, error } = await confirmTransaction(tx.id, reference.trim());
    setConfirming(null);
    if (error !== undefined) return on.onError(error);
    // The number from the reply comes first; the transaction's own reference stands in when there
    // is none.
    const found = reply.utr_number || tx.transaction_ref;
    showToast(`✓ Confirmed ${tx.method.toUpperCase()} Transaction (${found})`);
    reload();
    on.onChange();
    // The change comes after the spread, so it wins over a change in resultOf's answer; without
    // cash change it is 0.
    on.onConfirmed({ ...resultOf(reply), change: reply.cash_change_due ?? 0 });
  }

  return (
    <>
      {dialog}
      {waiting.map((tx) => {
        const method = tx.method.toUpperCase();
        return (
          <section key={tx.id} className="tone-warning flex flex-col gap-2 rounded-xl p-3 text-sm">
            <strong>
              Live Customer {method} Payment Waiting ({money(tx.total_charged)})
            </strong>
            <span className="break-all">{tx.transaction_ref}</span>
            <span className="flex flex-wrap gap-x-3">
              <span>Channel: {tx.provider_app || method}</span>
              {tx.upi_vpa && <span>VPA: {tx.upi_vpa}</span>}
              {tx.card_last4 && (
                <span>
                  Card: {tx.card_brand || "Card"} •••• {tx.card_last4}
                </span>
              )}
              {textIn(tx.meta, "guest_submitted_utr") && (
                <strong>Guest's reference: {textIn(tx.meta, "guest_submitted_utr")}</strong>
              )}
              {textIn(tx.meta, "proof_problem") && (
                <strong>{textIn(tx.meta, "proof_problem")}</strong>
              )}
              {textIn(tx.meta, "guest_note") && <span>“{textIn(tx.meta, "guest_note")}”</span>}
              {tx.cash_tendered !== null && (
                <span>
                  Tendered: {money(tx.cash_tendered)} (Change: {money(tx.cash_change_due ?? 0)})
                </span>
              )}
            </span>
            <ProofPicture meta={tx.meta} />
            <button
              type="button"
              className="btn btn-success h-auto whitespace-normal"
              disabled={confirming === tx.id}
              onClick={() => confirm(tx)}
            >
              {confirming === tx.id
                ? "Confirming…"
                : `✓ Verify & Confirm Customer ${method} (${money(tx.total_charged)})`}
            </button>
          </section>
        );
      })}
      {confirmed.length > 0 && (
        <section className="tone-success rounded-xl p-3 text-sm">
          <strong>✓ Confirmed Live Transactions ({confirmed.length})</strong>
          <ul>
            {confirmed.slice(0, 3).map((tx) => (
              <li key={tx.id} className="flex justify-between gap-3">
                <span className="min-w-0 truncate">
                  {tx.method.toUpperCase()} {tx.utr_number || tx.transaction_ref}
                  {tx.card_last4 && ` (${tx.card_brand || "Card"} •••• ${tx.card_last4})`}
                </span>
                <span>{money(tx.total_charged)}</span>
              </li>
            ))}
          </ul>
        </section>
      )}
    </>
  );
}
