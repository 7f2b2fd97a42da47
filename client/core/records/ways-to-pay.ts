import { useQuery } from "@tanstack/react-query";
import { supabase } from "../backend/supabase";

/** How guests can pay at a place of the restaurant, such as its online 'store'. Undefined while it's read. */
export function useWaysToPay(restaurantId: string, place: "store" | "kiosk") {
  const { data } = useQuery({
    queryKey: ["ways-to-pay", restaurantId, place],
    queryFn: async () => {
      const args = { p_restaurant_id: restaurantId, p_place: place };
      const { data } = await supabase.rpc("get_ways_to_pay", args).throwOnError();
      return data.filter(({ missing }) => missing === null);
    },
  });
  return data;
}
