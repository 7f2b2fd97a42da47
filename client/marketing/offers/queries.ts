/*
 * Reads a restaurant's offers in two ways: the stored rows, and those the database says are
 * running. Both cache keys begin with "happy_hours" and hold the restaurant's id, so restaurants
 * don't share results.
 */
import { useQuery } from "@tanstack/react-query";
import { allRows, rowsOrThrow } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import type { Offer } from "./schedule";

export function useOffers(restaurantId: string) {
  return useQuery({
    queryKey: ["happy_hours", restaurantId],
    // The id settles the order of offers with equal start times.
    queryFn: () =>
      allRows<Offer>(
        supabase
          .from("happy_hours")
          .select("*")
          .eq("restaurant_id", restaurantId)
          .order("start_time")
          .order("id"),
      ),
  });
}

/** The offers in force, the leading one first: by them the back end prices the dishes. */
export function useRunningOffers(restaurantId: string) {
  return useQuery({
    queryKey: ["happy_hours", "running", restaurantId],
    refetchInterval: 30_000,
    // Asked again every 30 seconds, since offers start and end without any row changing.
    queryFn: async () =>
      rowsOrThrow(await supabase.rpc("current_offers", { p_restaurant: restaurantId })),
  });
}
