/*
 * Loads the stock area's rows from Supabase into TanStack Query's cache and sends counts and
 * ordered quantities back. The query keys start with "stock" and carry the id of the restaurant or
 * order that the rows are filtered by, so that two restaurants don't share an entry. An order's
 * lines are read by one hook and changed in the cache by another, which works only while both
 * spell the key alike.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { recordsChanged } from "../../core/records/changes";
import { useRestaurant } from "../../core/session/app-context";
import { runWithToast } from "../../core/toast";

/**
 * In milliseconds: 7 × 24 × 60 × 60 × 1000.
 */
const SEVEN_DAYS = 604_800_000;

export function useStockData() {
  const { id } = useRestaurant();
  const items = useQuery({
    queryKey: ["stock", "items", id],
    // Names can repeat, so the id settles the order among equal ones.
    queryFn: () =>
      allRows(
        supabase
          .from("stock_items")
          .select("*")
          .eq("restaurant_id", id)
          .eq("active", true)
          .order("name")
          .order("id"),
      ),
  });
  const suppliers = useQuery({
    queryKey: ["stock", "suppliers", id],
    queryFn: () =>
      allRows(
        supabase
          .from("suppliers")
          .select("*")
          .eq("restaurant_id", id)
          .eq("active", true)
          .order("name")
          .order("id"),
      ),
  });
  return { items, suppliers };
}

/** What was thrown away in the last seven days. */
export const useWaste = (restaurantId: string) =>
  useQuery({
    queryKey: ["stock", "waste", restaurantId],
    // The limit is worked out at each fetch, so a refetch moves the window on although the key
    // stays the same.
    queryFn: () =>
      allRows(
        supabase
          .from("stock_movements")
          .select("stock_item_id, delta")
          .eq("restaurant_id", restaurantId)
          .eq("reason", "waste")
          .gte("created_at", new Date(Date.now() - SEVEN_DAYS).toISOString())
          .order("id"),
      ),
  });

export function useRefreshStock() {
  const cache = useQueryClient();
  // A supplier's invoice is an expense.
  return () => recordsChanged(cache, "stock_items", "expenses");
}

export type CountResult = {
  name: string;
  unit: string;
  expected: number;
  counted: number;
  diff: number;
  value: number;
};

export const saveCounts = (
  restaurantId: string,
  counts: { id: string; qty: number }[],
  success: string,
) =>
  runWithToast(
    () => supabase.rpc("set_stock_counts", { p_restaurant: restaurantId, p_counts: counts }),
    success,
  );

/** The newest orders to suppliers. */
export const usePurchaseOrders = (restaurantId: string) =>
  useQuery({
    queryKey: ["stock", "pos", restaurantId],
    queryFn: async () => {
      // Without throwOnError, a failed request would resolve with null as its data and pass for a
      // loaded result.
      const { data } = await supabase
        .from("purchase_orders")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .order("created_at", { ascending: false })
        .limit(30)
        .throwOnError();
      return data;
    },
  });

/**
 * Follows from the select in readLines, so it changes with the columns that are asked for there.
 */
export type PurchaseOrderLine = Awaited<ReturnType<typeof readLines>>[number];

// The name comes with the line: an item that left the stock list was ordered all the same.
const readLines = (orderId: string) =>
  allRows(
    supabase
      .from("purchase_order_lines")
      .select("*, item:stock_items (name, unit)")
      .eq("po_id", orderId)
      .order("id"),
  );

/** Shows a changed quantity at once: whoever types one and presses "Receive" means the new one. */
export function useChangeOrderedQty(orderId: string) {
  const cache = useQueryClient();
  return (lineId: number, qty_ordered: number) => {
    // While the lines aren't loaded, the updater returns undefined and the cache stays as it is.
    // Otherwise the changed line becomes a new object in a new array, since cached data mustn't be
    // mutated.
    cache.setQueryData<PurchaseOrderLine[]>(["stock", "po", orderId, "lines"], (lines) =>
      lines?.map((line) => (line.id === lineId ? { ...line, qty_ordered } : line)),
    );
    return changeRow("purchase_order_lines", lineId, { qty_ordered });
  };
}

export function usePurchaseOrder(orderId: string) {
  const order = useQuery({
    queryKey: ["stock", "po", orderId],
    queryFn: async () => {
      // An id without a row gives null through maybeSingle, not an error.
      const { data } = await supabase
        .from("purchase_orders")
        .select("*")
        .eq("id", orderId)
        .maybeSingle()
        .throwOnError();
      return data;
    },
  });
  // This key extends the order's own, so invalidating the order by its key reaches the lines, too.
  const lines = useQuery({
    queryKey: ["stock", "po", orderId, "lines"],
    queryFn: () => readLines(orderId),
  });
  return { order, lines };
}
