import { lazyScreen } from "../../core/ui/lazy-screen";
import type { AreaScreens } from "../areas/area";

export const areas: AreaScreens = {
  tips: lazyScreen(() => import("./TipsArea"), "TipsArea"),
  offers: lazyScreen(() => import("./OffersArea"), "OffersArea"),
};
