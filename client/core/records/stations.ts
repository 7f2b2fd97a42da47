/*
 * Reads a restaurant's kitchen stations and two sorts of printer lists for the screens. Each hook
 * keeps its answer under its own kind and the restaurant's id, so restaurants don't share a list.
 * The first two kinds are read again when their tables are reported as changed, whereas the
 * network printers' kind isn't tied to any table.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../backend/supabase";

export function useStations(restaurantId: string) {
  // Callers get an empty list while the first read runs and also if it fails, so empty doesn't
  // prove that there are no stations.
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

/** The printers that the restaurant has set up in its network. */
export function useNetworkPrinters(restaurantId: string) {
  const { data = [] } = useQuery({
    queryKey: ["network_hardware_printers", restaurantId],
    queryFn: async () => {
      const { data } = await supabase
        .from("network_hardware")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .in("device_type", ["bill_printer", "kitchen_printer"])
        // Those for bills come first.
        .order("device_type")
        .order("name")
        .throwOnError();
      return data;
    },
  });
  return data;
}
