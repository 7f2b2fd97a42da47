/*
 * Boils the payment state of an order down to a single badge. The checks go from the special to
 * the general and the first match wins, so their order matters: money given back comes before
 * "paid", and the timing of the payment is named when nothing stronger applies.
 */
import { channelBadge, isOnlineOrder } from "../../core/orders/order-channels";
import {
  collectedByPartner,
  isCashOnDeliveryOrder,
  refundedAmount,
} from "../../core/orders/order-payments";
import type { OrderView } from "../order/order-view";
import type { TillOrder } from "../order/queries";

/** When and how this order is paid. */
export function PaymentChip({ order, view }: { order: TillOrder; view: OrderView }) {
  const label = view.timing?.label;
  const refunded = refundedAmount(order);
  // Must come before the check of `view.isPaid`, or a refunded bill could show a green "Paid".
  // Online orders are left to the checks below.
  if (order.status === "paid" && refunded > 0 && !isOnlineOrder(order)) {
    // 10 given back of 40 reads "partly refunded", 40 of 40 reads "Refunded".
    const text = refunded < order.total ? "✓ Paid · partly refunded" : "↩️ Refunded";
    return <span className="chip tone-warning">{text}</span>;
  }
  if (order.covered_state === "taken_back") {
    return <span className="chip tone-warning">↩️ Refunded</span>;
  }
  // What staff add to a partner's order stands beside the total; the guest has paid the rest, and owes no rider.
  if (view.isPaid || (order.status !== "cancelled" && collectedByPartner(order) > 0)) {
    return (
      <span className="chip tone-success" data-testid="pos-paid-online-badge">
        {isOnlineOrder(order) ? `✓ Paid Online (${channelBadge(order.channel).name})` : "✓ Paid"}
      </span>
    );
  }
  if (order.status === "cancelled" && isOnlineOrder(order)) {
    return <span className="chip">Paid Online · Refunded</span>;
  }
  if (isCashOnDeliveryOrder(order)) {
    return <span className="chip tone-warning">💵 Cash on Delivery (COD)</span>;
  }
  if (view.isPayFirst) {
    return (
      <span className="chip tone-warning">💳 Pay before kitchen ({label ?? "Pay first"})</span>
    );
  }
  // `timing` may be missing, hence the default wording here and in the badge above.
  return <span className="chip">💳 {label ?? "Pay at the end"}</span>;
}
