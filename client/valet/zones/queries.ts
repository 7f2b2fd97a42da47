/*
 * Reads the parking zones and bays of a restaurant and holds the writes that change them. The
 * write functions are passed unstarted to the `save` of `useLayoutChange`, which runs them,
 * reports the outcome and has both lists read again. That works because the query keys are built
 * alike in the reads and in `save`: the table's name, then the restaurant's id.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { addRow, changeRow } from "../../core/backend/write";
import { runWithToast } from "../../core/toast";
import type { ValetBay, ValetZone } from "./zones";

export function useValetZones(restaurantId: string) {
  return useQuery({
    queryKey: ["valet_zones", restaurantId],
    queryFn: async () => {
      const { data } = await supabase
        .from("valet_zones")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .order("sort_order")
        .throwOnError();
      return data;
    },
  });
}

export function useValetBays(restaurantId: string) {
  return useQuery({
    queryKey: ["valet_bays", restaurantId],
    // The id settles ties between bays with the same `sort_order`, so their order is the same at
    // each read.
    queryFn: () =>
      allRows<ValetBay>(
        supabase
          .from("valet_bays")
          .select("*")
          .eq("restaurant_id", restaurantId)
          .order("sort_order")
          .order("id"),
      ),
  });
}

/**
 * A function and not a running request, so `save` can set `isSaving` before anything is sent.
 */
type Write = () => PromiseLike<{ data: unknown; error: { message: string } | null }>;

/** Saves a change of the parking layout, says how it went and reads the layout again. */
export function useLayoutChange(restaurantId: string, onChanged?: () => void) {
  const cache = useQueryClient();
  const [isSaving, setIsSaving] = useState(false);

  async function save(write: Write, success?: string): Promise<boolean> {
    setIsSaving(true);
    const { ok } = await runWithToast(write, success);
    if (ok) {
      // Both lists are read again, since adding a zone with a prefix can bring bays as well.
      // Waiting for them keeps `isSaving` true until the new layout has arrived, so the next move
      // starts from the new order.
      await Promise.all(
        (["valet_zones", "valet_bays"] as const).map((key) =>
          cache.invalidateQueries({ queryKey: [key, restaurantId] }),
        ),
      );
      // Called only after a successful write, and after the lists were read again.
      onChanged?.();
    }
    setIsSaving(false);
    return ok;
  }
  return { isSaving, save };
}
export type SaveLayout = ReturnType<typeof useLayoutChange>["save"];

export type NewZone = { name: string; capacity: number; tone: string; bayPrefix: string };

export const addZone = (restaurantId: string, { name, capacity, tone, bayPrefix }: NewZone) =>
  supabase.rpc("add_valet_zone", {
    p_restaurant_id: restaurantId,
    p_name: name,
    p_capacity: capacity,
    p_tone: tone,
    p_bay_prefix: bayPrefix,
  });

export const switchZone = ({ id }: ValetZone, active: boolean) =>
  changeRow("valet_zones", id, { active });

/**
 * `zones` holds the ids of all zones in their new order, hidden ones included, as `moveZone`
 * returns them.
 */
export const sortZones = (restaurantId: string, zones: string[]) =>
  supabase.rpc("sort_valet_zones", { p_restaurant_id: restaurantId, p_zones: zones });

/**
 * The restaurant is taken from the zone, so the bay and its zone name the same one.
 */
export const addBay = ({ id, restaurant_id }: ValetZone, label: string) =>
  addRow("valet_bays", { restaurant_id, zone_id: id, label });

export const renameBay = ({ id }: ValetBay, label: string) =>
  changeRow("valet_bays", id, { label });

/**
 * Turns round the state in the row it is given, whereas `switchZone` is told the state it should
 * set.
 */
export const switchBay = ({ id, active }: ValetBay) =>
  changeRow("valet_bays", id, { active: !active });
