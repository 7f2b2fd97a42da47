/*
 * Sorts the till's orders into the groups of its tabs, counts them and picks what a tab shows.
 * Open and cancelled orders come in as two lists; channelGroup places the open ones, so the count
 * on a tab and its list follow the same rule.
 */
import { isOnlineChannel, isOnlineOrder } from "../../core/orders/order-channels";
import type { Order } from "./names";

export const CHANNEL_GROUPS = [
  { id: "all", icon: "📋", label: "All", words: "" },
  { id: "dine_in", icon: "🪑", label: "Dine-in", words: "dine-in" },
  { id: "takeaway", icon: "🥡", label: "Takeaway", words: "takeaway" },
  { id: "delivery", icon: "🛵", label: "Delivery", words: "delivery" },
  { id: "online", icon: "📱", label: "Online", words: "online" },
  { id: "cancelled", icon: "✕", label: "Cancelled", words: "cancelled" },
] as const;
export type ChannelGroup = (typeof CHANNEL_GROUPS)[number]["id"];

/**
 * The order of the checks matters: a table wins over the channel, so an online order with a
 * table_id is dine-in. What fits nowhere else is takeaway.
 */
export function channelGroup(order: Order): Exclude<ChannelGroup, "all" | "cancelled"> {
  if (order.table_id || order.channel === "dine_in" || order.channel === "qr") return "dine_in";
  if (order.channel === "delivery") return "delivery";
  return isOnlineChannel(order.channel) ? "online" : "takeaway";
}

export function groupCounts(
  open: readonly Order[],
  cancelled: readonly Order[],
): Record<ChannelGroup, number> {
  // "all" counts open orders alone, though its list may show up to three cancelled ones behind
  // them.
  const counts = { all: open.length, dine_in: 0, takeaway: 0, delivery: 0, online: 0 };
  for (const order of open) counts[channelGroup(order)]++;
  return { ...counts, cancelled: cancelled.length };
}

/** Open orders come first; of the cancelled ones only the newest stand behind them. */
export function visibleOrders(
  group: ChannelGroup,
  open: readonly Order[],
  recentlyCancelled: readonly Order[],
): Order[] {
  // The two lists may overlap; an order that is in both is shown once, as open.
  const known = new Set(open.map(({ id }) => id));
  const cancelled = recentlyCancelled.filter(({ id }) => !known.has(id));
  if (group === "cancelled") return cancelled;
  if (group === "all") return [...open, ...cancelled.slice(0, 3)];
  const here = open.filter((order) => channelGroup(order) === group);
  return group === "online" ? [...here, ...cancelled.filter(isOnlineOrder).slice(0, 4)] : here;
}
