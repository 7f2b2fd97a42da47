/*
 * Small stateless pieces that show the facts of a ticket, used by both the card and the row so
 * that the two look alike. They work out what to show from the order or the timed ticket they are
 * given, and leave out what doesn't apply.
 */
import { channelBadge, isOnlineOrder } from "../core/orders/order-channels";
import { haveGuestsLeft, metaText } from "../core/orders/order-meta";
import { isCashOnDeliveryOrder, isPaidInFull } from "../core/orders/order-payments";
import { formatMinutesCompact } from "../core/venue-time";
import { isKioskOrder, type KitchenOrder, type TimedTicket, ticketHeading } from "./tickets";

/** Where the food goes: what a cook reads first, from across the kitchen. */
export function TicketHeading({ order }: { order: KitchenOrder }) {
  const text = ticketHeading(order);
  const size = "font-extrabold text-(length:--dish) leading-tight";
  const chip =
    "font-extrabold text-[length:calc(var(--dish)*0.72)] leading-tight whitespace-normal";
  // The table is checked first, so an order with a table gets the plain heading even if its
  // channel would otherwise make it a kiosk or online chip.
  if (order.dining_tables) return <span className={size}>{text}</span>;
  if (isKioskOrder(order)) {
    return <span className={`chip tone-warning ${chip}`}>{text}</span>;
  }
  if (isOnlineOrder(order)) {
    const badge = channelBadge(order.channel);
    return (
      <span className={`chip ${badge.solid} ${chip}`}>
        {badge.icon} {text}
      </span>
    );
  }
  return <span className={size}>{text}</span>;
}

export function PaidBadges({ order }: { order: KitchenOrder }) {
  // Kiosk and online orders are left out because they have paid badges of their own, and a second
  // one would say the same twice.
  const isPaidHere = order.status === "paid" && !isOnlineOrder(order) && !isKioskOrder(order);
  return (
    <>
      {isKioskOrder(order) && <span className="chip tone-success">✓ Paid Kiosk</span>}
      {isPaidInFull(order) && <span className="chip tone-success">✓ Paid Online</span>}
      {isPaidHere && <span className="chip tone-success">✓ Paid</span>}
      {isCashOnDeliveryOrder(order) && <span className="chip tone-danger">💵 COD</span>}
      {haveGuestsLeft(order) && (
        <span className="chip tone-danger-solid">
          {order.dining_tables ? "Guests have left" : "Handed over"}
        </span>
      )}
    </>
  );
}

/** What a guest of the online store asks for his whole order. */
export function GuestsWishes({ order }: { order: KitchenOrder }) {
  // Without notes nothing is rendered, so no lone icon is left behind.
  const wishes = metaText(order, "delivery_notes");
  if (!wishes) return null;
  return (
    <span translate="no" className="block font-bold text-lg leading-tight">
      📝 {wishes}
    </span>
  );
}

/**
 * The empty tone for ok leaves the age in the colour it inherits.
 */
const AGE_TONES = { late: "text-danger", warn: "text-warning", ok: "" } as const;

export function TicketAge({ ticket }: { ticket: TimedTicket }) {
  return (
    <span
      className={`font-extrabold text-(length:--dish) leading-tight ${AGE_TONES[ticket.urgency]}`}
    >
      {formatMinutesCompact(ticket.age)}
    </span>
  );
}
