/*
 * Lets a guest pay for one online order in a dialog, by UPI code, UPI app or the gateway's window.
 * The checkout it is given only starts things off: `useGuestPayment` holds the current payment,
 * which a renewal can replace, and the dialog draws that one. While it is mounted, the page's
 * address names the order. Once paid, the old address is put back first and then `onPaid` is
 * called.
 */
import { useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from "react";
import { isDemoEnvironment } from "../../core/backend/app-mode";
import { Field } from "../../core/forms/Field";
import { isByGateway } from "../../core/payments/ways";
import { Modal } from "../../core/ui/Modal";
import { CodeTimer, ExpiredCode } from "../payment/CodeTimer";
import { GuestCode } from "../payment/GuestCode";
import { useGuestPayment } from "../payment/use-guest-payment";
import { secondsUntil, useNow } from "../payment/use-now";
import { type OnlineCheckout, type OnlineOrderStatus, storeDesk } from "./queries";

type Props = {
  checkout: OnlineCheckout;
  restaurant: { name: string; currency: string; is_demo: boolean };
  money: (amount: number) => string;
  /**
   * Handed on to the gateway as name and contact. `OrderTracking` passes empty strings for what it
   * doesn't know.
   */
  payer: { name: string; phone: string };
  onClose: () => void;
  onPaid: (status: OnlineOrderStatus) => void;
};

/** A code, an app or the gateway's window: whatever the order can be paid by. */
export function PaymentDialog({ checkout, restaurant, money, payer, onClose, onPaid }: Props) {
  // Remembered per checkout, so that drawing the dialog again doesn't hand the payment hook a new
  // desk.
  const desk = useMemo(() => storeDesk(checkout), [checkout]);
  const [reference, setReference] = useState("");
  const now = useNow();
  // Any one of the three makes the whole dialog a demo: no gateway window, no link to an app, no
  // reference field, and other words on the button.
  const isDemo = checkout.is_demo || restaurant.is_demo || isDemoEnvironment();
  const restoreAddress = useAddressOfOrder(checkout.tracking_token);
  const payment = useGuestPayment(desk, {
    started: checkout,
    gateway: {
      currency: restaurant.currency,
      merchantName: restaurant.name,
      description: `Direct Online Order #${checkout.order_no}`,
      payerName: payer.name,
      contact: payer.phone,
    },
    // The order matters. If the owner writes a new address in its `onPaid`, restoring afterwards
    // would overwrite it with the old one.
    onPaid(status) {
      restoreAddress();
      onPaid(status);
    },
  });
  const shown = payment.payment;

  // The window needs either a session id, or a key and an order id together. A key alone gives
  // false, and so does any demo.
  const hasWindow = Boolean(
    !isDemo && shown && (shown.payment_session_id || (shown.razorpay_key_id && shown.rzp_order_id)),
  );
  // As an effect event it sees the newest payment when it runs, so the effect below needn't list
  // the payment as a dependency.
  const openWindow = useEffectEvent(() => {
    if (shown) payment.work(() => payment.payInWindow(shown));
  });
  // Card has no code to show, so its window opens unasked. With UPI the guest chooses between the
  // code and the button.
  const opensByItself = hasWindow && checkout.method === "card";
  // Depends on the flag alone: it runs when the flag turns true, not again when the payment is
  // renewed while it stays true.
  useEffect(() => {
    if (opensByItself) openWindow();
  }, [opensByItself]);

  // Stands after the last hook, because React needs the same hooks in the same order on each
  // render.
  if (!shown) return null;
  // At 0 the code gives way to `ExpiredCode`, so that nobody scans one whose deadline has passed.
  // The timer and that notice share the same `renewal`.
  const secondsLeft = secondsUntil(shown.deadline, now);
  const renewal = { isRenewing: payment.isRenewing, onRenew: payment.renew };
  const isUpi = shown.method === "upi";
  // UPI without a gateway: only then are the app link and the reference field offered, and in a
  // demo not even then.
  const isDirect = isUpi && !isByGateway(shown);
  const confirm = () =>
    payment.work(() => payment.confirm(shown, { mode: "upi_verified", reference }));
  const total = money(checkout.total);

  return (
    <Modal
      open
      onClose={onClose}
      title={`Complete Online Payment\u00a0· Order #${checkout.order_no}`}
      footer={
        <div className="grid gap-2">
          {payment.message && (
            <p
              role={payment.message.isError ? "alert" : "status"}
              className={`${payment.message.isError ? "tone-danger" : "tone-info"} rounded-xl p-3 text-sm`}
            >
              {payment.message.text}
            </p>
          )}
          <button
            type="button"
            className="btn btn-success btn-op h-auto min-h-12 w-full whitespace-normal py-2 text-base"
            disabled={payment.isBusy}
            aria-busy={payment.isBusy}
            onClick={confirm}
          >
            {isDemo
              ? payment.isBusy
                ? "Confirming Payment…"
                : `✓ Complete Online Payment (${total})`
              : payment.isBusy
                ? "Verifying Payment…"
                : "✓ I Have Completed Payment · Verify Now"}
          </button>
        </div>
      }
    >
      <div className="grid gap-3 pb-2">
        <p className="text-center">
          <span className="block text-muted text-sm">
            Amount Payable to <span translate="no">{restaurant.name}</span>
          </span>
          <strong className="text-3xl">{total}</strong>
        </p>
        {hasWindow && (
          <button
            type="button"
            className="btn btn-primary btn-op"
            disabled={payment.isBusy}
            onClick={openWindow}
          >
            {isUpi ? "Pay with a UPI app" : "Pay by card"}
          </button>
        )}
        {isDirect && shown.upi_uri && !isDemo && (
          // A computer has no such app: there the code is scanned.
          <a className="btn btn-primary btn-op pointer-fine:hidden" href={shown.upi_uri}>
            Pay with a UPI app
          </a>
        )}
        {isUpi && (
          <>
            <CodeTimer secondsLeft={secondsLeft} {...renewal} />
            {secondsLeft === 0 ? (
              <ExpiredCode {...renewal} />
            ) : (
              <GuestCode
                payment={shown}
                merchantName={shown.upi_merchant_name || restaurant.name}
                amount={total}
                isDemo={isDemo}
                onDemoScan={confirm}
                onPaid={confirm}
              />
            )}
          </>
        )}
        {isDirect && !isDemo && (
          <Field
            label="12-Digit UPI UTR / Reference Number (after paying in your UPI app)"
            inputMode="numeric"
            autoComplete="off"
            maxLength={40}
            placeholder="Enter 12-digit UTR number"
            value={reference}
            onChange={({ target }) => setReference(target.value)}
          />
        )}
      </div>
    </Modal>
  );
}

/**
 * Phones drop a page while its guest is in his UPI app. Loaded anew, it finds the order by its address. Returns how to
 * take that back before the page goes on to another one.
 */
function useAddressOfOrder(token: string) {
  // The address from before the dialog, or undefined when there is nothing to put back.
  const before = useRef<string>(undefined);
  // Works once: it clears what it has written. On payment it runs from `onPaid` and again when the
  // dialog unmounts, and the second call must not undo an address set in between.
  const restore = useCallback(() => {
    if (before.current) writeAddress(before.current);
    before.current = undefined;
  }, []);
  // Remembers first, then writes. "/shop?lang=en" becomes "/shop?track=abc", and its old query
  // returns on restoring. For another token the cleanup runs first, so the address remembered is
  // never that of the previous order.
  useEffect(() => {
    before.current = window.location.href;
    writeAddress(`${window.location.pathname}?track=${token}`);
    return restore;
  }, [token, restore]);
  return restore;
}

/**
 * Replaces the current history entry: nothing reloads, the back button gets no extra step, and the
 * state stored with the entry is kept.
 */
export const writeAddress = (address: string) =>
  window.history.replaceState(window.history.state, "", address);
