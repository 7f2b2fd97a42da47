import { useQuery } from "@tanstack/react-query";
import { supabase } from "../backend/supabase";

/** How guests can pay in the restaurant's online store, which takes no order without a way. Undefined while it's read. */
export function useStoreWays(restaurantId: string) {
  const { data } = useQuery({
    queryKey: ["ways-to-pay", restaurantId, "store"],
    queryFn: async () => {
      const args = { p_restaurant_id: restaurantId, p_place: "store" };
      const { data } = await supabase.rpc("get_ways_to_pay", args).throwOnError();
      return data.filter(({ missing }) => missing === null);
    },
  });
  return data;
}
