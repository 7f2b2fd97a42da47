/*
 * Reads the devices and dish routing of a restaurant, and deletes stations and printers. Both
 * query keys hold the restaurant id, so restaurants don't share cached rows.
 */
import { useQuery } from "@tanstack/react-query";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { deleteRow } from "../../core/backend/write";
import { listDevices } from "../../core/terminal/devices";
import type { Printer, Station } from "../stations";

type Failure = string | null;

export function useDevices(restaurantId: string) {
  const { data = [] } = useQuery({
    queryKey: ["devices", restaurantId],
    queryFn: () => listDevices(restaurantId),
  });
  // toSorted returns a copy, so the array in the query cache keeps its order.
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

/**
 * Turns the result of a write into null for success or the error's message, which callers test as
 * a condition.
 */
const failureOf = async (write: ReturnType<typeof deleteRow>): Promise<Failure> =>
  (await write).error?.message ?? null;

export const deleteStation = ({ id }: Station) =>
  failureOf(deleteRow("kitchen_stations", id, "you may not remove this station, or it is gone"));

export const deletePrinter = ({ id }: Printer) =>
  failureOf(deleteRow("printers", id, "you may not remove this printer, or it is gone"));
