/*
 * Builds the names staff see for an order: a short label for telling it from others and a longer
 * title for the one that is open. Both try the table first, then the delivery partner, then the
 * channel. SHORT_NAMES serves the title only as the test for a partner's channel.
 */
import type { Database, Row } from "../../../backend/schema";
import { channelName, type DeliveryPartner } from "../../core/orders/order-channels";
import { metaText } from "../../core/orders/order-meta";
import { entryOf } from "../../core/plain-object";

export type Order = Database["public"]["Tables"]["orders"]["Row"];

/** Tabs are narrow. */
const SHORT_NAMES: Record<DeliveryPartner, string> = {
  swiggy: "Swiggy",
  zomato: "Zomato",
  magicpin: "Magicpin",
  ubereats: "Uber",
};

/** The name of an order among others. Parties at one table are told apart as on the kitchen's tickets. */
export function orderLabel(
  order: Order,
  tableLabels: ReadonlyMap<string, string>,
  openOrders: readonly Order[],
): string {
  const number = `#${order.order_no}`;
  if (order.table_id) {
    const table = tableLabels.get(order.table_id) ?? "T?";
    // Leaving out the order's own id keeps it from sharing the table with itself. With a second
    // open order at T5, order 12 reads "T5 #12".
    const isShared = openOrders.some(
      ({ id, table_id }) => table_id === order.table_id && id !== order.id,
    );
    return isShared ? `${table} ${number}` : table;
  }
  const partner = entryOf(SHORT_NAMES, order.channel);
  // With || an empty partner id falls back to our number, as a missing one does.
  if (partner) return `${partner} ${metaText(order, "aggregator_order_id") || number}`;
  if (order.channel === "direct_online") return `Direct ${number}`;
  return `${order.channel === "delivery" ? "Del" : "Take"} ${number}`;
}

const TITLES: Partial<Record<Row<"orders">["channel"], string>> = {
  direct_online: "Direct Online",
  delivery: "Delivery",
  takeaway: "Takeaway",
};

/** The name of the order that one works on. */
export function orderTitle(order: Order & { dining_tables: { label: string } | null }): string {
  if (order.dining_tables) return `Table ${order.dining_tables.label}`;
  if (entryOf(SHORT_NAMES, order.channel)) {
    return `${channelName(order.channel)} ${metaText(order, "aggregator_order_id") || `#${order.order_no}`}`;
  }
  // Channels outside TITLES, such as "qr" without a table, end up here.
  return TITLES[order.channel] ?? "Order";
}

/** "bill_requested" as people read it. */
export const statusWords = (status: string) => status.replace("_", " ");
