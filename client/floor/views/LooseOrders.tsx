/*
 * Stacks up to three groups of cards: orders to hand over, open online, delivery and takeaway
 * orders, and recent cancellations. The open orders come ready from the floor object, while the
 * cancelled ones have their own query and are matched to a table by id. Texts, amounts and chips
 * are worked out from the order at each render by the shared order helpers, so nothing is stored
 * here. A tap hands the order id to actions.openOrder, and the cards of the last two groups are
 * disabled when that action is absent. If no group renders anything, the empty section hides
 * itself and leaves no gap.
 */
import { memo, type ReactNode } from "react";
import type { Row } from "../../../backend/schema";
import { formatMoney } from "../../core/money";
import {
  channelBadge,
  isDirectOnlineOrder,
  isOnlineOrder,
  orderDisplayLabel,
} from "../../core/orders/order-channels";
import { metaText } from "../../core/orders/order-meta";
import {
  cancelReasonText,
  dueBeyondPrepayment,
  isAwaitingAcceptance,
  isAwaitingStaffConfirmation,
  isCashOnDeliveryOrder,
  isForLater,
  isPaidInFull,
  orderDisplayTotal,
  refundedAmount,
} from "../../core/orders/order-payments";
import { formatMinutesCompact, minutesSince } from "../../core/venue-time";
import { OrdersToHandOver } from "../paid-early/OrdersToHandOver";
import { useRecentlyCancelled } from "../queries";
import type { DiningTable, OpenOrder } from "../rows";
import type { Floor } from "../use-floor";

/** Orders that no table shows. */
export function LooseOrders({ floor }: { floor: Floor }) {
  const { now, restaurant, room, actions } = floor;
  const { currency, locale } = restaurant;
  // Until the query has data this is an empty list, so the group stays away instead of showing a
  // loading state. The slice keeps the first eight in the order the query gives, and the heading
  // counts these, so 12 cancellations read as 8.
  const cancelled = useRecentlyCancelled(restaurant.id).data?.slice(0, 8) ?? [];
  const orders = room.looseOrders;
  const money = (amount: number) => formatMoney(amount, currency, locale);
  return (
    <section className="grid shrink-0 gap-4 empty:hidden">
      <OrdersToHandOver restaurantId={restaurant.id} now={now} onOpen={actions.openOrder} />
      {orders.length > 0 && (
        <CardList title="Online, delivery & takeaway orders" count={orders.length}>
          {orders.map((order) => (
            <LooseOrderCard
              key={order.id}
              order={order}
              age={formatMinutesCompact(minutesSince(order.opened_at, now))}
              currency={currency}
              locale={locale}
              onOpen={actions.openOrder}
            />
          ))}
        </CardList>
      )}
      {cancelled.length > 0 && (
        <CardList title="Recently cancelled orders" count={cancelled.length}>
          {cancelled.map((order) => {
            // Stays undefined when the order has no table or its table is not in this room; the
            // heading then falls back to the channel or the bare number.
            const table = room.tables.find(({ id }) => id === order.table_id);
            // A total of 0 shows no struck-out price.
            const total = orderDisplayTotal(order);
            return (
              <button
                key={order.id}
                type="button"
                className="card tone-danger grid gap-1 text-start"
                disabled={!actions.openOrder}
                onClick={() => actions.openOrder?.(order.id)}
              >
                <span className="flex items-center justify-between gap-2 font-bold">
                  {cancelledHeading(order, table)}
                  <span className="chip tone-danger-solid">✕ Cancelled</span>
                </span>
                <span className="flex justify-between gap-2 text-sm">
                  <span>{cancelReasonText(order)}</span>
                  {total > 0 && <s>{money(total)}</s>}
                </span>
              </button>
            );
          })}
        </CardList>
      )}
    </section>
  );
}

/**
 * The table wins over the channel: an online order tied to a known table is headed by the table
 * label and order number, and the channel icon is left out.
 */
function cancelledHeading(order: OpenOrder, table: DiningTable | undefined) {
  if (table) return `Table ${table.label} · #${order.order_no}`;
  return isOnlineOrder(order)
    ? `${channelBadge(order.channel).icon} ${orderDisplayLabel(order)}`
    : `#${order.order_no}`;
}

type ListProps = { title: string; count: number; children: ReactNode };

function CardList({ title, count, children }: ListProps) {
  return (
    <div className="grid gap-2">
      <h2 className="kv-section-title flex items-center gap-2">
        {title} <span className="badge">{count}</span>
      </h2>
      <div className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,19rem),1fr))] gap-3">
        {children}
      </div>
    </div>
  );
}

/**
 * Partial on purpose: a status without an entry is handled by the fallback in stateText, so a new
 * status needs no line here to be shown.
 */
const STATES: Partial<Record<Row<"orders">["status"], string>> = {
  ready: "✅ Food Ready",
  preparing: "🍳 Preparing in Kitchen",
  placed: "🍳 Sent to Kitchen",
};

/**
 * The first match wins, so the order of the checks matters. An order that still needs a person's
 * answer says so before its kitchen status is looked at; otherwise a placed one would read as
 * "Sent to Kitchen". A status that STATES lacks is shown as plain words: "bill_requested" becomes
 * "bill requested".
 */
function stateText(order: OpenOrder): string {
  if (isAwaitingStaffConfirmation(order)) return "🛎️ Needs Waiter Confirmation";
  if (isAwaitingAcceptance(order)) return "🛎️ Waits for acceptance";
  if (isForLater(order)) return "⏰ For later";
  return STATES[order.status] ?? order.status.replace("_", " ");
}

/**
 * The age arrives as finished text, not as the clock time. While the text stays the same from one
 * tick to the next, the memoised card has no changed prop and is not drawn again. This also needs
 * onOpen and the order object to keep their identity.
 */
type CardProps = {
  order: OpenOrder;
  age: string;
  currency: string;
  locale: string;
  onOpen?: (orderId: string) => void;
};

/** Each piece of news reads all orders anew, and most are as they were. */
const LooseOrderCard = memo(function LooseOrderCard({ order, age, onOpen, ...look }: CardProps) {
  const money = (amount: number) => formatMoney(amount, look.currency, look.locale);
  const isOnline = isOnlineOrder(order);
  const badge = channelBadge(order.channel);
  const isWaiting = isAwaitingStaffConfirmation(order);
  const refunded = refundedAmount(order);
  // At most one payment chip is shown: paid in full comes first, then an amount still due, and
  // cash on delivery only when nothing is due. The refund chip is independent and can stand beside
  // any of them.
  const due = dueBeyondPrepayment(order);
  // The channel's coloured edge gives way to the warning tone while staff must confirm, so a card
  // never carries both.
  const border = isOnline && !isWaiting ? `border-l-4 ${badge.border}` : "";
  return (
    <button
      type="button"
      className={`card grid gap-1.5 text-start ${isWaiting ? "tone-warning" : border}`}
      disabled={!onOpen}
      onClick={() => onOpen?.(order.id)}
    >
      <span className="flex flex-wrap items-center gap-2 font-bold">
        {isOnline ? (
          <span className={`chip ${badge.solid}`}>
            {badge.icon} {orderDisplayLabel(order)}
          </span>
        ) : order.channel === "delivery" ? (
          `🛵 Delivery #${order.order_no}`
        ) : (
          `🥡 Takeaway #${order.order_no}`
        )}
        <span className="ms-auto flex gap-1">
          {refunded > 0 && <span className="chip tone-loyalty">💸 Refunded {money(refunded)}</span>}
          {isPaidInFull(order) ? (
            <span className="chip tone-success">✓ Paid Online</span>
          ) : due > 0 ? (
            <span className="chip tone-danger">💵 {money(due)} to pay</span>
          ) : (
            isCashOnDeliveryOrder(order) && <span className="chip tone-warning">💵 COD</span>
          )}
        </span>
      </span>
      {isDirectOnlineOrder(order) && <Contact order={order} />}
      <span className="flex justify-between gap-2 text-sm">
        <span>{stateText(order)}</span>
        <span className="font-semibold">
          {age} · {money(order.total)}
        </span>
      </span>
    </button>
  );
});

/**
 * A name alone is not enough to draw the line; a phone number or an address must be there. A phone
 * number without an address is taken as a pickup.
 */
function Contact({ order }: { order: OpenOrder }) {
  const name = metaText(order, "customer_name");
  const phone = metaText(order, "customer_phone");
  const address = metaText(order, "delivery_address");
  if (!phone && !address) return null;
  return (
    <span className="truncate text-sm">
      {name && `${name} · `}
      {phone && `📞 ${phone}`}
      {address ? ` · 📍 ${address}` : " · 🛍️ Pickup"}
    </span>
  );
}
