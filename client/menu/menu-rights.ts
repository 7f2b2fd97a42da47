import type { Restaurant } from "../core/session/app-context";
import { isOutlet, outletMay, type PolicyRestaurant } from "../core/session/hq-policy";

/** What may be changed on this menu here. The database refuses the same. */
export function menuRights(restaurant: Restaurant, restaurants: readonly PolicyRestaurant[]) {
  const isHeadOffice = restaurant.account_type === "franchise_company";
  const may = outletMay.bind(null, restaurant, restaurants);
  return {
    isHeadOffice,
    isOutlet: !isHeadOffice && isOutlet(restaurant),
    canEditMenu: may("menu.edit_items", "can_modify_menu", "allow_local_specials"),
    canEditPrices: may("menu.edit_prices", "can_modify_prices"),
  };
}
export type MenuRights = ReturnType<typeof menuRights>;
