import type { Restaurant } from "../core/session/app-context";
import {
  isOutlet,
  outletMay,
  type PolicyRestaurant,
  resolveHqPolicy,
} from "../core/session/hq-policy";

/** What may be changed on this menu here. The database refuses the same. */
export function menuRights(restaurant: Restaurant, restaurants: readonly PolicyRestaurant[]) {
  const isHeadOffice = restaurant.account_type === "franchise_company";
  const may = outletMay.bind(null, restaurant, restaurants);
  const canEditMenu = may("menu.edit_items", "can_modify_menu");
  const { source } = resolveHqPolicy(restaurant, restaurants, "menu.local_specials");
  const isDecided = source === "outlet_override" || source === "hq_policy";
  const canAddSpecials =
    may("menu.local_specials", "allow_local_specials") || (canEditMenu && !isDecided);
  return {
    isHeadOffice,
    isOutlet: !isHeadOffice && isOutlet(restaurant),
    /** What came from the head office's menu. */
    canEditMenu,
    /** Dishes and categories of the restaurant's own. */
    canAddSpecials,
    mayEditDish: (dish: { hq_item_id?: string | null }) =>
      dish.hq_item_id ? canEditMenu : canAddSpecials,
    mayEditCategory: (category: { hq_category_id?: string | null }) =>
      category.hq_category_id ? canEditMenu : canAddSpecials,
    canEditPrices: may("menu.edit_prices", "can_modify_prices"),
  };
}
export type MenuRights = ReturnType<typeof menuRights>;
