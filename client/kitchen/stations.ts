import type { Database } from "../../backend/schema";

export type Station = Database["public"]["Tables"]["kitchen_stations"]["Row"];
export type Printer = Database["public"]["Tables"]["printers"]["Row"];

export const DEFAULT_STATION_ICON = "🍳";
export const DEFAULT_STATION_COLOUR = "#f97316";
export const DEFAULT_STATION_CODE = "kitchen";

/** What the display shows until a restaurant sets up stations of its own. */
export const DEFAULT_KITCHEN_STATIONS: readonly Station[] = [
  station(1, "kitchen", "Hot Kitchen", "🍳", "#f97316", "Cook line for hot dishes & mains"),
  station(2, "bar", "Bar & Beverages", "🍺", "#06b6d4", "Cocktails, draught beer & drinks"),
  station(3, "dessert", "Desserts & Bakery", "🍰", "#ec4899", "Sweets, breads & desserts"),
];

function station(
  place: number,
  code: string,
  name: string,
  icon: string,
  color: string,
  description: string,
): Station {
  return {
    id: String(place),
    restaurant_id: "",
    code,
    name,
    icon,
    color,
    description,
    sort_order: place,
    is_active: true,
    assigned_printer_ids: [],
    assigned_device_ids: [],
    created_at: "",
    updated_at: "",
  };
}

export const stationCode = (code: string | null | undefined) =>
  (code || DEFAULT_STATION_CODE).toLowerCase();

export function findStation(stations: readonly Station[], code: string | null | undefined) {
  return stations.find((station) => station.code.toLowerCase() === stationCode(code));
}

/** Ids of printers or screens that are gone stay in a station's list; nobody shows them. */
export function assignedNames(
  records: readonly { id: string; name: string }[],
  assignedIds: readonly string[],
): string {
  return records
    .filter(({ id }) => assignedIds.includes(id))
    .map(({ name }) => name)
    .join(", ");
}
