/*
 * Starts an order and reports its id through onStarted, at once if nothing stood in the way. If
 * the table is taken, the user is asked first: "open" reports the colleague's order, "share"
 * starts again, and another answer ends without an order.
 */
import { useRecordsChanged } from "../../core/records/changes";
import { useStableActions } from "../../core/stable-actions";
import { useTakenTable } from "../../floor";
import type { TillOrder } from "../order/queries";
import { type OrderStart, startOrder } from "../order/start-order";

type Props = { onStarted: (orderId: string, order?: TillOrder) => void };

/** Opens an order; at a table where a colleague was faster, theirs or one more beside it. */
export function useOrderStart(restaurantId: string, { onStarted }: Props) {
  const changed = useRecordsChanged();
  const { ask, dialog: takenTableDialog } = useTakenTable();

  async function start(wish: OrderStart) {
    const started = await startOrder(restaurantId, wish);
    if (!started) return;
    changed("orders", "order_items", "dining_tables");
    if (!("taken" in started)) return onStarted(started.id, started.order);
    const choice = await ask(started.taken);
    if (choice === "open") onStarted(started.taken.order_id);
    // The second round repeats the whole wish and keeps its other meta fields, adding just the
    // flag.
    if (choice === "share") await start({ ...wish, meta: { ...wish.meta, is_split_group: true } });
  }
  return { ...useStableActions({ start }), takenTableDialog };
}
