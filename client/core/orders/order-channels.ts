import type { Listed, Row } from "../../../backend/schema";
import { entryOf, keysOf } from "../plain-object";
import { metaText } from "./order-meta";

/** Who brings orders: the database lists them, and a table by partner lacks none. */
export type DeliveryPartner = Listed["delivery_partners"];
type OnlineChannel = DeliveryPartner | typeof DIRECT_ONLINE_CHANNEL;
export const DIRECT_ONLINE_CHANNEL = "direct_online";

type Order = { channel?: string | null; order_no?: number | string | null; meta?: unknown };
type MaybeOrder = Order | null | undefined;

export type ChannelBadge = {
  key: string;
  name: string;
  icon: string;
  solid: string;
  border: string;
  soft: string;
};

const BADGES: Record<OnlineChannel, Omit<ChannelBadge, "key">> = {
  direct_online: {
    name: "Direct Online",
    icon: "🌐",
    solid: "bg-teal-700 font-bold text-white",
    border: "border-teal-600",
    soft: "bg-teal-50 text-teal-900 dark:bg-teal-950 dark:text-teal-100",
  },
  swiggy: {
    name: "Swiggy",
    icon: "🛵",
    solid: "bg-orange-700 font-bold text-white",
    border: "border-orange-600",
    soft: "bg-orange-50 text-orange-900 dark:bg-orange-950 dark:text-orange-100",
  },
  zomato: {
    name: "Zomato",
    icon: "🔴",
    solid: "bg-red-700 font-bold text-white",
    border: "border-red-600",
    soft: "bg-red-50 text-red-900 dark:bg-red-950 dark:text-red-100",
  },
  magicpin: {
    name: "Magicpin",
    icon: "🪄",
    solid: "bg-violet-700 font-bold text-white",
    border: "border-violet-600",
    soft: "bg-violet-50 text-violet-900 dark:bg-violet-950 dark:text-violet-100",
  },
  ubereats: {
    name: "Uber Eats",
    icon: "🟢",
    solid: "bg-emerald-700 font-bold text-white",
    border: "border-emerald-600",
    soft: "bg-emerald-50 text-emerald-900 dark:bg-emerald-950 dark:text-emerald-100",
  },
};
export const CHANNEL_BADGES: readonly ChannelBadge[] = keysOf(BADGES).map((key) => ({
  key,
  ...BADGES[key],
}));
export const ONLINE_BADGE: ChannelBadge = {
  key: "online",
  name: "Online",
  icon: "🌐",
  solid: "bg-indigo-700 font-bold text-white",
  border: "border-indigo-600",
  soft: "bg-indigo-50 text-indigo-900 dark:bg-indigo-950 dark:text-indigo-100",
};

const ONLINE_CHANNELS: readonly string[] = keysOf(BADGES);
export const DELIVERY_PARTNERS = keysOf(BADGES).filter(
  (channel): channel is DeliveryPartner => channel !== DIRECT_ONLINE_CHANNEL,
);

/** Asks the database for delivery partners' orders, those of partners included that only the hub knows. */
export const PARTNER_ORDERS = `channel.in.(${DELIVERY_PARTNERS}),and(channel.eq.delivery,meta->>aggregator.neq."")`;

const HOUSE_ICONS: Record<Exclude<Row<"orders">["channel"], OnlineChannel>, string> = {
  dine_in: "🪑",
  takeaway: "🥡",
  delivery: "🛵",
  qr: "📱",
};

/** Stands before an order's name. */
export const channelIcon = (channel: string) =>
  entryOf(BADGES, channel)?.icon ?? entryOf(HOUSE_ICONS, channel) ?? "🧾";

/** As people call it: "Uber Eats", "dine in". */
export const channelName = (channel: string) =>
  entryOf(BADGES, channel)?.name ?? channel.replaceAll("_", " ");

export function channelBadge(channel: string | null | undefined): ChannelBadge {
  return CHANNEL_BADGES.find(({ key }) => key === channel?.toLowerCase()) ?? ONLINE_BADGE;
}

export function isOnlineChannel(channel: string | null | undefined): boolean {
  return ONLINE_CHANNELS.includes(channel?.toLowerCase() ?? "");
}

export function isDirectOnlineOrder(order: MaybeOrder): boolean {
  return order?.channel?.toLowerCase() === DIRECT_ONLINE_CHANNEL;
}

/** Also true for an order that a delivery partner sent in under another channel. */
export function isOnlineOrder(order: MaybeOrder): boolean {
  return isOnlineChannel(order?.channel) || metaText(order, "aggregator") !== "";
}

/** The same as `PARTNER_ORDERS`, of an order that was read. */
export function isPartnerOrder(order: MaybeOrder): boolean {
  return isOnlineOrder(order) && !isDirectOnlineOrder(order);
}

/** A partner that only the hub knows has no colour of its own, but a name. */
export function partnerBadge(order: Order): ChannelBadge {
  if (isOnlineChannel(order.channel)) return channelBadge(order.channel);
  const partner = metaText(order, "aggregator") || ONLINE_BADGE.name;
  return { ...ONLINE_BADGE, name: partner.charAt(0).toUpperCase() + partner.slice(1) };
}

/** The short name of an order without a table. */
export function orderDisplayLabel(order: Order): string {
  const number = `#${order.order_no ?? ""}`;
  if (isDirectOnlineOrder(order)) return `Direct ${number}`;
  if (isOnlineOrder(order)) {
    return `${channelBadge(order.channel).name} ${metaText(order, "aggregator_order_id") || number}`;
  }
  return `${order.channel === "delivery" ? "Delivery" : "Takeaway"} ${number}`;
}
