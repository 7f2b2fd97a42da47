import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";

/** What waits for the next statement because too much was asked: of one outlet, or of all that a head office has. */
export function useWaitingCredits(restaurantId: string) {
  return useQuery({
    // With the console's records, which are read anew after each write.
    queryKey: ["franchise_console_v2", restaurantId, "credits"],
    queryFn: async () => {
      const args = { p_restaurant_id: restaurantId };
      const { data } = await supabase.rpc("franchise_credits", args).throwOnError();
      return data;
    },
  });
}

/** Which days of an outlet are billed, and which the next statement of this kind takes. */
export function useBillingDays(outletId: string | undefined, model: string) {
  return useQuery({
    queryKey: ["franchise", "billing-days", outletId, model],
    enabled: Boolean(outletId),
    // A statement that was written a moment ago has taken some.
    staleTime: 0,
    queryFn: async () => {
      const args = { p_outlet_id: outletId ?? "", p_billing_type: model };
      const { data } = await supabase.rpc("franchise_billing_days", args).throwOnError();
      return data;
    },
  });
}
