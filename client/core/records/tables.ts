/*
 * Reads a restaurant's floor plans and dining tables, and lets callers alter the cached copies
 * without waiting for a read. The dining tables are polled and pass through keepKnownRows, so
 * unchanged rows keep their identity; the plans aren't polled here. The two functions at the end
 * touch the cache alone and write nothing to the server.
 */
import { type QueryClient, useQuery } from "@tanstack/react-query";
import type { Database } from "../../../backend/schema";
import { allRows } from "../backend/rows";
import { supabase } from "../backend/supabase";
import { keepKnownRows } from "./known-rows";

type Tables = Database["public"]["Tables"];
export type DiningTable = Tables["dining_tables"]["Row"];
export type FloorPlan = Tables["floor_plans"]["Row"];

const POLL_MS = 4000;
/**
 * Both keys start with "tables", so one invalidation of that kind covers them; the second word
 * keeps plans and tables apart.
 */
const plansKey = (restaurantId: string) => ["tables", "plans", restaurantId] as const;
const tablesKey = (restaurantId: string) => ["tables", "list", restaurantId] as const;

export function useFloorPlans(restaurantId: string) {
  return useQuery({
    queryKey: plansKey(restaurantId),
    queryFn: async () => {
      const { data } = await supabase
        .from("floor_plans")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .order("sort_order")
        .throwOnError();
      return data;
    },
  });
}

export function useDiningTables(restaurantId: string) {
  return useQuery({
    queryKey: tablesKey(restaurantId),
    refetchInterval: POLL_MS,
    structuralSharing: keepKnownRows,
    queryFn: () =>
      allRows(
        supabase
          .from("dining_tables")
          .select("*")
          .eq("restaurant_id", restaurantId)
          .order("label")
          .order("id"),
      ),
  });
}

/** Shows a change that the server has, before the list is read again. */
export function replaceTables(
  cache: QueryClient,
  restaurantId: string,
  change: (tables: readonly DiningTable[]) => readonly DiningTable[],
) {
  // Before the first read there is nothing to change: the updater returns undefined, and the cache
  // stays as it was.
  cache.setQueryData<readonly DiningTable[]>(
    tablesKey(restaurantId),
    (known) => known && change(known),
  );
}

export function patchFloorPlans(
  cache: QueryClient,
  restaurantId: string,
  change: (plan: FloorPlan) => FloorPlan,
) {
  cache.setQueryData<FloorPlan[]>(plansKey(restaurantId), (known) => known?.map(change));
}
