import { useLayoutEffect, useRef, useState } from "react";

// biome-ignore lint/suspicious/noExplicitAny: any function may stand here, and keeps its own type.
type Actions = Record<string, (...args: any[]) => unknown>;

/** Functions that always do the newest thing and never change identity, so that effects may depend on them. */
export function useStableActions<T extends Actions>(actions: T): T {
  const latest = useRef(actions);
  useLayoutEffect(() => {
    latest.current = actions;
  });
  const [stable] = useState(() => {
    const call =
      (name: string) =>
      (...args: unknown[]) =>
        latest.current[name]?.(...args);
    return Object.fromEntries(Object.keys(actions).map((name) => [name, call(name)])) as T;
  });
  return stable;
}
