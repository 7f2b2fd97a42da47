/*
 * Feeds the kitchen screens with stations, lines and cancelled orders through React Query hooks,
 * most of which poll the backend every few seconds. Lines reach the screens flat, with the order's
 * columns under orders, whether they come from a table join or from the nested answer of
 * kitchen_orders. Time windows are worked out again at each fetch, so old cancellations and voids
 * drop out as the polling goes on.
 */
import { useQuery } from "@tanstack/react-query";
import { allRows, rowsOrThrow } from "../core/backend/rows";
import { supabase } from "../core/backend/supabase";
import { getDeviceFingerprint } from "../core/device/this-device";
import { isDirectOnlineOrder } from "../core/orders/order-channels";
import { UNPAID_CHECKOUT } from "../core/orders/order-payments";
import { keepKnownRows } from "../core/records/known-rows";
import { useStations } from "../core/records/stations";
import { DEFAULT_KITCHEN_STATIONS } from "./stations";
import type { CancelledOrder, KitchenLine, KitchenOrder } from "./tickets";

/**
 * The inner join gives each line its order's columns and leaves out lines without an order. The
 * literal type kept by "as const" lets supabase-js infer the row type from the text.
 */
const LINE_COLUMNS =
  "id, order_id, name, qty, modifiers, note, course, station, status, sent_at, served_at, line_total, orders!inner(order_no, status, channel, total, still_due, meta, closed_at, dining_tables(label))" as const;
const A_DAY_MS = 86_400_000;
/** For so long a cook hears of what he must not make any more, however much that is: he may have had no network. */
const STOPS_SHOWN_MS = 30 * 60_000;
/**
 * Counts back from the device's clock at the moment of the call, so it has to be called inside the
 * query function: a value kept from outside would freeze the window.
 */
const since = (span: number) => new Date(Date.now() - span).toISOString();

export function useDisplayedStations(restaurantId: string) {
  const stations = useStations(restaurantId);
  return stations.length > 0 ? stations : DEFAULT_KITCHEN_STATIONS;
}

/** The codes of the stations to which this device is assigned. */
export function useOwnStations(restaurantId: string) {
  // The key starts with the restaurant's kitchen_stations key, so invalidating that prefix
  // refreshes this answer too.
  return useQuery({
    queryKey: ["kitchen_stations", restaurantId, "of-this-device"],
    refetchInterval: 60_000,
    queryFn: async () => {
      const device = { p_restaurant: restaurantId, p_fingerprint: getDeviceFingerprint() };
      return (await supabase.rpc("stations_of_device", device, { get: true }).throwOnError()).data;
    },
  });
}

/**
 * The answer of kitchen_orders: lines nested under their order, and the table as a bare label or
 * null.
 */
type HeldOrder = Omit<KitchenOrder, "dining_tables"> & {
  id: string;
  table: string | null;
  lines: Omit<KitchenLine, "order_id" | "orders">[];
};

/** Every line that the kitchen still holds. The restaurant's change feed makes it stale at once. */
export function useActiveLines(restaurantId: string) {
  return useQuery({
    queryKey: ["kds", restaurantId],
    refetchInterval: 4000,
    structuralSharing: keepKnownRows,
    queryFn: async (): Promise<KitchenLine[]> => {
      const { data } = await supabase
        .rpc("kitchen_orders", { p_restaurant: restaurantId }, { get: true })
        .throwOnError();
      // Turns the nesting inside out: an order with three lines becomes three KitchenLines that
      // share one orders object, and an order without lines adds nothing. The table "T4" becomes {
      // label: "T4" }, the shape that a join gives, while no table stays null.
      return (data as HeldOrder[]).flatMap(({ id: order_id, table, lines, ...order }) => {
        const orders = { ...order, dining_tables: table === null ? null : { label: table } };
        return lines.map((line) => ({ ...line, order_id, orders }));
      });
    },
  });
}

export function useCompletedLines(restaurantId: string) {
  return useQuery({
    queryKey: ["kds_completed", restaurantId],
    refetchInterval: 6000,
    queryFn: async () => {
      const { data } = await supabase
        .from("order_items")
        .select(LINE_COLUMNS)
        .eq("restaurant_id", restaurantId)
        .eq("status", "served")
        .order("served_at", { ascending: false })
        .order("created_at")
        .limit(60)
        .throwOnError();
      // Cancelled orders are dropped after the limit has been applied, so the result has at most
      // 60 lines and may have fewer.
      return data.filter(({ orders }) => orders.status !== "cancelled");
    },
  });
}

export function useCancelledOrders(restaurantId: string) {
  return useQuery({
    queryKey: ["kds_cancelled", restaurantId],
    refetchInterval: 4000,
    queryFn: async () => {
      // Builds a new query at each call, so that the short list and the full one below share the
      // same filters. Ordering by id as well settles ties between equal closing times.
      const cancelled = (span: number) =>
        supabase
          .from("orders")
          .select("*, order_items(*), dining_tables(label)")
          .eq("restaurant_id", restaurantId)
          .eq("status", "cancelled")
          .not("meta", "cs", UNPAID_CHECKOUT)
          .gte("closed_at", since(span))
          .order("closed_at", { ascending: false })
          .order("id")
          .order("created_at", { referencedTable: "order_items" });
      const newest = rowsOrThrow(await cancelled(A_DAY_MS).limit(12));
      // There is a twelfth row only if the limit was reached. If that row was closed less than 30
      // minutes ago, the limit may have cut off others just as recent, so the whole half hour is
      // read instead. With the twelfth closed 10 minutes ago the second read runs; with it closed
      // 45 minutes ago the twelve rows stand.
      const last = newest[11]?.closed_at;
      const data =
        last && Date.parse(last) > Date.now() - STOPS_SHOWN_MS
          ? await allRows(cancelled(STOPS_SHOWN_MS))
          : newest;
      return (data satisfies CancelledOrder[]).filter(({ channel, order_items }) =>
        // Online orders are often turned down before the kitchen has heard of them.
        isDirectOnlineOrder({ channel })
          ? order_items.some(({ sent_at }) => sent_at !== null)
          : order_items.length > 0,
      );
    },
  });
}

/** Dishes that the kitchen had and that were taken off the bill a moment ago. Of cancelled orders it hears apart. */
export function useVoidedLines(restaurantId: string) {
  // The key begins with the one of useActiveLines, so invalidating that prefix refreshes both. The
  // filters keep lines that were sent but not served: a line never sent needs no stop, and for a
  // served one it comes too late.
  return useQuery({
    queryKey: ["kds", restaurantId, "voided"],
    refetchInterval: 4000,
    structuralSharing: keepKnownRows,
    queryFn: () =>
      allRows(
        supabase
          .from("order_items")
          .select(
            "id, order_id, name, qty, modifiers, station, void_reason, orders!inner(order_no, status, channel, meta, dining_tables(label))",
          )
          .eq("restaurant_id", restaurantId)
          .gte("voided_at", since(STOPS_SHOWN_MS))
          .not("sent_at", "is", null)
          .is("served_at", null)
          .neq("orders.status", "cancelled")
          .order("voided_at", { ascending: false })
          .order("id"),
      ),
  });
}
/**
 * Derived from the query, so it follows the selected columns; NonNullable takes off the undefined
 * that data has before the first answer.
 */
export type VoidedLine = NonNullable<ReturnType<typeof useVoidedLines>["data"]>[number];
