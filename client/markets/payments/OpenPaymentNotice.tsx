import { formatMoney } from "../../core/money";
import { formatVenueDateTime } from "../../core/venue-time";
import type { OpenPayment } from "./upi-payment";

/** Who has paid in another app, and comes back to a page that knows nothing of it, must not pay again unasked. */
export function OpenPaymentNotice({ payment, isCart }: { payment: OpenPayment; isCart?: boolean }) {
  return (
    <div role="status" className="tone-warning grid gap-1 rounded-xl p-3 text-start text-sm">
      <strong>
        {isCart ? "A payment for this cart is open" : "A payment for this is open already"}
      </strong>
      <span translate="no">
        {`${formatMoney(payment.amount_cents / 100, payment.currency)} · ${payment.request_ref} · ${formatVenueDateTime(payment.created_at, "MMM d, h:mm a")}`}
      </span>
      <span>
        If you have paid it, don't pay again: it counts as soon as the platform has confirmed it.
        You can also pay with a new code.
      </span>
    </div>
  );
}
