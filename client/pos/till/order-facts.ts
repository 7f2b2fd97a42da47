/*
 * Turns an order into the label, icon, flags and formatted amount that a list shows, so that
 * different lists say the same about it.
 */
import { formatMoneySmart } from "../../core/money";
import { channelIcon } from "../../core/orders/order-channels";
import {
  isAwaitingStaffConfirmation,
  isPaidInFull,
  orderDisplayTotal,
} from "../../core/orders/order-payments";
import { type Order, orderLabel } from "../order/names";
import type { Till } from "./use-till";

export type OrderLists = Pick<Till, "restaurant" | "tableLabels" | "openOrders" | "qrOrderIds">;

/** What a list of orders says about one of them. */
export function orderFacts(order: Order, till: OrderLists) {
  const { currency, locale } = till.restaurant;
  // A cancelled order never counts as paid, even when its payments cover it, and its amount comes
  // from `orderDisplayTotal` instead of its own total.
  const isCancelled = order.status === "cancelled";
  return {
    isCancelled,
    label: orderLabel(order, till.tableLabels, till.openOrders),
    icon: channelIcon(order.channel),
    isAtTable: Boolean(order.table_id) || channelIcon(order.channel) === "🪑",
    isPaid: !isCancelled && isPaidInFull(order),
    needsConfirmation: isAwaitingStaffConfirmation(order),
    needsApproval: till.qrOrderIds.includes(order.id),
    amount: formatMoneySmart(
      isCancelled ? orderDisplayTotal(order) : order.total,
      currency,
      locale,
    ),
  };
}
