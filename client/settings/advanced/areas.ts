/*
 * Ties two area ids to their screens, whose modules load through dynamic imports.
 */
import { lazyScreen } from "../../core/ui/lazy-screen";
import type { AreaScreens } from "../areas/area";

export const areas: AreaScreens = {
  history: lazyScreen(() => import("./HistoryArea"), "HistoryArea"),
  account: lazyScreen(() => import("./AccountArea"), "AccountArea"),
};
