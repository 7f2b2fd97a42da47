/*
 * Fetches the data behind the reports through React Query. `useSalesFigures` runs one query for
 * each figure, so each is cached and can fail by itself, while `useCostAndStock` loads dishes,
 * recipes, stock and head office costs as one answer. `loadHqCosts` decides for the latter whose
 * costs apply, if any. Until data arrives, both hooks hand out shared empty values, so callers can
 * calculate without null checks but must read `error` to tell a failure from an empty range.
 */
import { useQuery } from "@tanstack/react-query";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import type { Restaurant } from "../../core/session/app-context";
import type { ReportChannel } from "./channels";

export type ReportRange = { from: string; to: string };

/** Every figure is added up by the server, over all orders of the range. */
export function useSalesFigures(restaurantId: string, range: ReportRange, channel: ReportChannel) {
  const { from: p_from, to: p_to } = range;
  const all = { p_restaurant: restaurantId, p_from, p_to };
  const some = { ...all, p_channel: channel };
  // The cache tells answers apart by this key alone, so whatever changes a result has to be in it.
  // Payment methods and `paidBeyond` are asked without the channel; their keys leave it out, and
  // switching channels reuses their answers.
  const key = (name: string) => ["report", name, restaurantId, p_from, p_to, channel] as const;

  const daily = useQuery({
    queryKey: key("daily"),
    queryFn: () => allRows(supabase.rpc("report_sales_daily", some).order("business_date")),
  });
  const hourly = useQuery({
    queryKey: key("hourly"),
    // Supabase otherwise returns an error as part of the result; thrown, it reaches the query's
    // `error`.
    queryFn: async () => (await supabase.rpc("report_sales_hourly", some).throwOnError()).data,
  });
  const methods = useQuery({
    queryKey: ["report", "methods", restaurantId, p_from, p_to],
    queryFn: async () => (await supabase.rpc("report_payments_by_method", all).throwOnError()).data,
  });
  const paidBeyond = useQuery({
    queryKey: ["report", "beyond", restaurantId, p_from, p_to],
    queryFn: async () => (await supabase.rpc("report_paid_beyond", all).throwOnError()).data,
  });
  const taxes = useQuery({
    queryKey: key("taxes"),
    queryFn: async () => (await supabase.rpc("report_taxes", some).throwOnError()).data,
  });
  const refunds = useQuery({
    queryKey: key("refunds"),
    queryFn: async () => (await supabase.rpc("report_refunds", some).throwOnError()).data,
  });
  const top = useQuery({
    queryKey: key("top"),
    queryFn: async () => {
      // The limit is fixed and so not in the key. If it ever varies, it has to be added there.
      const args = { ...some, p_limit: 12 };
      return (await supabase.rpc("report_top_items", args).throwOnError()).data;
    },
  });
  const kitchen = useQuery({
    queryKey: key("kitchen"),
    queryFn: async () => (await supabase.rpc("report_kitchen_hourly", some).throwOnError()).data,
  });
  // The name is the second sort column because rows without a dish id would otherwise have no
  // settled order among themselves.
  const sold = useQuery({
    queryKey: key("sold"),
    queryFn: () =>
      allRows(supabase.rpc("report_sold_dishes", some).order("menu_item_id").order("name")),
  });
  // `isLoading` waits for the daily and hourly rows only, so the other figures can still stand at
  // their fallbacks when it turns false. `error` is the first one found in the order listed.
  return {
    days: daily.data ?? NONE,
    hours: hourly.data ?? NONE,
    methods: methods.data ?? NONE,
    paidBeyond: paidBeyond.data ?? 0,
    taxes: taxes.data ?? NONE,
    refunds: refunds.data ?? 0,
    topItems: top.data ?? NONE,
    kitchenHours: kitchen.data ?? NONE,
    soldDishes: sold.data ?? NONE,
    isLoading: daily.isLoading || hourly.isLoading,
    error: [daily, hourly, methods, paidBeyond, taxes, refunds, top, kitchen, sold].find(
      ({ error }) => error,
    )?.error,
  };
}

/** What a dish is made of, what that costs, and what is left of it. */
export function useCostAndStock(restaurant: Restaurant) {
  const { id: restaurantId, account_type, parent_franchise_id } = restaurant;
  // Account type and parent are in the key because `loadHqCosts` picks the head office by them.
  const { data = NO_COSTS, error } = useQuery({
    queryKey: ["report", "cost_and_stock", restaurantId, account_type, parent_franchise_id],
    queryFn: async () => {
      // The four loads run side by side, and one failure fails them all, so dishes never appear
      // with their recipes or stock silently left out.
      const [menuItems, recipes, stockItems, hqCosts] = await Promise.all([
        allRows(
          supabase
            .from("menu_items")
            .select("id, name, hq_item_id")
            .eq("restaurant_id", restaurantId)
            .order("id"),
        ),
        allRows(
          supabase
            .from("recipes")
            .select("menu_item_id, stock_item_id, qty")
            .eq("restaurant_id", restaurantId)
            .order("menu_item_id")
            .order("stock_item_id"),
        ),
        allRows(
          supabase
            .from("stock_items")
            .select("id, name, unit, qty, cost")
            .eq("restaurant_id", restaurantId)
            .eq("active", true)
            .order("id"),
        ),
        loadHqCosts(restaurant),
      ]);
      return { menuItems, recipes, stockItems, hqCosts };
    },
  });
  return { ...data, error };
}

async function loadHqCosts(restaurant: Restaurant) {
  const { id, account_type, parent_franchise_id, currency } = restaurant;
  // A franchise company is its own head office, and an outlet uses its parent. A restaurant with
  // neither gets no head office costs.
  const hqId = account_type === "franchise_company" ? id : parent_franchise_id;
  if (!hqId) return NONE;
  // Only an outlet needs the currency check. A summary that is missing or has no currency counts
  // as a different one, and the costs are left out.
  if (hqId !== id) {
    const args = { p_outlet_id: id };
    const { data } = await supabase.rpc("get_parent_franchisor_summary", args).throwOnError();
    // An outlet abroad can't set rupees against its dirhams.
    if ((data as { currency?: string } | null)?.currency !== currency) return NONE;
  }
  return allRows(
    supabase
      .from("franchise_bom_recipes")
      .select("menu_item_id, dish_name_match, unit_production_cost")
      .eq("franchisor_id", hqId)
      .eq("bom_type", "outlet_menu_dish")
      .order("name")
      .order("id"),
  );
}

/**
 * Kept outside the hooks so that each render returns the same array, and hooks depending on it
 * don't run again for nothing. As `never[]` it fits any row type. It must not be changed in place,
 * since all fallbacks share it.
 */
const NONE: never[] = [];
const NO_COSTS = { menuItems: NONE, recipes: NONE, stockItems: NONE, hqCosts: NONE };
