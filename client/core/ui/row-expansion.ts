/*
 * Keeps the ids of the opened rows in component state; initialIds counts only on the first render.
 */
import { useState } from "react";
import { flip } from "./flip";

export function useRowExpansion(initialIds: readonly string[] = []) {
  const [expanded, setExpanded] = useState<ReadonlySet<string>>(() => new Set(initialIds));
  return {
    expanded,
    isExpanded: (id: string) => expanded.has(id),
    toggleRow: (id: string) => setExpanded((ids) => flip(ids, id)),
    // Replaces the whole set, so a row left out of ids closes.
    expandRows: (ids: readonly string[]) => setExpanded(new Set(ids)),
    collapseRows: () => setExpanded(new Set()),
    expandedCount: expanded.size,
  };
}
