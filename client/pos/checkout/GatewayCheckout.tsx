/*
 * Puts a button on the till that opens a payment gateway's checkout for one session. A click runs
 * open, which disables the button, lets pay choose the checkout from the session's fields, then
 * shows an error or calls onEnd. Nothing here decides whether the money arrived.
 */
import { useState } from "react";
import { cashfreeError, openCashfreeCheckout } from "../../core/payments/cashfree";
import { openRazorpayCheckout } from "../../core/payments/razorpay";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import type { LiveUpiSession } from "./live-collection";

type Props = {
  session: LiveUpiSession;
  order: { order_no: number };
  restaurant: Restaurant;
  /** Asks the server what came of it: the page itself proves nothing. */
  onEnd: () => void;
};

/** Opens the gateway's own page on this device; nothing where the gateway made none. */
export function GatewayCheckout({ session, order, restaurant, onEnd }: Props) {
  const [isOpening, setIsOpening] = useState(false);
  const { payment_session_id, razorpay_key_id, rzp_order_id, checkout_url } = session;

  /** The gateway's complaint, or whether there is something to ask the server about. */
  async function pay(): Promise<{ error?: string; isDone?: boolean }> {
    // A Cashfree session wins over a Razorpay pair, and both win over a plain link.
    if (payment_session_id) {
      const result = await openCashfreeCheckout(payment_session_id, session.cashfree_mode);
      // isDone is true even beside an error; open looks at the error first, so onEnd is still
      // skipped.
      return { error: cashfreeError(result), isDone: true };
    }
    if (razorpay_key_id && rzp_order_id) {
      const result = await openRazorpayCheckout({
        keyId: razorpay_key_id,
        orderId: rzp_order_id,
        currency: restaurant.currency,
        merchantName: session.upi_merchant_name || restaurant.name,
        description: `Order #${order.order_no}`,
      });
      // A dismissed page without an error leads to neither a toast nor onEnd.
      return { error: result.error, isDone: !result.dismissed };
    }
    // The new tab is not followed, so this way ends without onEnd.
    if (checkout_url) window.open(checkout_url, "_blank", "noopener");
    return {};
  }
  async function open() {
    setIsOpening(true);
    // A rejection takes the shape of a normal answer, so the button is released after it too.
    const { error, isDone } = await pay().catch((failure: Error) => ({
      error: failure.message || "Could not open gateway checkout",
      isDone: false,
    }));
    setIsOpening(false);
    if (error) showToast(error, "err");
    else if (isDone) onEnd();
  }

  // Must match the choices in pay: a Razorpay key without its order id opens nothing.
  if (!payment_session_id && !(razorpay_key_id && rzp_order_id) && !checkout_url) return null;
  return (
    <button type="button" className="btn" disabled={isOpening} onClick={open}>
      {isOpening ? "Opening…" : "💳 Open Card / UPI Checkout"}
    </button>
  );
}
