/*
 * Lists cancelled orders as cards with the reason and the struck-out total and dishes, or one line
 * of text when there are none. Orders appear in the sequence they are given, and nothing here
 * filters them by time or station: the caller hands over the finished list. The board context
 * supplies the restaurant, whose currency, locale and time zone shape the amounts and times.
 */
import { formatMoney } from "../core/money";
import { isOnlineOrder } from "../core/orders/order-channels";
import { cancelReasonText, orderDisplayTotal } from "../core/orders/order-payments";
import { formatVenueTime } from "../core/venue-time";
import { useKitchenBoard } from "./board";
import { ChannelChip } from "./CancelledAlert";
import { type CancelledOrder, cancelledHeading } from "./tickets";

/**
 * The time on a card is closed_at, else updated_at, else opened_at, so an order without a closing
 * time still shows one. The online chip and the refund note both hang on isOnlineOrder.
 */
export function CancelledOrders({ orders }: { orders: CancelledOrder[] }) {
  const { restaurant } = useKitchenBoard();
  return (
    <section className="grid gap-3">
      <header>
        <h2 className="kv-section-title">Recently cancelled orders ({orders.length})</h2>
        <p className="text-muted">Cancelled orders are voided in kitchen — do not prepare</p>
      </header>
      {orders.length === 0 && (
        <p className="py-10 text-center text-lg">No cancelled orders in the last 24 hours.</p>
      )}
      {orders.map((order) => {
        // Worked out from the order and its lines together. A total of zero is left out, so such a
        // card shows the time alone.
        const total = orderDisplayTotal(order, order.order_items);
        return (
          <article
            key={order.id}
            className="card grid gap-2 border-s-8 border-s-[var(--danger-solid)]"
          >
            <header className="flex flex-wrap items-center gap-2 text-lg">
              <ChannelChip order={order} />
              <h3 className="font-extrabold text-2xl">{cancelledHeading(order)}</h3>
              <span className="font-bold text-muted">#{order.order_no}</span>
              <span className="chip tone-danger">✕ Order Cancelled</span>
              {isOnlineOrder(order) && <span className="chip">Paid Online · Refunded</span>}
              <span className="ms-auto flex gap-3">
                {total > 0 && (
                  <s className="text-muted">
                    {formatMoney(total, restaurant.currency, restaurant.locale)}
                  </s>
                )}
                {formatVenueTime(
                  order.closed_at || order.updated_at || order.opened_at,
                  restaurant.timezone,
                )}
              </span>
            </header>
            <p className="text-lg">Reason: {cancelReasonText(order)}</p>
            <ul className="grid gap-1">
              {order.order_items.map((line) => (
                <li key={line.id} className="flex items-center gap-2 text-lg">
                  <s translate="no">
                    {line.qty}× {line.name}
                  </s>
                  <span className="chip tone-danger">Cancelled</span>
                </li>
              ))}
            </ul>
          </article>
        );
      })}
    </section>
  );
}
