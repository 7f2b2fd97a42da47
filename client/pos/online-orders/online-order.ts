import { isDirectOnlineOrder } from "../../core/orders/order-channels";
import { metaOf } from "../../core/orders/order-meta";
import {
  isAwaitingStaffConfirmation,
  overpaidAmount,
  paidAmount,
  refundedAmount,
} from "../../core/orders/order-payments";
import type { OrderProps } from "../till/capability";

type RemovedItem = { qty: number; name: string; line_total?: number };
type Known = Pick<OrderProps, "order" | "view" | "payments">;

/** What matters of an order that was paid before staff saw it. */
export function viewOnlineOrder({ order, view, payments }: Known) {
  // What came twice is on the list of what is owed, and goes back from there.
  const used = payments.map((payment) => ({ ...payment, amount: payment.amount - payment.excess }));
  const meta = metaOf(order);
  const current = { ...order, total: view.total };
  return {
    isDirect: isDirectOnlineOrder(order),
    needsConfirmation: isAwaitingStaffConfirmation(order),
    isReady: order.status === "ready" || order.status === "served",
    isPickup: meta.fulfillment_type === "pickup",
    paid: paidAmount(order, used),
    refunded: refundedAmount(order),
    refundDue: view.isClosed ? 0 : overpaidAmount(current, used),
    removed: Array.isArray(meta.removed_items) ? (meta.removed_items as RemovedItem[]) : [],
  };
}
