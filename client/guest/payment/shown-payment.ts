/*
 * Turns the seconds a payment has left into a moment on this phone's clock: if
 * paymentQrSecondsLeft gives 120 at 12:00:00, the deadline is 12:02:00.
 */
import { paymentQrSecondsLeft } from "../../core/payments/qr-time";
import type { GuestPaymentTransaction } from "./queries";

/** A payment on this phone's screen. */
export type ShownPayment = GuestPaymentTransaction & {
  /** When its code runs out. */
  deadline: number;
};

export const showPayment = (payment: GuestPaymentTransaction): ShownPayment => ({
  ...payment,
  deadline: Date.now() + paymentQrSecondsLeft({ expires_in_sec: payment.expires_in_sec }) * 1000,
});

export const isByGateway = ({ provider }: { provider: string }) =>
  provider === "cashfree" || provider === "razorpay" || provider === "stripe";
