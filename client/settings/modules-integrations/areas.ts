import { lazyScreen } from "../../core/ui/lazy-screen";
import type { AreaScreens } from "../areas/area";

export const areas: AreaScreens = {
  inventory: lazyScreen(() => import("./InventoryArea"), "InventoryArea"),
};
