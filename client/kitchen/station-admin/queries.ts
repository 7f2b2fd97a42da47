import { useQuery, useQueryClient } from "@tanstack/react-query";
import type { Database } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import type { Printer, Station } from "../stations";

type Tables = Database["public"]["Tables"];
export type Device = Tables["devices"]["Row"];
type Failure = string | null;

export { usePrinters, useStations } from "../queries";

export function useDevices(restaurantId: string) {
  const { data = [] } = useQuery({
    queryKey: ["devices", restaurantId],
    queryFn: async () => {
      const { data } = await supabase
        .from("devices")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .order("name")
        .throwOnError();
      return data;
    },
  });
  return data;
}

export function useRoutedDishes(restaurantId: string) {
  const { data = [] } = useQuery({
    queryKey: ["menu_items_stations", restaurantId],
    queryFn: async () => {
      const { data } = await supabase
        .from("menu_items")
        .select("station")
        .eq("restaurant_id", restaurantId)
        .throwOnError();
      return data;
    },
  });
  return data;
}

type Written = { data: unknown[] | null; error: { message: string } | null };

/** Row rules turn a write that is not allowed into one that finds no row. */
const failureOf = ({ data, error }: Written, refusal: string): Failure =>
  error?.message ?? (data?.length ? null : refusal);

export const saveStation = async (
  id: string | undefined,
  row: Tables["kitchen_stations"]["Insert"],
): Promise<Failure> => {
  const stations = supabase.from("kitchen_stations");
  const written = id
    ? await stations.update(row).eq("id", id).select("id")
    : await stations.insert(row).select("id");
  return failureOf(written, "You may not change this station, or it is gone");
};

export const deleteStation = async ({ id }: Station): Promise<Failure> =>
  failureOf(
    await supabase.from("kitchen_stations").delete().eq("id", id).select("id"),
    "you may not remove this station, or it is gone",
  );

export const savePrinter = async (
  id: string | undefined,
  row: Tables["printers"]["Insert"],
): Promise<Failure> => {
  const printers = supabase.from("printers");
  const written = id
    ? await printers.update(row).eq("id", id).select("id")
    : await printers.insert(row).select("id");
  return failureOf(written, "You may not change this printer, or it is gone");
};

export const deletePrinter = async ({ id }: Printer): Promise<Failure> =>
  failureOf(
    await supabase.from("printers").delete().eq("id", id).select("id"),
    "you may not remove this printer, or it is gone",
  );

export function useRereading(restaurantId: string) {
  const cache = useQueryClient();
  const reread = (...queryKey: string[]) => cache.invalidateQueries({ queryKey });
  return {
    stationsChanged: () => {
      reread("kitchen_stations", restaurantId);
      reread("menu_items_stations", restaurantId);
      reread("menu");
    },
    printersChanged: () => {
      reread("printers", restaurantId);
      reread("kitchen_stations", restaurantId);
    },
  };
}
