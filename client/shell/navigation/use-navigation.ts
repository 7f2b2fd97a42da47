/*
 * Builds the shared navigation state from the session, the closed modules and the saved
 * preferences. Entries are filtered, put in the saved order and then narrowed to the workspace; a
 * move or reset writes only the preference, and the list follows once that changes. Rearranging
 * and folded groups live in this hook's state and are not saved. The count of waiting payments is
 * polled only for the console.
 */
import { useQuery } from "@tanstack/react-query";
import { useMemo, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import {
  focusNavForWorkspace,
  isAccountPage,
  NAV_GROUP_LABELS,
  type NavEntry,
} from "../../core/navigation";
import { useApp } from "../../core/session/app-context";
import { useClosedModules } from "../../core/session/platform-status";
import { usePreferences } from "../../core/session/preferences";
import { useShellPlace } from "../shell-place";
import { applySavedNavOrder, moveEntry, readNavOrder, visibleNavEntries } from "./entries";

export type Navigation = ReturnType<typeof useNavigation>;

/** The navigation as this person sees it: what they may open, in their own order. */
export function useNavigation() {
  const { restaurant, can, workspace, isPlatformAdmin, switchedUser } = useApp();
  const closedModules = useClosedModules();
  // For a platform admin no module counts as closed.
  const closed = isPlatformAdmin ? undefined : closedModules;
  const { catalogue } = useShellPlace();
  const { preferences, savePreferences } = usePreferences();
  const [isRearranging, setRearranging] = useState(false);
  const [collapsedGroups, setCollapsedGroups] = useState<readonly string[]>([]);
  const pendingPayments = usePendingPayments(catalogue === "platform");
  const saved = preferences?.nav_order_v2;

  const { entries, hasCustomOrder } = useMemo(() => {
    const order = readNavOrder(saved);
    const visible = visibleNavEntries(catalogue, restaurant, can, closed);
    // While `switchedUser` is set, account pages are left out.
    const own = switchedUser ? visible.filter(({ to }) => !isAccountPage(to)) : visible;
    const ordered = applySavedNavOrder(own, order);
    const focused = catalogue === "restaurant" ? focusNavForWorkspace(ordered, workspace) : ordered;
    return {
      entries: focused,
      hasCustomOrder: order.length > 0,
    };
  }, [catalogue, restaurant, can, closed, saved, workspace, switchedUser]);

  return {
    catalogue,
    navItems: entries,
    hasCustomOrder,
    isRearranging,
    setRearranging,
    collapsedGroups,
    // Builds a new array each time, since React skips an update that returns the same one.
    toggleGroup: (id: string) =>
      setCollapsedGroups((groups) =>
        groups.includes(id) ? groups.filter((group) => group !== id) : [...groups, id],
      ),
    /** How many things wait behind an entry. */
    countFor: ({ to }: NavEntry) =>
      to === "/platform?tab=incoming_payments" ? pendingPayments : 0,
    // Both indices refer to the list as shown, and the paths of that whole list are saved. The
    // first move therefore also turns `hasCustomOrder` on.
    move(from: number, to: number) {
      const moved = moveEntry(entries, from, to);
      if (moved) savePreferences({ nav_order_v2: moved.map(({ to }) => to) });
    },
    resetOrder() {
      setRearranging(false);
      // Null reads back as an empty order, which restores the catalogue's order and its groups.
      savePreferences({ nav_order_v2: null });
    },
  };
}

/**
 * In a custom order the catalogue's groups no longer lie together, so position decides instead: 0
 * to 3 are pinned, 4 and up are the rest.
 */
export function navGroupOf(entry: NavEntry, position: number, hasCustomOrder: boolean) {
  if (!hasCustomOrder) return { id: entry.group, title: NAV_GROUP_LABELS[entry.group] };
  return position < 4
    ? { id: "custom_pinned", title: "Pinned bar (1–4)" }
    : { id: "custom_rest", title: "All modules" };
}

/** How many payments wait for the operator; the payments desk reads the same answer more often. */
export function usePendingPayments(isConsole = true): number {
  const { data } = useQuery({
    queryKey: ["platform_incoming_payments"],
    enabled: isConsole,
    refetchInterval: 10_000,
    retry: false,
    queryFn: async () => {
      // The payments desk shows this answer, too: what went wrong must not take the place of what it has.
      const { data } = await supabase
        .rpc("platform_list_incoming_payments", { p_limit: 250 })
        .throwOnError();
      // With `throwOnError` a failed call rejects, and the query then keeps the data it had.
      return data as { summary?: { pending_count?: number } } | null;
    },
  });
  // No answer yet, or one without a summary, counts as 0.
  return data?.summary?.pending_count ?? 0;
}
