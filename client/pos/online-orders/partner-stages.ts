/*
 * Sorts partners' orders by channel and stage, and gives each partner its colours. The functions
 * are pure: they take the orders and the time as arguments and keep nothing between calls.
 * Counting and filtering share one idea of what is active, so a badge agrees with the list that
 * the "active" stage shows for its tab.
 */
import {
  channelBadge,
  DELIVERY_PARTNERS,
  type DeliveryPartner,
} from "../../core/orders/order-channels";
import { metaText } from "../../core/orders/order-meta";
import { isOrderOver } from "../../core/orders/order-statuses";
import { entryOf } from "../../core/plain-object";

/** How far partners' orders are, and which of them the portal shows. */

type Order = { channel: string; status: string; meta: unknown };

/**
 * The Record type makes a new partner without a colour fail to compile. The class names are
 * written out whole because Tailwind finds them by scanning the source text.
 */
const HOVER: Record<DeliveryPartner, string> = {
  swiggy: "hover:border-orange-600",
  zomato: "hover:border-red-600",
  magicpin: "hover:border-violet-600",
  ubereats: "hover:border-emerald-600",
};
export const AGGREGATOR_BADGES = DELIVERY_PARTNERS.map((id) => ({
  id,
  ...channelBadge(id),
  hover: HOVER[id],
}));

/**
 * The channel is a plain string here and may be no known partner; such an order gets the indigo
 * border.
 */
export const hoverOf = ({ channel }: Pick<Order, "channel">) =>
  entryOf(HOVER, channel) ?? "hover:border-indigo-600";

export type PartnerTab = "all" | DeliveryPartner;
export type StageFilter = "active" | "placed" | "preparing" | "ready" | "cancelled" | "all";

const isActive = ({ status }: Order) => ["placed", "preparing", "ready"].includes(status);

/** The badges count what is active; the stages count over all partners, whichever is chosen. */
export function countPartnerOrders(orders: readonly Order[]) {
  const active = orders.filter(isActive);
  return {
    active: active.length,
    cancelled: orders.filter(({ status }) => status === "cancelled").length,
    // Reuses the active list from above, so asking for one badge after another doesn't filter by
    // status again.
    of: (tab: PartnerTab) =>
      tab === "all" ? active.length : active.filter(({ channel }) => channel === tab).length,
  };
}

export function filterPartnerOrders<T extends Order>(
  orders: readonly T[],
  tab: PartnerTab,
  stage: StageFilter,
): T[] {
  return orders.filter(
    (order) =>
      (tab === "all" || order.channel === tab) &&
      (stage === "all" || (stage === "active" ? isActive(order) : order.status === stage)),
  );
}

/** A rider waits while the food that he came for isn't ready. */
export function isOverdue(order: Order, now: number): boolean {
  // Without a readable time this is NaN, and NaN < now is false, so such an order is never
  // overdue.
  const target = Date.parse(metaText(order, "target_ready_at"));
  return target < now && !isOrderOver(order.status) && !["ready", "served"].includes(order.status);
}
