import { lazyScreen } from "../../core/ui/lazy-screen";
import type { AreaScreens } from "../areas/area";

export const areas: AreaScreens = {
  qr: lazyScreen(() => import("./QrOrderingArea"), "QrOrderingArea"),
};
