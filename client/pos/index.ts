import { lazyScreen } from "../core/ui/lazy-screen";

export { IncomingMoneyDialog } from "./incoming-money/IncomingMoneyDialog";

/** Loaded when it is first drawn. */
export const AvailabilityManager = lazyScreen(
  () => import("./dishes/AvailabilityManager"),
  "AvailabilityManager",
);
