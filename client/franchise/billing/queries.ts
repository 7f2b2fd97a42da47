import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";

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
