import { useNetworkPrinters, usePrinters } from "../../../core/records/stations";

/** What can print for this restaurant. A list that can't be read counts as empty. */
export function useReceiptPrinters(restaurantId: string) {
  const network = useNetworkPrinters(restaurantId);
  const ofStations = usePrinters(restaurantId);
  const featured = network.find(({ status }) => status === "online") ?? network[0];
  return { network, ofStations, featured };
}
