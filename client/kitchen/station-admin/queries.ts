import { useQuery } from "@tanstack/react-query";
import type { Database } from "../../../backend/schema";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { addRow, changeRow, deleteRow } from "../../core/backend/write";
import { listDevices } from "../../core/terminal/devices";
import type { Printer, Station } from "../stations";

type Tables = Database["public"]["Tables"];
type Failure = string | null;

export function useDevices(restaurantId: string) {
  const { data = [] } = useQuery({
    queryKey: ["devices", restaurantId],
    queryFn: () => listDevices(restaurantId),
  });
  return data.toSorted((a, b) => a.name.localeCompare(b.name));
}

export function useRoutedDishes(restaurantId: string) {
  const { data = [] } = useQuery({
    queryKey: ["menu_items_stations", restaurantId],
    queryFn: () =>
      allRows(
        supabase.from("menu_items").select("station").eq("restaurant_id", restaurantId).order("id"),
      ),
  });
  return data;
}

const STATION_REFUSAL = "You may not change this station, or it is gone";
const PRINTER_REFUSAL = "You may not change this printer, or it is gone";

const failureOf = async (write: ReturnType<typeof deleteRow>): Promise<Failure> =>
  (await write).error?.message ?? null;

export const saveStation = (id: string | undefined, row: Tables["kitchen_stations"]["Insert"]) =>
  failureOf(
    id
      ? changeRow("kitchen_stations", id, row, { refusal: STATION_REFUSAL })
      : addRow("kitchen_stations", row, STATION_REFUSAL),
  );

export const deleteStation = ({ id }: Station) =>
  failureOf(deleteRow("kitchen_stations", id, "you may not remove this station, or it is gone"));

export const savePrinter = (id: string | undefined, row: Tables["printers"]["Insert"]) =>
  failureOf(
    id
      ? changeRow("printers", id, row, { refusal: PRINTER_REFUSAL })
      : addRow("printers", row, PRINTER_REFUSAL),
  );

export const deletePrinter = ({ id }: Printer) =>
  failureOf(deleteRow("printers", id, "you may not remove this printer, or it is gone"));
