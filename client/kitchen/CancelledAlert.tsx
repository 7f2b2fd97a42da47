import { channelBadge, isOnlineOrder } from "../core/orders/order-channels";
import { cancelReasonText } from "../core/orders/order-payments";
import { type CancelledOrder, cancelledHeading, linesSummary } from "./tickets";

type Props = { orders: CancelledOrder[]; onAcknowledge: (orderIds: string[]) => void };

const SHOWN = 4;

export function CancelledAlert({ orders, onAcknowledge }: Props) {
  return (
    <section
      aria-label="Cancelled orders"
      className="tone-danger grid gap-1.5 rounded-2xl border-2 border-danger p-2"
    >
      <header className="flex items-center gap-3">
        <span className="chip tone-danger-solid text-base">✕ Cancelled ({orders.length})</span>
        <strong className="flex-1 leading-tight sm:text-xl">
          Stop preparation on cancelled orders
        </strong>
        <button
          type="button"
          className={`btn min-h-12 ${orders.length === 1 ? "max-sm:hidden" : "max-sm:px-2"}`}
          onClick={() => onAcknowledge(orders.map(({ id }) => id))}
        >
          Dismiss alert
        </button>
      </header>
      {orders.slice(0, SHOWN).map((order) => (
        <article
          key={order.id}
          className="flex items-center gap-3 rounded-xl bg-surface px-3 py-1 text-ink"
        >
          <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-4">
            <p className="flex flex-wrap items-center gap-x-2 text-lg leading-tight">
              <ChannelChip order={order} />
              <strong className="text-xl">{cancelledHeading(order)}</strong>
              <span className="chip tone-danger max-sm:hidden">✕ Order Cancelled</span>
              <span>· {cancelReasonText(order)}</span>
            </p>
            <p className="font-bold text-lg leading-tight line-through sm:text-xl">
              {linesSummary(order.order_items)}
            </p>
          </div>
          <button type="button" className="btn min-h-12" onClick={() => onAcknowledge([order.id])}>
            Acknowledge
          </button>
        </article>
      ))}
    </section>
  );
}

export function ChannelChip({ order }: { order: CancelledOrder }) {
  if (!isOnlineOrder(order)) return null;
  const badge = channelBadge(order.channel);
  return (
    <span className={`chip ${badge.solid}`}>
      {badge.icon} {badge.name}
    </span>
  );
}
