import { useQuery } from "@tanstack/react-query";
import { rowsOrThrow } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";

/** The newest ones: the month's figures are worked out from them. */
export function useReviews(restaurantId: string) {
  return useQuery({
    queryKey: ["reviews", restaurantId],
    queryFn: async () =>
      rowsOrThrow(
        await supabase
          .from("feedback")
          .select("*")
          .eq("restaurant_id", restaurantId)
          .order("created_at", { ascending: false })
          .limit(300),
      ),
  });
}
