import { useQuery } from "@tanstack/react-query";
import { supabase } from "../backend/supabase";

export function useStations(restaurantId: string) {
  const { data = [] } = useQuery({
    queryKey: ["kitchen_stations", restaurantId],
    queryFn: async () => {
      const { data } = await supabase
        .from("kitchen_stations")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .order("sort_order")
        .throwOnError();
      return data;
    },
  });
  return data;
}

/** The ticket printers of the stations. */
export function usePrinters(restaurantId: string) {
  const { data = [] } = useQuery({
    queryKey: ["printers", restaurantId],
    queryFn: async () => {
      const { data } = await supabase
        .from("printers")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .order("name")
        .throwOnError();
      return data;
    },
  });
  return data;
}
