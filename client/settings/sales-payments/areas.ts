/*
 * Maps the sales and payment area keys to screens; their modules load through dynamic imports.
 */
import { lazyScreen } from "../../core/ui/lazy-screen";
import type { AreaScreens } from "../areas/area";

export const areas: AreaScreens = {
  payments: lazyScreen(() => import("./payments/PaymentsArea"), "PaymentsArea"),
  tips: lazyScreen(() => import("./TipsArea"), "TipsArea"),
  offers: lazyScreen(() => import("./OffersArea"), "OffersArea"),
};
