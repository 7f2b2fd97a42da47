/*
 * Loads the coupons the server offers for one order, given its restaurant and table.
 */
import { useQuery } from "@tanstack/react-query";
import type { Database } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";

export type AvailableCoupon =
  Database["public"]["Functions"]["get_available_coupons"]["Returns"][number];

export function useAvailableCoupons(order: {
  id: string;
  restaurant_id: string;
  table_id: string | null;
}) {
  // Callers get an array even while loading or after a failure.
  const { data = [] } = useQuery({
    queryKey: ["available_coupons", order.restaurant_id, order.id],
    // Limits and amounts change from minute to minute.
    staleTime: 0,
    queryFn: async () => {
      // Without throwOnError a database error would come back as a value, and React Query would
      // count the request as a success.
      const { data } = await supabase
        .rpc("get_available_coupons", {
          p_restaurant_id: order.restaurant_id,
          p_order_id: order.id,
          p_table_id: order.table_id,
        })
        .throwOnError();
      return data;
    },
  });
  return data;
}
