/*
 * Reads and writes franchise recipes and the data around them through Supabase, with React Query
 * as the cache. The hooks put the ids they depend on into their query keys, so another franchisor
 * or outlet gets its own entry, and they stay idle while a needed id is missing. `useDishBoms`
 * also joins three requests into one result and offers `reread` for use after a change.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import type { Json } from "../../../backend/schema";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import type { Restaurant } from "../../core/session/app-context";
import { type BomRecipe, isHeadOffice } from "../console/data";

/** A recipe with all its lines, or nothing. `before` tells how its form was opened. */
export const saveBom = (
  franchisorId: string,
  recipe: object,
  lines: object[],
  before?: { shown: object; opened: object | null },
) =>
  supabase.rpc("save_franchise_bom", {
    p_franchisor_id: franchisorId,
    p_recipe: recipe as Json,
    p_lines: lines as Json,
    p_shown: before?.shown as Json,
    p_opened: before?.opened as Json,
  });

/** What outlets pay for the ingredients that they buy themselves; all of them for the head office. */
export const useOutletSources = (franchisorId: string, outletId?: string, bomId?: string) =>
  useQuery({
    queryKey: ["franchise_outlet_bom_sources", franchisorId, outletId, bomId],
    enabled: Boolean(franchisorId && bomId),
    queryFn: async () => {
      let sources = supabase
        .from("franchise_outlet_bom_sources")
        .select("*")
        .eq("franchisor_id", franchisorId);
      // Without an outlet the filter is left off and the rows of all the franchisor's outlets come
      // back. `bomId` is in the key but filters nothing, so callers match rows by component.
      if (outletId) sources = sources.eq("outlet_id", outletId);
      return allRows(sources.order("id"));
    },
  });

/**
 * Idle until there is an outlet, which is what makes the cast of `outletId` in the query hold.
 */
export const useLocalSuppliers = (outletId?: string) =>
  useQuery({
    queryKey: ["outlet_local_suppliers", outletId],
    enabled: Boolean(outletId),
    queryFn: () => {
      const suppliers = supabase.from("suppliers").select("id, name, contact_name, phone, email");
      const own = suppliers.eq("restaurant_id", outletId as string).eq("active", true);
      // The id settles the order of suppliers with equal names.
      return allRows(own.order("name").order("id"));
    },
  });

/** What the head office published about the dishes of a menu; nothing where there is no head office. */
export function useDishBoms(restaurant: Restaurant) {
  const cache = useQueryClient();
  const isHq = isHeadOffice(restaurant);
  // A head office reads under its own id and an outlet under its parent's. A restaurant with
  // neither gets an empty id, which keeps the query from running.
  const franchisorId = isHq ? restaurant.id : (restaurant.parent_franchise_id ?? "");
  const { data } = useQuery({
    queryKey: ["menu_admin_franchise_boms", franchisorId],
    enabled: Boolean(franchisorId),
    queryFn: async () => {
      // The requests don't depend on each other, so they run together. A head office needs no
      // summary, as its own currency is the fallback below.
      const [boms, catalog, summary] = await Promise.all([
        allRows(
          supabase
            .from("franchise_bom_recipes")
            .select("*, components:franchise_bom_components(*)")
            .eq("franchisor_id", franchisorId)
            .order("id"),
        ),
        allRows(
          supabase
            .from("franchise_catalog_items")
            .select("*")
            .eq("franchisor_id", franchisorId)
            .order("id"),
        ),
        isHq ? null : supabase.rpc("get_parent_franchisor_summary", { p_outlet_id: restaurant.id }),
      ]);
      // Null for a head office, and without data when the call returned an error; either way
      // `currency` is undefined and the restaurant's own is used.
      const hq = summary?.data as { currency?: string } | null | undefined;
      return { boms, catalog, currency: hq?.currency };
    },
  });
  // Keys match by their beginning, so the second call reaches every console query whatever follows
  // in its key. Awaiting both lets a caller go on once the queries in use have been fetched again.
  async function reread() {
    await cache.invalidateQueries({ queryKey: ["menu_admin_franchise_boms", franchisorId] });
    await cache.invalidateQueries({ queryKey: ["franchise_console_v2"] });
  }
  return {
    franchisorId,
    isHq,
    boms: data?.boms ?? NONE,
    catalog: data?.catalog ?? [],
    /** What the head office's costs are in. */
    currency: data?.currency ?? restaurant.currency,
    reread,
  };
}
/**
 * One shared array, so `boms` stays the same object from render to render until data arrives and
 * doesn't set off hooks that depend on it.
 */
const NONE: BomRecipe[] = [];
