/*
 * Pairs each area key with a dynamic import and the name of the export to render from it.
 */
import { lazyScreen } from "../../core/ui/lazy-screen";
import type { AreaScreens } from "../areas/area";

export const areas: AreaScreens = {
  receipt: lazyScreen(() => import("./receipt/ReceiptArea"), "ReceiptArea"),
  hardware: lazyScreen(() => import("./HardwareArea"), "HardwareArea"),
  terminals: lazyScreen(() => import("./TerminalsArea"), "TerminalsArea"),
};
