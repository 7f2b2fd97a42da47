/*
 * The last screen of a payment: it shows the receipt, any money owed back, an email form and the
 * closing buttons. The receipt arrives finished from the parent, and the amounts are only
 * formatted here. `isUsed` splits the screen: a payment that came too late still shows what was
 * paid, but no bill amount, no remaining balance and no email form. The email form keeps its own
 * state, apart from the rest of the screen.
 */
import { type ReactNode, useState } from "react";
import { Icon } from "../../core/ui/Icon";
import { submits } from "../../core/ui/submits";
import { formatVenueTime } from "../../core/venue-time";
import type { GuestCustomer } from "../account/queries";
import { Disclosure, Facts } from "./Disclosure";
import { emailReceipt, type GuestPaymentReceipt } from "./queries";
import { upiApp } from "./upi";

type Props = {
  receipt: GuestPaymentReceipt;
  /** Otherwise the money came too late, and all of it goes back. */
  isUsed: boolean;
  guest: GuestCustomer | null;
  money: (amount: number) => string;
  /** Whether the restaurant would like to hear of the visit next. */
  isAskedForReview: boolean;
  /**
   * Called by the closing button in either case; `isAskedForReview` changes only that button's
   * label.
   */
  onDone: () => void;
  /** A sponsor's offer. */
  perk: ReactNode;
};

export function GuestPaymentConfirmed(props: Props) {
  // The heading, the money notice and the facts sit inside `receipt-print-root`, while the email
  // form, the perk and the buttons sit outside it. Keep what belongs on the printed receipt within
  // that element.
  const { receipt, isUsed, guest, money, isAskedForReview, onDone, perk } = props;
  // Any `excess` above 0 replaces the reassuring message with an alert that names the sum and the
  // reason. That alert does not depend on `isUsed`, so a payment that did count can also show
  // money to give back. Facts that do not apply become false and `Facts` leaves them out: the tip
  // row needs a tip above 0, and the cash row needs a cash payment.
  const { tip, excess, remaining_balance, cash_tendered, settlement_bank_name: bank } = receipt;
  return (
    <div className="grid gap-4">
      <div className="receipt-print-root grid gap-4">
        <div className="grid justify-items-center gap-1 text-center">
          {isUsed ? (
            <>
              <span className="tone-success-solid grid size-16 place-items-center rounded-full">
                <Icon name="check" size={32} />
              </span>
              <span className="chip tone-success">Payment confirmed</span>
            </>
          ) : (
            <span aria-hidden className="text-5xl">
              ↩️
            </span>
          )}
          <h3 className="font-extrabold text-2xl">{money(receipt.total_paid)} paid</h3>
          <p className="text-muted text-sm">
            Order #{receipt.order_no} · {receipt.table_name} · {receipt.restaurant_name}
          </p>
        </div>
        {excess > 0 ? (
          <p role="alert" className="tone-warning rounded-2xl p-4 text-center">
            <strong className="block">You get {money(excess)} back</strong>
            <span className="block">{receipt.owed_because}</span>
            <span className="block">Show this screen to your server.</span>
          </p>
        ) : (
          <p className="tone-success no-print rounded-2xl p-4 text-center text-sm">
            Your payment is confirmed — a waiter will bring your receipt. Need help? Show this
            screen to your server.
          </p>
        )}
        <Facts
          facts={[
            ["Payment method", methodOf(receipt)],
            ["Bill amount", isUsed && money(receipt.amount)],
            ["Tip", tip > 0 && `+${money(tip)}`],
            [
              "Cash handed / change",
              receipt.method === "cash" &&
                cash_tendered &&
                `${money(cash_tendered)} (change: ${money(receipt.cash_change_due ?? 0)})`,
            ],
            ["Total paid", money(receipt.total_paid)],
            [
              "Remaining balance",
              isUsed && (remaining_balance > 0 ? money(remaining_balance) : "Paid in full"),
            ],
          ]}
        />
        <Disclosure title="Payment details" aside={receipt.transaction_ref}>
          <Facts
            facts={[
              ["Transaction ID", receipt.transaction_ref],
              ["Bank reference", receipt.utr_number || receipt.reference],
              ["Recipient UPI ID", receipt.method === "upi" && receipt.upi_vpa],
              ["Settled to", bank && withLast4(bank, receipt.settlement_account_last4)],
              ["Confirmed at", formatVenueTime(receipt.paid_at, receipt.timezone)],
            ]}
          />
        </Disclosure>
      </div>
      {isUsed && <ReceiptByEmail orderId={receipt.order_id} guest={guest} />}
      {perk}
      <div className="grid grid-cols-2 gap-2">
        <button type="button" className="btn btn-op" onClick={() => window.print()}>
          Print receipt
        </button>
        <button type="button" className="btn btn-primary btn-op" onClick={onDone}>
          {isAskedForReview ? "Done & review" : "Done"}
        </button>
      </div>
    </div>
  );
}

/**
 * Leaves the text alone when no last digits are known: "Visa" with "1111" gives "Visa •••• 1111",
 * and with null just "Visa".
 */
const withLast4 = (text: string, last4: string | null) => (last4 ? `${text} •••• ${last4}` : text);

/**
 * Whatever is neither UPI nor card is described as cash, so a new method needs its own line here.
 * A UPI payment whose app is not recognised reads "UPI (QR)", and a card without a brand reads
 * "Card (Card)" before any digits are added.
 */
function methodOf({ method, provider_app, card_brand, card_last4 }: GuestPaymentReceipt) {
  if (method === "upi") return `UPI (${upiApp(provider_app)?.label ?? "QR"})`;
  if (method === "card") return `Card (${withLast4(card_brand || "Card", card_last4)})`;
  return "Cash at table";
}

type EmailProps = { orderId: string; guest: GuestCustomer | null };

/**
 * Offers the signed-in guest's address first, with a switch to another one. Without an account
 * address the input shows at once and the switch is hidden, since there is nothing to go back to.
 */
function ReceiptByEmail({ orderId, guest }: EmailProps) {
  const own = guest?.email ?? "";
  // Starts as the account address, so switching to "Different email" gives text to edit. What is
  // typed survives switching back and forth.
  const [email, setEmail] = useState(own);
  // Read at mount only. If an account address turns up later, the input stays and the switch
  // appears beside it.
  const [isOther, setIsOther] = useState(!own);
  const [isSending, setIsSending] = useState(false);
  const [message, setMessage] = useState<{ text: string; isError?: boolean }>();
  // Only the visible choice counts: text left in the hidden input is neither checked nor sent.
  const address = (isOther ? email : own).trim();
  const isValid = /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(address);

  // Repeats the conditions of the disabled button, so a submit that arrives another way cannot
  // send twice or send to an unfinished address.
  async function send() {
    if (!isValid || isSending) return;
    setIsSending(true);
    setMessage(undefined);
    try {
      // The address in the message is what `emailReceipt` resolves to, not the typed text. The
      // guest's id goes along even when another address was chosen.
      setMessage({
        text: `Receipt emailed to ${await emailReceipt(orderId, address, guest?.id)}!`,
      });
    } catch (error) {
      setMessage({ text: (error as Error).message, isError: true });
    }
    // Runs after success and failure alike, so the guest can send again.
    setIsSending(false);
  }

  return (
    <form className="grid gap-2" onSubmit={submits(send)}>
      <div className="flex items-center justify-between gap-3">
        <h4 className="font-semibold">Email me the receipt</h4>
        {own && (
          <button
            type="button"
            className="kv-menu-link min-h-11 px-2 text-sm"
            onClick={() => setIsOther(!isOther)}
          >
            {isOther ? "Use account email" : "Different email"}
          </button>
        )}
      </div>
      <div className="flex items-center gap-2">
        {isOther ? (
          <input
            className="input min-w-0 flex-1"
            type="email"
            aria-label="Email address for receipt"
            placeholder="name@example.com"
            value={email}
            onChange={({ target }) => {
              setEmail(target.value);
              // The message spoke of the former address, so it goes as soon as the text changes.
              setMessage(undefined);
            }}
          />
        ) : (
          <span translate="no" className="min-w-0 flex-1 [overflow-wrap:anywhere]">
            {own}
          </span>
        )}
        <button type="submit" className="btn" disabled={!isValid || isSending}>
          {isSending ? "Sending…" : "Send"}
        </button>
      </div>
      {message && (
        <p role="status" className={`text-sm ${message.isError ? "text-danger" : "text-success"}`}>
          {message.text}
        </p>
      )}
    </form>
  );
}
