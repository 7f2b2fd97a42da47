/*
 * Gives the menu studio its writes: switching a dish on or off, deleting a category, and storing a
 * new order of categories or dishes. The backend is asked first, and the cached menu changes only
 * once it has agreed, so a refused write leaves the screen as it was. Failures become toasts and
 * are not thrown.
 */
import { useQueryClient } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import { changeRow, deleteRow } from "../../core/backend/write";
import { recordsChanged } from "../../core/records/changes";
import { showToast } from "../../core/toast";
import type { Dish, MenuCategory, MenuData } from "../menu-data";

/** The studio's own writes. Each answers whether it worked, and has said so. */
export function useMenuWrites(restaurantId: string) {
  const cache = useQueryClient();
  const reread = () => recordsChanged(cache, "menu_items");

  /** Shows what is known to be stored, while the whole menu is read again. */
  function patch(change: (menu: MenuData) => Partial<MenuData>) {
    // The updater returns undefined when this menu isn't cached, and React Query then stores
    // nothing, so a patch can't create a menu holding only the changed part.
    cache.setQueryData<MenuData>(
      ["menu", restaurantId],
      (menu) => menu && { ...menu, ...change(menu) },
    );
    // Not awaited: the patched menu is already on show while the reread runs.
    reread();
  }

  function failed(error: { message: string } | null) {
    // No error means no toast and false, so callers can test and report in one step.
    if (error) showToast(error.message, "err");
    return Boolean(error);
  }

  return {
    reread,

    async toggleDishAvailability(dish: Dish) {
      const available = !dish.available;
      const switched = await supabase.rpc("set_menu_item_availability", {
        p_item_id: dish.id,
        p_available: available,
      });
      // When the function call fails, the row is changed directly, with the first error handed on
      // as the refusal. The write ends here only if that fails too.
      if (switched.error) {
        const refusal = switched.error.message;
        if (failed((await changeRow("menu_items", dish.id, { available }, { refusal })).error))
          return;
      }
      showToast(available ? `✓ ${dish.name} is available` : `${dish.name} marked not available`);
      // Uses the value just stored and doesn't flip the cached one, which may have changed
      // meanwhile.
      patch(({ items }) => ({
        items: items.map((item) => (item.id === dish.id ? { ...item, available } : item)),
      }));
    },

    async deleteCategory({ id }: MenuCategory) {
      const { error } = await deleteRow("menu_categories", id, "This category can't be deleted");
      // Nothing is patched here; happy hours are announced as changed along with the menu items.
      if (!failed(error)) await recordsChanged(cache, "menu_items", "happy_hours");
    },

    async arrangeCategories(categories: readonly MenuCategory[], moved: string) {
      // Only ids are sent, so their position in the list is what carries the new order.
      const { error } = await supabase.rpc("arrange_categories", {
        p_categories: categories.map(({ id }) => id),
      });
      if (failed(error)) return false;
      showToast(`✓ Moved “${moved}”`);
      patch((menu) => ({ categories: renumbered(menu.categories, categories) }));
      return true;
    },

    async arrangeDishes(dishes: readonly Dish[], moved: string) {
      const { error } = await supabase.rpc("arrange_dishes", {
        p_dishes: dishes.map(({ id }) => id),
      });
      if (failed(error)) return false;
      showToast(`✓ Moved “${moved}”`);
      patch((menu) => ({ items: renumbered(menu.items, dishes) }));
      return true;
    },
  };
}

function renumbered<R extends { id: string; sort_order: number }>(
  records: readonly R[],
  inOrder: readonly { id: string }[],
): R[] {
  // An id's index becomes its sort_order: for ids d, m they are 0 and 1. Records not in the list
  // keep their number, and the array itself isn't reordered.
  const places = new Map(inOrder.map(({ id }, place) => [id, place]));
  return records.map((record) => ({
    ...record,
    sort_order: places.get(record.id) ?? record.sort_order,
  }));
}
