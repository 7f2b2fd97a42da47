/*
 * Maps area ids to screens whose modules load on demand; each string must match the export name in
 * the imported module.
 */
import { lazyScreen } from "../../core/ui/lazy-screen";
import type { AreaScreens } from "../areas/area";

export const areas: AreaScreens = {
  ai: lazyScreen(() => import("./AiArea"), "AiArea"),
  email: lazyScreen(() => import("./EmailArea"), "EmailArea"),
  sms: lazyScreen(() => import("./SmsArea"), "SmsArea"),
  aggregators: lazyScreen(() => import("./AggregatorsArea"), "AggregatorsArea"),
  inventory: lazyScreen(() => import("./InventoryArea"), "InventoryArea"),
};
