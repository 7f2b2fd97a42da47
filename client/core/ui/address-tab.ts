import { useState } from "react";
import { useSearchParams } from "react-router";

type Options = {
  /** The tab's name in the address. */
  parameter?: string;
  /** An address that names no tab leaves the open one open, instead of showing the first. */
  staysOpen?: boolean;
  /** The address names the first tab too. */
  namesFirst?: boolean;
};

/**
 * The open tab, which the address names, so that a link can ask for it and a reload keeps it. Other parameters stay,
 * and choosing a tab adds no step to the browser's history.
 */
export function useAddressTab<Id extends string>(
  tabs: readonly Id[],
  { parameter = "tab", staysOpen = false, namesFirst = false }: Options = {},
) {
  const [query, setQuery] = useSearchParams();
  const named = tabs.find((id) => id === query.get(parameter));
  const asked = named ?? (staysOpen ? undefined : tabs[0]);
  const [chosen, choose] = useState(asked);
  const [lastAsked, setLastAsked] = useState(asked);
  if (asked !== lastAsked) {
    setLastAsked(asked);
    if (asked) choose(asked);
  }

  function show(next: Id) {
    // At once: the router takes the new address when it has time.
    choose(next);
    setQuery(
      (old) => {
        const changed = new URLSearchParams(old);
        if (next === tabs[0] && !namesFirst) changed.delete(parameter);
        else changed.set(parameter, next);
        return changed;
      },
      { replace: true },
    );
  }
  // Rights can change while the screen is open.
  const isOffered = chosen !== undefined && tabs.includes(chosen);
  return [isOffered ? chosen : (tabs[0] as Id), show] as const;
}
