/*
 * Reads the held orders of one restaurant that have not reached an ended state.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import { ENDED_STATES } from "../../core/orders/order-statuses";

/** Orders that were set aside, the newest first. */
export function useParkedOrders(restaurantId: string, enabled: boolean) {
  // The restaurant's id is part of the key, so each restaurant has its own cached list.
  // Invalidating the prefix "orders" reaches this query too.
  return useQuery({
    queryKey: ["orders", "parked", restaurantId],
    enabled,
    // throwOnError makes a failed request reject, so React Query records an error instead of
    // caching missing data as a result. Orders opened at the same moment are sorted by order
    // number.
    queryFn: async () => {
      const { data } = await supabase
        .from("orders")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .eq("is_held", true)
        .not("status", "in", ENDED_STATES)
        .order("opened_at", { ascending: false })
        .order("order_no", { ascending: false })
        .throwOnError();
      return data;
    },
  });
}
