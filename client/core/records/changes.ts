import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";

/**
 * What screens keep of the back end, by kind of record: the first words of its cache keys. Whoever changed
 * something names its kind, and everything on screen that shows it is read again.
 */
const CACHE_KEYS = {
  orders: ["orders", "order", "kds", "kds_completed", "kds_cancelled", "aggregator_orders"],
  tables: ["tables", "setup_health"],
  // Recipes and the dishes of each station are read apart from the menu, and change with it.
  menu: ["menu", "menu_items_stations", "recipes", "setup_health"],
  stations: ["kitchen_stations", "menu_items_stations"],
  printers: ["printers", "kitchen_stations", "setup_health"],
  stock: ["stock"],
  expenses: ["expenses"],
  calls: ["calls", "today"],
  cash: ["cash", "incoming_money"],
  guests: ["customers", "customer", "global_customers", "table_guests"],
  offers: ["happy_hours", "active_happy_hour"],
  coupons: ["coupons", "available_coupons"],
  loyalty: ["loyalty_programs", "platform_reward_programs", "active_restaurant_loyalty"],
  reviews: ["reviews"],
  restaurants: ["restaurants", "settings_history", "workflow_versions"],
  memberships: ["memberships", "staff", "setup_health"],
} satisfies Record<string, string[]>;

export type RecordKind = keyof typeof CACHE_KEYS;

export async function recordsChanged(cache: QueryClient, ...kinds: RecordKind[]) {
  const keys = new Set(kinds.flatMap((kind) => CACHE_KEYS[kind]));
  await Promise.all([...keys].map((key) => cache.invalidateQueries({ queryKey: [key] })));
}

/** `changed("orders", "tables")` after a write that touched them. */
export function useRecordsChanged() {
  const cache = useQueryClient();
  return useMemo(() => recordsChanged.bind(null, cache), [cache]);
}
