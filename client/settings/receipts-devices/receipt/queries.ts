import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../../core/backend/supabase";

/** What can print for this restaurant. A list that can't be read counts as empty. */
export function useReceiptPrinters(restaurantId: string) {
  const { data: network = [] } = useQuery({
    queryKey: ["network_hardware_printers", restaurantId],
    queryFn: async () => {
      const { data } = await supabase
        .from("network_hardware")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .in("device_type", ["bill_printer", "kitchen_printer"])
        .order("name")
        .throwOnError();
      return data;
    },
  });
  const { data: ofStations = [] } = useQuery({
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
  const featured = network.find(({ status }) => status === "online") ?? network[0];
  return { network, ofStations, featured };
}
