import { useQuery } from "@tanstack/react-query";
import { allRows, rowsOrThrow } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";

export function useAllReviews(restaurantId: string, enabled: boolean) {
  return useQuery({
    queryKey: ["reviews", "all", restaurantId],
    enabled,
    queryFn: () =>
      allRows(
        supabase
          .from("feedback")
          .select("*")
          .eq("restaurant_id", restaurantId)
          .order("created_at", { ascending: false })
          .order("id"),
      ),
  });
}

export function useReviewNotes(reviewId: string) {
  return useQuery({
    queryKey: ["reviews", "notes", reviewId],
    queryFn: async () =>
      rowsOrThrow(
        await supabase
          .from("feedback_notes")
          .select("*")
          .eq("feedback_id", reviewId)
          .order("created_at"),
      ),
  });
}
