/*
 * Loads, registers and removes a restaurant's devices and keeps asking whether those on the
 * network answer. The two hooks read through the query cache. registerHardware and removeHardware
 * write to the database but leave that cache alone, so refreshHardware has to follow them for
 * lists to show the change.
 */
import { type QueryClient, useQuery } from "@tanstack/react-query";
import type { Database } from "../../../../backend/schema";
import { supabase } from "../../../core/backend/supabase";
import { addRow, deleteRow } from "../../../core/backend/write";
import { saveForm } from "../../../core/forms/row-form";
import { DEFAULT_PORTS, pingPrinter, probePrintServices, reachesPrinters } from "../../../printing";
import { isSameDevice } from "./same-device";

type Table = Database["public"]["Tables"]["network_hardware"];
export type Hardware = Table["Row"];
export type NewHardware = Table["Insert"];

/**
 * isDemo is part of the key, so that a list loaded without the demo's filling is not reused for a
 * demo.
 */
export function useHardware(restaurantId: string, isDemo: boolean) {
  return useQuery({
    queryKey: ["network_hardware", restaurantId, isDemo],
    queryFn: async () => {
      const devices = await loadHardware(restaurantId);
      if (devices.length || !isDemo) return devices;
      // A demo has nothing to find, so its list comes filled. Who may not fill it sees an empty one.
      await supabase.rpc("seed_default_network_hardware", { p_restaurant_id: restaurantId });
      return loadHardware(restaurantId);
    },
  });
}

/**
 * throwOnError turns a database error into a rejection, which useQuery needs to see it as a
 * failure.
 */
async function loadHardware(restaurantId: string): Promise<Hardware[]> {
  const { data } = await supabase
    .from("network_hardware")
    .select("*")
    .eq("restaurant_id", restaurantId)
    .order("device_type")
    .order("name")
    .throwOnError();
  return data;
}

const REFUSED = "You may not change this restaurant's devices";

/** Whether each device with a network address answers; those are missing of which nobody can tell. */
export function useReachability(devices: readonly Hardware[], isDemo: boolean) {
  // Only devices whose address starts with digits and a dot are asked; printers on a cable and
  // host names are left out.
  const asked = devices.filter(({ ip_address: ip }) => /^\d+\./.test(ip ?? ""));
  // The addresses and ports are in the key, so correcting one asks again at once instead of at the
  // next 30-second round. Until the first answers arrive the map is empty.
  const { data = {} } = useQuery({
    queryKey: [
      "hardware_reachability",
      asked.map(({ id, ip_address, port }) => [id, ip_address, port]),
    ],
    enabled: !isDemo && asked.length > 0,
    refetchInterval: 30_000,
    queryFn: async () => {
      const answers: Record<string, boolean> = {};
      // Without a print service that reaches printers the map stays empty. A missing id therefore
      // means unknown, and only false means that the device was asked and did not answer.
      if (!reachesPrinters(await probePrintServices())) return answers;
      await Promise.all(
        asked.map(async ({ id, ip_address, port, connection_protocol: protocol }) => {
          const reply = await pingPrinter(
            ip_address?.trim() ?? "",
            port || DEFAULT_PORTS[protocol] || 9100,
          );
          if (reply) answers[id] = reply.open;
        }),
      );
      return answers;
    },
  });
  return data;
}

/** Adds a device, or brings its row up to date when it is on the list already. */
export async function registerHardware(device: NewHardware) {
  // Whole rows are fetched, not just ids, because isSameDevice compares many fields and saveForm
  // gets the found row as the state before the change. Errors from each step are handed back in
  // the error field, so callers have to check it.
  const devices = supabase.from("network_hardware").select("*");
  const { data: known, error } = await devices
    .eq("restaurant_id", device.restaurant_id)
    .eq("device_type", device.device_type);
  if (error) return { data: null, error };
  const before = known.find((one) => isSameDevice(one, device));
  // The wizard has asked for all of it anew.
  const written = before
    ? await saveForm(
        "network_hardware",
        { id: before.id },
        { row: device, shown: {}, opened: before },
      )
    : await addRow("network_hardware", device, REFUSED);
  if (written.error) return { data: null, error: written.error };
  // An update keeps the id of the row that was found; an insert takes it from the first row that
  // addRow returned.
  const [{ id } = { id: "" }] = before ? [before] : (written.data as { id: string }[]);
  // Read back so that the caller gets the row as the database holds it, including columns it
  // filled in itself. single() reports an error unless exactly one row matches.
  const stored = await supabase.from("network_hardware").select("*").eq("id", id).single();
  return stored.error ? { data: null, error: stored.error } : { data: stored.data, error: null };
}

export const removeHardware = (id: string) =>
  deleteRow("network_hardware", id, "You may not remove this device, or it is gone");

/**
 * Keys match by prefix, so the device list is renewed whatever its isDemo part. Reachability is
 * not among them: its key follows from the devices and changes with their addresses.
 */
export const refreshHardware = (cache: QueryClient, restaurantId: string) =>
  Promise.all(
    (
      [
        "network_hardware",
        "network_hardware_printers",
        "printers",
        "kitchen_stations",
        "setup_health",
      ] as const
    ).map((key) => cache.invalidateQueries({ queryKey: [key, restaurantId] })),
  );
