/*
 * Reads the restaurant list and the highest-ranked guests from Supabase through React Query. Each
 * hook has a cache key of its own, so components that use the same hook share one cached result.
 */
import { useQuery } from "@tanstack/react-query";
import { allRows, rowsOrThrow } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import type { ListedRestaurant } from "./reward-program";

/** Every restaurant of the platform. */
export function useAllRestaurants() {
  return useQuery({
    queryKey: ["restaurants", "platform_rewards"],
    queryFn: async () => {
      // Names can repeat, so id as second sort key keeps restaurants of the same name in a fixed
      // order.
      const rows = await allRows(
        supabase
          .from("restaurants")
          .select("id, name, currency, settings")
          .order("name")
          .order("id"),
      );
      // The cast is unchecked: a field added to ListedRestaurant has to be added to the select
      // too.
      return rows as ListedRestaurant[];
    },
  });
}

/** The guests of the network with most points. */
export function useNetworkGuests() {
  return useQuery({
    queryKey: ["global_customers", "platform"],
    // Sorting comes before the limit, so the guest in place 51 is the first one left out.
    queryFn: async () =>
      rowsOrThrow(
        await supabase
          .from("global_guest_directory")
          .select("phone_key, display_phone, email, name, global_points, network_tier")
          .order("global_points", { ascending: false })
          .limit(50),
      ),
  });
}
