import { useQuery, useQueryClient } from "@tanstack/react-query";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { useViewMode } from "../../core/ui/view-mode";
import { isHeadOffice, loadDishSales, loadFranchiseConsoleData } from "./data";
import type { ConsoleInputs } from "./inputs";

/** The records of a head office or outlet, the same for every screen that shows some of them. */
export function useFranchiseConsole(restaurant: Restaurant) {
  const isHq = isHeadOffice(restaurant);
  const hqId = isHq ? restaurant.id : (restaurant.parent_franchise_id ?? "");
  const key = ["franchise_console_v2", restaurant.id, restaurant.account_type, hqId];
  const base = useQuery({
    queryKey: key,
    queryFn: () => loadFranchiseConsoleData(restaurant, isHq),
  });
  // They take longer in a large chain, and only some sections need them.
  const sales = useQuery({
    queryKey: [...key, "dish-sales"],
    queryFn: () => loadDishSales(restaurant),
  });
  return base.data ? { ...base.data, dishSales: sales.data ?? [] } : null;
}

export function useConsoleInputs(restaurant: Restaurant): ConsoleInputs | null {
  const { session, profile, role, refreshRestaurants } = useApp();
  const cache = useQueryClient();
  const [viewMode, onViewModeChange] = useViewMode("franchise-portal");
  const data = useFranchiseConsole(restaurant);
  if (!data) return null;
  return {
    ...data,
    franchisorId:
      data.mode === "hq" ? restaurant.id : restaurant.parent_franchise_id || data.hqInfo?.id || "",
    // What the chain charges its outlets is in its own currency, wherever they sell.
    currency: data.hqInfo?.currency || restaurant.currency || "INR",
    staffName: profile?.full_name || session?.user.email?.split("@")[0] || "Staff Member",
    staffRole: role ?? (data.mode === "hq" ? "franchise_admin" : "staff"),
    userId: session?.user.id,
    viewMode,
    onViewModeChange,
    async onRefresh() {
      await cache.invalidateQueries({ queryKey: ["franchise_console_v2"] });
      await cache.invalidateQueries({ queryKey: ["restaurants"] });
      refreshRestaurants();
    },
  };
}
