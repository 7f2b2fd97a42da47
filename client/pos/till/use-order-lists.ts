/*
 * Joins the open orders, the cancelled ones, the tables and the waiting QR drafts of one
 * restaurant into what the tabs show. A query without data yet counts as an empty list, so every
 * derived value exists from the first render on.
 */
import { useMemo } from "react";
import { isPartnerOrder } from "../../core/orders/order-channels";
import { isAwaitingStaffConfirmation } from "../../core/orders/order-payments";
import { useDiningTables } from "../../core/records/tables";
import { shortTableName, useOpenOrders, useRecentlyCancelled } from "../../floor";
import { groupCounts } from "../order/channel-groups";
import { useQrDrafts } from "../order/queries";

/** All orders that one can jump to, and what their tabs need to know. */
export function useOrderLists(restaurantId: string) {
  const { data: openOrders = NONE, isPending } = useOpenOrders(restaurantId);
  const { data: cancelled = NONE } = useRecentlyCancelled(restaurantId);
  const { data: tables = NONE } = useDiningTables(restaurantId);
  const { data: qrWaiting = NONE } = useQrDrafts(restaurantId);

  // Several drafts may name the same order, and some an order that is no longer open. Drafts of a,
  // a and b with just a open give [a].
  const qrOrderIds = useMemo(() => {
    const open = new Set(openOrders.map(({ id }) => id));
    return [...new Set(qrWaiting.map(({ order_id }) => order_id))].filter((id) => open.has(id));
  }, [openOrders, qrWaiting]);
  const tableLabels = useMemo(
    () => new Map(tables.map(({ id, label }) => [id, shortTableName(label)])),
    [tables],
  );
  const counts = groupCounts(openOrders, cancelled);
  const partnerCount = openOrders.filter(isPartnerOrder).length;
  /** What the lists tell of an order before it is read itself. */
  function listedOrder(orderId: string | undefined) {
    const order = openOrders.find(({ id }) => id === orderId);
    return (
      order && { ...order, dining_tables: tables.find(({ id }) => id === order.table_id) ?? null }
    );
  }
  return {
    listedOrder,
    openOrders,
    isListing: isPending,
    cancelled,
    counts,
    qrOrderIds,
    ordersToConfirm: openOrders.filter(isAwaitingStaffConfirmation),
    tableLabels,
    parkedCount: openOrders.filter(({ is_held }) => is_held).length,
    partnerCount,
  };
}

/**
 * One shared array keeps its identity between renders; a new [] as default would make both memos
 * compute again each time while data is missing.
 */
const NONE: never[] = [];
