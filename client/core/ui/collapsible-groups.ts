/*
 * Keeps the folding of a list as one default for all groups plus a set of exceptions, so opening
 * or closing everything needs no ids.
 */
import { useState } from "react";
import { flip } from "./flip";

type Groups = { allClosed: boolean; toggled: ReadonlySet<string> };

/** Every group starts open; a group that leaves the list and comes back keeps its state. */
export function useCollapsibleGroups(ids: readonly string[]) {
  const [{ allClosed, toggled }, setGroups] = useState<Groups>({
    allClosed: false,
    toggled: new Set(),
  });
  // Membership in toggled reverses the default: after collapseAll, toggling "a" makes true ===
  // true, so "a" is open and the rest stay closed.
  const isOpen = (id: string) => toggled.has(id) === allClosed;
  const openCount = ids.filter(isOpen).length;

  return {
    isOpen,
    toggle: (id: string) =>
      setGroups((groups) => ({ ...groups, toggled: flip(groups.toggled, id) })),
    expandAll: () => setGroups({ allClosed: false, toggled: new Set() }),
    collapseAll: () => setGroups({ allClosed: true, toggled: new Set() }),
    openCount,
    allExpanded: ids.length > 0 && openCount === ids.length,
    allCollapsed: ids.length > 0 && openCount === 0,
  };
}
