import { useState } from "react";
import { useSearchParams } from "react-router";

/** The open tab. The address names it too, except the schedule, so that a link elsewhere can ask for another one. */
export function useTab<Id extends string>(tabs: readonly (Id | "schedule")[]) {
  const [query, setQuery] = useSearchParams();
  const asked = tabs.find((id) => id === query.get("tab"));
  const [tab, setTab] = useState(asked ?? "schedule");
  const [lastAsked, setLastAsked] = useState(asked);
  if (asked !== lastAsked) {
    setLastAsked(asked);
    if (asked) setTab(asked);
  }
  function show(next: Id | "schedule") {
    setTab(next);
    setQuery(
      (old) => {
        const changed = new URLSearchParams(old);
        if (next === "schedule") changed.delete("tab");
        else changed.set("tab", next);
        return changed;
      },
      { replace: true },
    );
  }
  return [tab, show] as const;
}
