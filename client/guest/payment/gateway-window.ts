import { decimalsOf } from "../../core/money";
import { cashfreeError, openCashfreeCheckout } from "../../core/payments/cashfree";
import { openRazorpayCheckout } from "../../core/payments/razorpay";
import type { GuestPaymentTransaction } from "./desk";

/** What the gateway's own window says to the guest. */
export type GatewayWindow = {
  currency: string;
  merchantName: string;
  description: string;
  payerName?: string;
  /** A phone number. */
  contact?: string;
  /** Closes the window, where the gateway can. */
  signal?: AbortSignal;
};

/**
 * Opens the gateway's own window for a payment. Whether money came, only the server knows: ask it, unless the
 * guest has closed the window. Undefined where the payment has no such window.
 */
export async function payInGatewayWindow(
  payment: GuestPaymentTransaction,
  { currency, merchantName, description, payerName, contact, signal }: GatewayWindow,
): Promise<"done" | "dismissed" | undefined> {
  const { provider, payment_session_id, razorpay_key_id, rzp_order_id } = payment;
  if (provider === "cashfree" && payment_session_id) {
    const result = await openCashfreeCheckout(payment_session_id, payment.cashfree_mode);
    const problem = cashfreeError(result);
    if (problem) throw new Error(problem);
    return "done";
  }
  if (provider === "razorpay" && razorpay_key_id && rzp_order_id) {
    const result = await openRazorpayCheckout({
      keyId: razorpay_key_id,
      orderId: rzp_order_id,
      amountInSubunits: Math.round(payment.total_charged * 10 ** decimalsOf(currency)),
      currency,
      merchantName,
      description,
      prefillName: payerName,
      prefillContact: contact,
      signal,
    });
    if (result.error) throw new Error(result.error);
    return result.dismissed ? "dismissed" : "done";
  }
}
