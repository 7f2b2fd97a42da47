import { type ComponentType, lazy } from "react";

/**
 * A screen that loads with its first visit, or ahead of it with `load`. `lazyScreen(() => import("../pos/CashDrawerScreen"), "CashDrawerScreen")`
 */
export function lazyScreen<Name extends string, Props>(
  load: () => Promise<Record<Name, ComponentType<Props>>>,
  name: Name,
) {
  const screen = lazy(async () => ({ default: (await load())[name] }));
  return Object.assign(screen, { load });
}
