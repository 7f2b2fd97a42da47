/*
 * Reads all the tables that make up a restaurant's menu and puts them in the order screens show.
 * useMenuData subscribes a component through menuQuery, which can equally be handed to a query
 * client, and both end in readMenu. The row types come from the database schema, so a changed
 * column shows up here as a type error.
 */
import { useQuery } from "@tanstack/react-query";
import type { Database } from "../../backend/schema";
import { allRows } from "../core/backend/rows";
import { supabase } from "../core/backend/supabase";
import { sortByNameOrOrder, sortMenuItems } from "./sorting";

type Tables = Database["public"]["Tables"];
export type Dish = Tables["menu_items"]["Row"];
export type MenuCategory = Tables["menu_categories"]["Row"];
export type ExtrasGroup = Tables["modifier_groups"]["Row"];
export type Extra = Tables["modifiers"]["Row"];
export type MenuData = {
  categories: MenuCategory[];
  items: Dish[];
  groups: ExtrasGroup[];
  modifiers: Extra[];
  /**
   * Joins dishes to groups of extras, many to many; one entry for each pair.
   */
  links: { item_id: string; group_id: string }[];
  taxRates: Tables["tax_rates"]["Row"][];
};

/** A restaurant's whole menu: one cached copy for all screens, which every change of a dish makes stale. */
export const useMenuData = (restaurantId: string) => useQuery(menuQuery(restaurantId));

/**
 * The recall query's key starts with the same two parts, so invalidating this key by prefix
 * refreshes the recalls too.
 */
export const menuQuery = (restaurantId: string) => ({
  queryKey: ["menu", restaurantId] as const,
  queryFn: () => readMenu(restaurantId),
});

export async function readMenu(restaurantId: string): Promise<MenuData> {
  const from = supabase.from;
  // The six reads run side by side, and one failure rejects them all, so no partial menu is
  // cached. An id as the last sort key gives rows with equal names or rates a fixed order.
  const [categories, items, groups, modifiers, links, taxRates] = await Promise.all([
    allRows(
      from("menu_categories")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .order("name")
        .order("id"),
    ),
    allRows(
      from("menu_items").select("*").eq("restaurant_id", restaurantId).order("name").order("id"),
    ),
    allRows(
      from("modifier_groups")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .order("name")
        .order("id"),
    ),
    allRows(
      from("modifiers")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .order("sort_order")
        .order("id"),
    ),
    allRows(
      from("item_modifier_groups")
        .select("item_id, group_id")
        .eq("restaurant_id", restaurantId)
        .order("item_id")
        .order("group_id"),
    ),
    allRows(
      from("tax_rates").select("*").eq("restaurant_id", restaurantId).order("rate").order("id"),
    ),
  ]);
  // Sorted again here because plain text order would put Item 10 before Item 2. Extras alone
  // follow their sort_order.
  return {
    categories: sortByNameOrOrder(categories),
    items: sortMenuItems(items),
    groups: sortByNameOrOrder(groups),
    modifiers: sortByNameOrOrder(modifiers, "custom"),
    links,
    taxRates,
  };
}
