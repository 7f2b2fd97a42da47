import type { Restaurant } from "../core/session/app-context";
import { isOutlet, type PolicyRestaurant, resolveHqPolicy } from "../core/session/hq-policy";

/** What may be changed on this menu here. The database refuses the same. */
export function menuRights(restaurant: Restaurant, restaurants: readonly PolicyRestaurant[]) {
  const isHeadOffice = restaurant.account_type === "franchise_company";
  const governed = !isHeadOffice && isOutlet(restaurant);

  const may = (action: string, ...flags: string[]) => {
    if (!governed) return true;
    const { source, state } = resolveHqPolicy(restaurant, restaurants, action);
    if (source === "outlet_override" || source === "hq_policy") return state === "editable";
    return flags.some((flag) => restaurant.franchise_policies?.[flag] === true);
  };
  return {
    isHeadOffice,
    isOutlet: governed,
    canEditMenu: may("menu.edit_items", "can_modify_menu", "allow_local_specials"),
    canEditPrices: may("menu.edit_prices", "can_modify_prices"),
  };
}
export type MenuRights = ReturnType<typeof menuRights>;
