/*
 * Reads two figures for the overview: checked, paid invoices summed by currency, and the number of
 * sellers awaiting approval.
 */
import { useQuery } from "@tanstack/react-query";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";

/** For each currency, rupees first. The month begins where the operator is. */
export function useRevenueThisMonth(now = new Date()) {
  // getMonth counts from 0, so March gives 2, then 3, then "03". As part of the query key, a new
  // month starts a new query.
  const month = `${now.getFullYear()}-${String(now.getMonth() + 1).padStart(2, "0")}-01`;
  return useQuery({
    queryKey: ["platform_revenue_this_month", month],
    queryFn: async () => {
      const invoices = await allRows(
        supabase
          .from("platform_invoices")
          .select("amount_cents, currency")
          .eq("status", "recorded_paid")
          .eq("is_payment_checked", true)
          // The buyer has got that money back.
          .neq("kind", "payout_return")
          .gte("created_at", month)
          .order("id"),
      );
      // A Map keeps its order of insertion, so rupees stay first, at 0 if none came.
      const sums = new Map([["INR", 0]]);
      for (const { currency, amount_cents } of invoices) {
        // Adds whole cents and divides only at the end: 12345 and 55 make 12400, thus 124.
        sums.set(currency ?? "INR", (sums.get(currency ?? "INR") ?? 0) + amount_cents);
      }
      return [...sums].map(([currency, cents]) => ({ currency, amount: cents / 100 }));
    },
  });
}

export function usePendingSellerCount() {
  return useQuery({
    queryKey: ["platform_pending_sellers_count"],
    queryFn: async () => {
      // With head set, only the count comes back, no rows.
      const { count } = await supabase
        .from("grocery_sellers")
        .select("id", { count: "exact", head: true })
        .eq("status", "pending_approval")
        .throwOnError();
      return count ?? 0;
    },
  });
}
