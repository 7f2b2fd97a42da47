/*
 * Reads the 15 newest aggregator webhook log rows of one restaurant from Supabase and hands them
 * to components through a React Query hook, which caches them per restaurant.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../../core/backend/supabase";

/**
 * Derived from the hook, so a component that takes the log as a prop follows any change to the
 * query's row shape without a second declaration.
 */
export type PartnerLog = ReturnType<typeof usePartnerLog>;

/**
 * The query has no enabled condition, so it runs with whatever id it is given; callers need the
 * restaurant's id before they mount a component that uses this.
 */
export function usePartnerLog(restaurantId: string) {
  // The id is part of the key, so switching restaurants reads a separate cache entry instead of
  // showing the previous restaurant's rows. Code that invalidates or refetches the log by key has
  // to use these same two parts in this order.
  return useQuery({
    queryKey: ["aggregator_webhook_logs", restaurantId],
    queryFn: async () => {
      // The descending order is what makes the limit keep the newest rows: with 40 rows stored,
      // the latest 15 come back and the older 25 are left out. Supabase normally reports a failure
      // inside the result; throwOnError turns it into a rejection, so React Query sees an error
      // rather than a successful load without data.
      const { data } = await supabase
        .from("aggregator_webhook_logs")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .order("created_at", { ascending: false })
        .limit(15)
        .throwOnError();
      // A restaurant with no deliveries yet gives an empty array, which is a successful result and
      // not an error.
      return data;
    },
  });
}
