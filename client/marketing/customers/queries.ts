/*
 * Reads the eight newest ledger rows of a customer, and waits while it is disabled or has no
 * customer id.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";

export function usePointsHistory(customerId: string | undefined, enabled: boolean) {
  return useQuery({
    queryKey: ["customers", "ledger", customerId],
    enabled: enabled && Boolean(customerId),
    queryFn: async () => {
      // The second order, by id, keeps rows with the same created_at in a fixed sequence.
      const { data } = await supabase
        .from("loyalty_ledger")
        .select("id, delta, reason, created_at")
        .eq("customer_id", customerId as string)
        .order("created_at", { ascending: false })
        .order("id", { ascending: false })
        .limit(8)
        .throwOnError();
      return data;
    },
  });
}
