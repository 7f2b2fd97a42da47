/*
 * Shows the paid orders that belong to no table, each as a card with its age and its dishes. The
 * rows come from usePaidOrders, and the ages are counted from the `now` that the parent passes
 * down. Whether `onOpen` is given decides two things on a card: if it can be opened, and if it has
 * the button that hands the order over. That button calls the database, then reports the changed
 * records.
 */
import { useCallback, useMemo, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { channelIcon } from "../../core/orders/order-channels";
import { metaText } from "../../core/orders/order-meta";
import { useRecordsChanged } from "../../core/records/changes";
import { useStableActions } from "../../core/stable-actions";
import { runWithToast } from "../../core/toast";
import { LongList } from "../../core/ui/LongList";
import { formatMinutesCompact, minutesSince } from "../../core/venue-time";
import { type PaidOrder, usePaidOrders } from "../queries";

type Props = {
  restaurantId: string;
  now: number;
  /** None for who has no till. */
  onOpen?: (orderId: string) => void;
};

/** Bags that are paid, until their guests have them. */
export function OrdersToHandOver({ restaurantId, now, onOpen }: Props) {
  const { data } = usePaidOrders(restaurantId);
  // Paid orders that have a table are left out here. Before the first answer `data` is undefined,
  // which gives an empty list.
  const orders = useMemo(() => data?.filter(({ table_id }) => !table_id) ?? [], [data]);
  const { open } = useStableActions({ open: (orderId: string) => onOpen?.(orderId) });
  // A boolean, so that renderCard depends on whether there is a handler and not on which function
  // it is: a parent that passes a new arrow on each render doesn't change it.
  const isForTill = onOpen !== undefined;
  const renderCard = useCallback(
    (order: PaidOrder) => (
      <Card key={order.id} order={order} now={now} onOpen={isForTill ? open : undefined} />
    ),
    [now, open, isForTill],
  );
  if (orders.length === 0) return null;
  return (
    <section aria-label="Paid, to hand over" className="grid grid-cols-1 gap-2">
      <h2 className="kv-section-title flex items-center gap-2">
        Paid, to hand over <span className="badge">{orders.length}</span>
      </h2>
      <LongList
        items={orders}
        className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,19rem),1fr))] gap-3"
        itemHeight={40}
      >
        {renderCard}
      </LongList>
    </section>
  );
}

type CardProps = { order: PaidOrder; now: number; onOpen?: (orderId: string) => void };

function Card({ order, now, onOpen }: CardProps) {
  const { id, order_no, channel } = order;
  const guest = metaText(order, "customer_name");
  const changed = useRecordsChanged();
  const [isBusy, setIsBusy] = useState(false);

  async function handOver() {
    setIsBusy(true);
    await runWithToast(
      () => supabase.rpc("hand_over_order", { p_order: id }),
      `✓ Order #${order_no} handed over`,
    );
    // Awaited before the button is enabled again, so that a second tap can't send the same order
    // while its card is still being refreshed.
    await changed("orders", "order_items");
    setIsBusy(false);
  }
  return (
    <article className="card flex items-center gap-2 p-3">
      <button
        type="button"
        className="focus-ring grid min-w-0 flex-1 gap-0.5 rounded-lg text-start"
        disabled={!onOpen}
        onClick={() => onOpen?.(id)}
      >
        <span className="flex flex-wrap items-center gap-x-2 font-bold">
          <span>
            {channelIcon(channel)} #{order_no}
          </span>
          {guest && <span translate="no">{guest}</span>}
          {order.is_ready && <span className="chip tone-success">✅ Food Ready</span>}
        </span>
        <span translate="no" className="truncate text-muted text-sm">
          {formatMinutesCompact(minutesSince(order.closed_at, now))} · {order.dishes}
        </span>
      </button>
      {onOpen && (
        <button
          type="button"
          className="btn btn-success btn-sm"
          disabled={isBusy}
          aria-busy={isBusy}
          aria-label={`Handed over: order #${order_no}`}
          onClick={handOver}
        >
          Handed over
        </button>
      )}
    </article>
  );
}
