import { useQueryClient } from "@tanstack/react-query";
import { recordsChanged } from "../core/records/changes";

const KEYS = [
  "reservations",
  "floor_waitlist",
  "entry_register",
  "guests",
  "aggregator_orders_live",
] as const;

/** Reads again what the host's desk shows, here and on the floor: its lists are one record. */
export function useRefreshReception() {
  const cache = useQueryClient();
  return () => {
    for (const key of KEYS) cache.invalidateQueries({ queryKey: [key] });
    recordsChanged(cache, "orders", "order_items", "dining_tables");
  };
}
