/*
 * Turns cancelled orders into the stops of a StopAlert, one stop per order, and passes the
 * callback for acknowledged ids straight through. It keeps no record of what was acknowledged, so
 * the caller has to drop those orders from the list. ChannelChip is shared with the list of
 * cancelled orders.
 */
import { channelBadge, isOnlineOrder } from "../core/orders/order-channels";
import { cancelReasonText } from "../core/orders/order-payments";
import { StopAlert } from "./StopAlert";
import { type CancelledOrder, cancelledHeading, linesSummary } from "./tickets";

type Props = { orders: CancelledOrder[]; onAcknowledge: (orderIds: string[]) => void };

export function CancelledAlert({ orders, onAcknowledge }: Props) {
  return (
    <StopAlert
      label="Cancelled orders"
      chip={`✕ Cancelled (${orders.length})`}
      title="Stop preparation on cancelled orders"
      stops={orders.map((order) => ({
        ids: [order.id],
        heading: (
          <>
            <ChannelChip order={order} />
            <strong className="text-lg">{cancelledHeading(order)}</strong>
            <span className="chip tone-danger @max-7xl:hidden">✕ Order Cancelled</span>
            <span>· {cancelReasonText(order)}</span>
          </>
        ),
        dishes: linesSummary(order.order_items),
      }))}
      onAcknowledge={onAcknowledge}
    />
  );
}

/**
 * Renders nothing for an order that isOnlineOrder rejects, so callers can place it without a
 * check.
 */
export function ChannelChip({ order }: { order: CancelledOrder }) {
  if (!isOnlineOrder(order)) return null;
  const badge = channelBadge(order.channel);
  return (
    <span className={`chip ${badge.solid}`}>
      {badge.icon} {badge.name}
    </span>
  );
}
