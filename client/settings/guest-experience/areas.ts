/*
 * Maps each guest experience area's key to a screen whose module is imported on demand.
 */
import { lazyScreen } from "../../core/ui/lazy-screen";
import type { AreaScreens } from "../areas/area";

/**
 * The string after each import has to match the name the module exports, so renaming a component
 * means changing it here too.
 */
export const areas: AreaScreens = {
  qr: lazyScreen(() => import("./QrOrderingArea"), "QrOrderingArea"),
  "direct-online": lazyScreen(() => import("./DirectOnlineArea"), "DirectOnlineArea"),
  loyalty: lazyScreen(() => import("./LoyaltyArea"), "LoyaltyArea"),
  birthday: lazyScreen(() => import("./BirthdayArea"), "BirthdayArea"),
  valet: lazyScreen(() => import("./ValetArea"), "ValetArea"),
  "order-terminal": lazyScreen(
    () => import("./order-terminal/OrderTerminalArea"),
    "OrderTerminalArea",
  ),
};
