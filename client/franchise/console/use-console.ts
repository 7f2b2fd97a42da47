/*
 * Loads the records of a head office or an outlet, and shapes them into the inputs that the
 * console's parts take. One base query carries the bulk, and slower or separate figures come from
 * queries beside it, so the console can open before they arrive. What hasn't arrived is an empty
 * list and is also named in unread, which is how a part tells "none" from "not known".
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { useViewMode } from "../../core/ui/view-mode";
import {
  isHeadOffice,
  loadChainSales,
  loadDishSales,
  loadFranchiseConsoleData,
  loadGuestFigures,
} from "./data";
import type { ConsoleInputs } from "./inputs";

/** The records of a head office or outlet, the same for every screen that shows some of them. */
export function useFranchiseConsole(restaurant: Restaurant) {
  const isHq = isHeadOffice(restaurant);
  const hqId = isHq ? restaurant.id : (restaurant.parent_franchise_id ?? "");
  // The other queries extend this key, so invalidating its first word reaches them as well.
  const key = ["franchise_console_v2", restaurant.id, restaurant.account_type, hqId] as const;
  const base = useQuery({
    queryKey: key,
    queryFn: () => loadFranchiseConsoleData(restaurant, isHq),
  });
  const sales = useQuery({
    queryKey: [...key, "sales"],
    queryFn: () => loadChainSales(restaurant),
    enabled: isHq,
  });
  const dishSales = useQuery({
    queryKey: [...key, "dish-sales"],
    queryFn: () => loadDishSales(restaurant),
  });
  const guests = useQuery({
    queryKey: [...key, "guests"],
    queryFn: () => loadGuestFigures(restaurant),
  });
  // Counts a list as unread both while its query runs and after it failed. An outlet never asks
  // for the chain's sales, so there the empty outletOrders isn't reported.
  const unread = [
    ...(base.data?.unread ?? []),
    ...(isHq && !sales.data ? ["outletOrders"] : []),
    ...(dishSales.data ? [] : ["dishSales"]),
    ...(guests.data ? [] : ["ratings"]),
  ];
  // The order of the spreads matters: the empty guest figures come before guests.data, which
  // replaces them once it is there. While the base query has no data, data stays undefined,
  // whatever the others brought.
  return {
    error: base.error,
    hasFailed:
      Boolean(base.data?.unread.length) ||
      [base, sales, dishSales, guests].some((sum) => sum.isError),
    data: base.data && {
      ...base.data,
      unread,
      outletOrders: sales.data ?? [],
      dishSales: dishSales.data ?? [],
      outletCustomers: [],
      redemptionCount: 0,
      ratings: [],
      ...guests.data,
    },
  };
}

/** The inputs, once they are there; else what went wrong, and the way to try again. */
export function useConsoleInputs(restaurant: Restaurant) {
  const { session, profile, role, refreshRestaurants } = useApp();
  const cache = useQueryClient();
  const [viewMode, onViewModeChange] = useViewMode("franchise-portal");
  const { data, error, hasFailed } = useFranchiseConsole(restaurant);
  async function onRefresh() {
    // Matches by the start of the key, and waits until the queries in use have been fetched again.
    // A write that awaits onRefresh therefore stays busy until the new records are in.
    await cache.invalidateQueries({ queryKey: ["franchise_console_v2"] });
    await cache.invalidateQueries({ queryKey: ["restaurants"] });
    refreshRestaurants();
  }
  // Stays empty until the base records are there, so callers have to check it before they show a
  // part.
  const inputs: ConsoleInputs | null | undefined = data && {
    ...data,
    hasFailed,
    franchisorId:
      data.mode === "hq" ? restaurant.id : restaurant.parent_franchise_id || data.hqInfo?.id || "",
    // What the chain charges its outlets is in its own currency, wherever they sell.
    currency: data.hqInfo?.currency || restaurant.currency || "INR",
    staffName: profile?.full_name || session?.user.email?.split("@")[0] || "Staff Member",
    staffRole: role ?? (data.mode === "hq" ? "franchise_admin" : "staff"),
    userId: session?.user.id,
    viewMode,
    onViewModeChange,
    onRefresh,
  };
  return { inputs, error, onRefresh };
}
