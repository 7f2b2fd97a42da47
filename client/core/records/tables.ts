import { type QueryClient, useQuery } from "@tanstack/react-query";
import type { Database } from "../../../backend/schema";
import { supabase } from "../backend/supabase";
import { keepKnownRows } from "./known-rows";

type Tables = Database["public"]["Tables"];
export type DiningTable = Tables["dining_tables"]["Row"];
export type FloorPlan = Tables["floor_plans"]["Row"];

const POLL_MS = 4000;
const plansKey = (restaurantId: string) => ["tables", "plans", restaurantId];
const tablesKey = (restaurantId: string) => ["tables", "list", restaurantId];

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
    queryFn: async () => {
      const { data } = await supabase
        .from("dining_tables")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .order("label")
        .throwOnError();
      return data;
    },
  });
}

/** Shows a change before its write has answered. */
export function patchTables(
  cache: QueryClient,
  restaurantId: string,
  change: (table: DiningTable) => DiningTable,
) {
  cache.setQueryData<DiningTable[]>(tablesKey(restaurantId), (known) => known?.map(change));
}

export function patchFloorPlans(
  cache: QueryClient,
  restaurantId: string,
  change: (plan: FloorPlan) => FloorPlan,
) {
  cache.setQueryData<FloorPlan[]>(plansKey(restaurantId), (known) => known?.map(change));
}
