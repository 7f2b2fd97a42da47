import { type Restaurant, useApp } from "../core/session/app-context";
import type { NavCatalogue } from "./navigation/entries";

/** Where the person stands: at the platform's console, in a head office or in a restaurant. */
export function useShellPlace() {
  const { isPlatformAdmin, supportModeRestaurantId, restaurant, restaurants } = useApp();
  const isConsole = isPlatformAdmin && !supportModeRestaurantId;
  const isHq = !isConsole && restaurant?.account_type === "franchise_company";
  const catalogue: NavCatalogue = isConsole ? "platform" : isHq ? "hq" : "restaurant";
  return {
    catalogue,
    /** The head office of the outlet on show, when this person may go there. */
    parentHq: isConsole ? undefined : findParentHq(restaurant, restaurants),
    /** Tills and tablets that colleagues share; a console or head office isn't one. */
    isSharedTerminal: catalogue === "restaurant" && Boolean(restaurant),
  };
}

function findParentHq(outlet: Restaurant | null, restaurants: Restaurant[]) {
  if (!outlet?.parent_franchise_id) return undefined;
  const parent = restaurants.find(({ id }) => id === outlet.parent_franchise_id);
  return parent?.account_type === "franchise_company" ? parent : undefined;
}
