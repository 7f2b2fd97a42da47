/*
 * Maps each staff access area to a screen that is imported only on demand.
 */
import { lazyScreen } from "../../core/ui/lazy-screen";
import type { AreaScreens } from "../areas/area";

/**
 * The second argument must match the name the module exports, and the keys match the ids of the
 * cards.
 */
export const areas: AreaScreens = {
  roles: lazyScreen(() => import("./RolesArea"), "RolesArea"),
  "clock-in": lazyScreen(() => import("./ClockInArea"), "ClockInArea"),
  "market-access": lazyScreen(() => import("./MarketAccessArea"), "MarketAccessArea"),
};
