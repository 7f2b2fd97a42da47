import { type ComponentType, lazy } from "react";

/**
 * A screen that loads with its first visit. `lazyScreen(() => import("../pos/CashDrawerScreen"), "CashDrawerScreen")`
 */
export function lazyScreen<Name extends string, Props>(
  load: () => Promise<Record<Name, ComponentType<Props>>>,
  name: Name,
) {
  return lazy(async () => ({ default: (await load())[name] }));
}
