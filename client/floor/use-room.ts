/*
 * Reads the room's records and joins them into one view for each table, next to the orders that
 * have no table. Lists fall back to a shared empty array until their data is there, and isLoaded
 * tells the two cases apart for tables and orders. Lookups by table go through the joined views.
 */
import { useMemo, useState } from "react";
import { useDiningTables, useFloorPlans } from "../core/records/tables";
import {
  useActiveHappyHour,
  useGuestsAtTables,
  useOpenOrders,
  usePaidOrders,
  useServiceCalls,
  useUpcomingBookings,
} from "./queries";
import { type TableView, viewTables } from "./room-view";
import { guestsOf } from "./rows";

/**
 * One array for all renders: a new one each time would count as a change and run the memos again.
 */
const NONE: never[] = [];

/** Everything that happens on the floor, table by table and beside them. */
export function useRoom(restaurantId: string) {
  const plans = useFloorPlans(restaurantId).data ?? NONE;
  const tableList = useDiningTables(restaurantId);
  const tables = tableList.data ?? NONE;
  const orderList = useOpenOrders(restaurantId);
  const orders = orderList.data ?? NONE;
  const guests = useGuestsAtTables(restaurantId).data ?? NONE;
  const bookings = useUpcomingBookings(restaurantId).data ?? NONE;
  const calls = useServiceCalls(restaurantId).data ?? NONE;
  const paid = usePaidOrders(restaurantId).data ?? NONE;
  const happyHour = useActiveHappyHour(restaurantId).data;

  // Hands the last views to the next viewTables call. It is changed in place, so it triggers no
  // render of its own.
  const [memory] = useState<{ views: TableView[] }>({ views: [] });
  const views = useMemo(() => {
    memory.views = viewTables({ tables, orders, guests, bookings, calls, paid }, memory.views);
    return memory.views;
  }, [tables, orders, guests, bookings, calls, paid, memory]);
  const looseOrders = useMemo(() => orders.filter(({ table_id }) => !table_id), [orders]);

  const viewOf = (tableId: string | undefined) => views.find(({ table }) => table.id === tableId);
  return {
    plans,
    tableList,
    /** Before that nobody can say which tables are free. */
    isLoaded: tableList.data !== undefined && orderList.data !== undefined,
    tables,
    orders,
    views,
    bookings,
    calls,
    happyHour,
    looseOrders,
    viewOf,
    guestsAt: (tableId: string | undefined) => guestsOf(viewOf(tableId)?.orders ?? NONE),
  };
}
