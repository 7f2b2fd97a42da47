/*
 * Works out which kitchen stations print on which device and puts it into words. A station lists
 * printer ids, each printer row points to a device by hardware_id, and the join of the two is made
 * here in memory. Screens get it through the cached hook, while tellConnected reads it afresh for
 * its toast.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../../core/backend/supabase";
import { showToast } from "../../../core/toast";
import type { Hardware } from "./queries";

/** Where each station's printers are chosen. */
export const STATIONS_SETTINGS = "/settings/kitchen-service/stations";

/** By device the names of the stations whose orders come out of it. */
async function readStationsOfDevices(restaurantId: string) {
  // Neither query needs the other, so they run side by side. throwOnError makes a failure of
  // either reject the whole read instead of yielding half a map.
  const [printers, stations] = await Promise.all([
    supabase
      .from("printers")
      .select("id, hardware_id")
      .eq("restaurant_id", restaurantId)
      .eq("is_active", true)
      .throwOnError(),
    supabase
      .from("kitchen_stations")
      .select("name, assigned_printer_ids")
      .eq("restaurant_id", restaurantId)
      .eq("is_active", true)
      .order("sort_order")
      .throwOnError(),
  ]);
  const served: Record<string, string[]> = {};
  for (const { name, assigned_printer_ids } of stations.data) {
    const chosen = printers.data.filter(({ id }) => assigned_printer_ids.includes(id));
    // The Set keeps a station from being named twice when two of its printer rows belong to one
    // device. Stations are visited by sort_order, so each device's names come in that order. A
    // printer row without a device is skipped.
    for (const device of new Set(chosen.map(({ hardware_id }) => hardware_id))) {
      if (device) served[device] = [...(served[device] ?? []), name];
    }
  }
  return served;
}

/** Undefined until it is known. */
export const useStationsOfDevices = (restaurantId: string) =>
  useQuery({
    queryKey: ["kitchen_stations", restaurantId, "of-devices"],
    // The key starts with the table and the restaurant, so refreshHardware, which invalidates by
    // that prefix, renews this too.
    queryFn: () => readStationsOfDevices(restaurantId),
  }).data;

/**
 * Grill, Bar and Cold give "Prints for Grill, Bar and Cold"; a single name stands without "and".
 */
export function printsFor(stations: readonly string[]): string {
  const last = stations.at(-1);
  if (!last) return "Prints for no station yet";
  const others = stations.slice(0, -1).join(", ");
  return others ? `Prints for ${others} and ${last}` : `Prints for ${last}`;
}

/** Says that a device is connected, and whose orders come out of a kitchen's printer. */
export async function tellConnected(device: Hardware, message: string) {
  if (device.device_type !== "kitchen_printer") return showToast(message);
  // A failed read must not hide the news that the device is connected: the toast then appears
  // without the line about stations. A device missing from the map is different and is said to
  // print for no station yet.
  const served = await readStationsOfDevices(device.restaurant_id).catch(() => undefined);
  const more = served && { text: printsFor(served[device.id] ?? []), to: STATIONS_SETTINGS };
  showToast(message, "ok", more);
}
