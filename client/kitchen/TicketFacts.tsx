import { channelBadge, isOnlineOrder } from "../core/orders/order-channels";
import { isCashOnDeliveryOrder, isOrderPaid } from "../core/orders/order-payments";
import { formatMinutesCompact } from "../core/venue-time";
import { isKioskOrder, type KitchenOrder, type TimedTicket, ticketHeading } from "./tickets";

/** Where the food goes: what a cook reads first, from across the kitchen. */
export function TicketHeading({ order }: { order: KitchenOrder }) {
  const text = ticketHeading(order);
  const size = "text-[1.75rem] font-extrabold leading-tight";
  if (order.dining_tables) return <span className={size}>{text}</span>;
  if (isKioskOrder(order)) {
    return <span className={`chip tone-warning ${size}`}>{text}</span>;
  }
  if (isOnlineOrder(order)) {
    const badge = channelBadge(order.channel);
    return (
      <span className={`chip whitespace-normal ${badge.solid} ${size}`}>
        {badge.icon} {text}
      </span>
    );
  }
  return <span className={size}>{text}</span>;
}

export function PaidBadges({ order }: { order: KitchenOrder }) {
  return (
    <>
      {isKioskOrder(order) && <span className="chip tone-success">✓ Paid Kiosk</span>}
      {isOrderPaid(order) && <span className="chip tone-success">✓ Paid Online</span>}
      {isCashOnDeliveryOrder(order) && <span className="chip tone-danger">💵 COD</span>}
    </>
  );
}

const AGE_TONES = { late: "text-danger", warn: "text-warning", ok: "" } as const;

export function TicketAge({ ticket }: { ticket: TimedTicket }) {
  return (
    <span className={`font-extrabold text-[1.75rem] leading-tight ${AGE_TONES[ticket.urgency]}`}>
      {formatMinutesCompact(ticket.age)}
    </span>
  );
}
