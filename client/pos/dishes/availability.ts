/*
 * Flips a dish's availability: the cached menus are patched first, then the database function is
 * called, and if that fails a plain row write is tried, so a failure is reported only when both
 * went wrong.
 */
import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { recordsChanged } from "../../core/records/changes";
import type { Dish, MenuData } from "../../menu";

function patchMenus(cache: QueryClient, dishId: string, available: boolean) {
  cache.setQueriesData<MenuData>({ queryKey: ["menu"] }, (menu) => {
    // The key ["menu"] matches every query that begins with it, so entries without data or of
    // another shape are handed back as they are.
    if (!Array.isArray(menu?.items)) return menu;
    const items = menu.items.map((dish) => (dish.id === dishId ? { ...dish, available } : dish));
    return { ...menu, items };
  });
}

/** Marks a dish sold out or back, on screen at once. Answers with the reason when that failed. */
export function useAvailabilitySwitch() {
  const cache = useQueryClient();

  return async function switchAvailability({ id, available: was }: Dish) {
    const available = !was;
    patchMenus(cache, id, available);
    let { error } = await supabase.rpc("set_menu_item_availability", {
      p_item_id: id,
      p_available: available,
    });
    if (error) {
      const written = await changeRow("menu_items", id, { available });
      if (!written.error) error = null;
    }
    recordsChanged(cache, "menu_items");
    return { available, failure: error?.message };
  };
}
