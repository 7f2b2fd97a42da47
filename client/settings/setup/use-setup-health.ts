import { useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { supabase } from "../../core/backend/supabase";
import type { Restaurant } from "../../core/session/app-context";
import { EMPTY_SETUP_COUNTS, type SetupCounts, setupHealthItems } from "./setup-health";

type Counted =
  | "menu_items"
  | "menu_categories"
  | "dining_tables"
  | "memberships"
  | "tax_rates"
  | "printers"
  | "network_hardware";

async function readSetupCounts(restaurantId: string): Promise<SetupCounts> {
  const rowsOf = (table: Counted) =>
    supabase
      .from(table)
      .select("*", { count: "exact", head: true })
      .eq("restaurant_id", restaurantId);
  const answers = await Promise.all([
    rowsOf("menu_items"),
    rowsOf("menu_categories"),
    rowsOf("dining_tables"),
    rowsOf("memberships").eq("active", true),
    rowsOf("tax_rates"),
    rowsOf("printers"),
    rowsOf("network_hardware").in("device_type", ["bill_printer", "kitchen_printer"]),
  ]);
  const [menuItems = 0, categories = 0, tables = 0, staff = 0, taxRates = 0, ...printers] =
    answers.map(({ count }) => count ?? 0);
  return {
    menuItems,
    categories,
    tables,
    staff,
    taxRates,
    printers: printers.reduce((sum, count) => sum + count, 0),
  };
}

/** What is still missing before the first guest, and where it is set up. */
export function useSetupHealth(restaurant: Restaurant | null | undefined) {
  const restaurantId = restaurant?.id;
  const {
    data: counts = EMPTY_SETUP_COUNTS,
    isLoading,
    refetch,
  } = useQuery({
    queryKey: ["setup_health", restaurantId],
    enabled: Boolean(restaurantId),
    queryFn: () => readSetupCounts(restaurantId as string),
  });
  const items = useMemo(
    () => (restaurant ? setupHealthItems(restaurant, counts) : []),
    [restaurant, counts],
  );
  return {
    items,
    counts,
    readyCount: items.filter(({ ready }) => ready).length,
    totalCount: items.length,
    loading: isLoading,
    refetch,
  };
}
