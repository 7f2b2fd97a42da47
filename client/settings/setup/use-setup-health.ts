/*
 * Counts a restaurant's rows in several Supabase tables and hands the counts to
 * `setupHealthItems`, so that a component gets the checklist with its totals. Until the counts
 * arrive the list is built from zeros; `loading` tells that state from a venue that is really
 * empty.
 */
import { useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { supabase } from "../../core/backend/supabase";
import type { Restaurant } from "../../core/session/app-context";
import { EMPTY_SETUP_COUNTS, type SetupCounts, setupHealthItems } from "./setup-health";

type Counted = "menu_items" | "menu_categories" | "dining_tables" | "tax_rates" | "printers";
/**
 * `head` asks for the count without the rows themselves, so a long menu costs no more to transfer
 * than a short one.
 */
const COUNT = { count: "exact", head: true } as const;

async function readSetupCounts(restaurantId: string): Promise<SetupCounts> {
  const rowsOf = (table: Counted) =>
    supabase.from(table).select("*", COUNT).eq("restaurant_id", restaurantId);
  const members = supabase.from("memberships").select("*", COUNT).eq("restaurant_id", restaurantId);
  const devices = supabase
    .from("network_hardware")
    .select("*", COUNT)
    .eq("restaurant_id", restaurantId);
  // The order must match the names taken from the answers below. The two printer counts come last,
  // since the rest element gathers them: 1 printer without a device and 2 printer devices give 3.
  const answers = await Promise.all([
    rowsOf("menu_items"),
    rowsOf("menu_categories"),
    rowsOf("dining_tables"),
    members.eq("active", true),
    rowsOf("tax_rates"),
    // Those that are devices, too, are counted there.
    rowsOf("printers").is("hardware_id", null),
    devices.like("device_type", "%_printer"),
  ]);
  // An answer without a count is taken as 0.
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
    // The cast holds because `enabled` keeps the query from running without an id.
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
