/*
 * Reads a restaurant's coupons and how often each was used, as two separate cached queries. Both
 * keys start with "coupons", so invalidating that prefix refreshes the two together.
 */
import { useQuery } from "@tanstack/react-query";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import type { Coupon } from "./coupon";

export function useCoupons(restaurantId: string) {
  return useQuery({
    queryKey: ["coupons", restaurantId],
    // Newest first; the id settles equal creation times, so the order stays the same from one read
    // to the next.
    queryFn: () =>
      allRows<Coupon>(
        supabase
          .from("coupons")
          .select("*")
          .eq("restaurant_id", restaurantId)
          .order("created_at", { ascending: false })
          .order("id"),
      ),
  });
}

export type CouponUsage = { uses: number; given: number };

/** By coupon; one that was never used isn't there. */
export function useCouponUsage(restaurantId: string) {
  return useQuery({
    queryKey: ["coupons", "used", restaurantId],
    queryFn: async () => {
      const rows = await allRows(
        supabase.rpc("coupon_usage", { p_restaurant: restaurantId }).order("coupon_id"),
      );
      // Keyed by coupon id for direct lookup. Callers must treat a missing entry as zero uses.
      return new Map<string, CouponUsage>(rows.map((row) => [row.coupon_id, row]));
    },
  });
}
