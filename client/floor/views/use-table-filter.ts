import { useDeferredValue, useMemo, useState } from "react";
import { countTables, filterTables, type StatusFilter, type TableView } from "../room-view";

/** Which tables matter just now, in all rooms. */
export function useTableFilter(views: readonly TableView[]) {
  const [search, setSearch] = useState("");
  const [status, setStatus] = useState<StatusFilter>("all");
  // Typing goes first; a large room follows.
  const [wantedStatus, wantedText] = [useDeferredValue(status), useDeferredValue(search)];
  const found = useMemo(
    () => filterTables(views, wantedStatus, wantedText),
    [views, wantedStatus, wantedText],
  );
  const isFiltering = wantedStatus !== "all" || wantedText.trim() !== "";
  return {
    search,
    setSearch,
    status,
    setStatus,
    found,
    /** Null as long as none is left out. */
    onlyThese: useMemo(() => (isFiltering ? new Set(found) : null), [isFiltering, found]),
    counts: useMemo(() => countTables(views), [views]),
  };
}
export type TableFilter = ReturnType<typeof useTableFilter>;
