/*
 * Lists the setup assistant's steps in order, one list for outlets and a shorter one for a head
 * office. Both draw on the same step ids but word and number them differently. The numbers are
 * typed into the titles, so moving a step means renumbering those after it.
 */
import type { IconName } from "../core/ui/icon-paths";

export type StepId = "style" | "tables" | "kitchen" | "payments" | "menu" | "finish";
type Step = { id: StepId; title: string; short: string; icon: IconName };

/**
 * Positions differ between the lists (`payments` has index 3 here and 1 for a head office), so
 * look a step up by id.
 */
export const OUTLET_SETUP_STEPS: readonly Step[] = [
  { id: "style", title: "1. Venue & Style", short: "1. Style", icon: "home" },
  { id: "tables", title: "2. Tables & Ordering", short: "2. Tables", icon: "tables" },
  { id: "kitchen", title: "3. Kitchen & Bar", short: "3. Kitchen", icon: "kitchen" },
  { id: "payments", title: "4. Tax & Payments", short: "4. Payments", icon: "payments" },
  { id: "menu", title: "5. Menu (Now or Later)", short: "5. Menu", icon: "menu" },
  { id: "finish", title: "6. Ready to Run!", short: "6. Finish", icon: "check-circle" },
];

/** A head office has no dining room. */
export const HQ_SETUP_STEPS: readonly Step[] = [
  { id: "style", title: "1. Brand Identity", short: "1. Brand", icon: "hq" },
  { id: "payments", title: "2. Default Outlet Tax", short: "2. Tax", icon: "receipt" },
  { id: "menu", title: "3. Master Menu (Now or Later)", short: "3. Menu", icon: "menu" },
  { id: "finish", title: "4. Ready to Launch HQ!", short: "4. Finish", icon: "check-circle" },
];
