import type { Database } from "../../backend/schema";

export type Station = Database["public"]["Tables"]["kitchen_stations"]["Row"];
export type Printer = Database["public"]["Tables"]["printers"]["Row"];

export const DEFAULT_STATION_ICON = "🍳";
export const DEFAULT_STATION_COLOUR = "#f97316";
export const DEFAULT_STATION_CODE = "kitchen";
export const ALL_STATIONS = "all";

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

const STATION_OF_ROLE: Record<string, string> = { kitchen: "kitchen", bar: "bar" };

export type Opening = {
  role: string | null | undefined;
  stations: readonly Station[];
  /** Codes of the stations whose screen this device is. */
  ownCodes: readonly string[];
  /** What the address names. */
  asked: string | null;
};

/** The station that a display shows, and where it goes back to when the address names none. */
export function openedStation({ role, stations, ownCodes, asked }: Opening) {
  if (ownCodes.length > 0) {
    const own = ownCodes.find((code) => code.toLowerCase() === asked?.toLowerCase());
    return { station: own ?? ownCodes[0] ?? ALL_STATIONS, home: ownCodes[0] ?? ALL_STATIONS };
  }
  const usual = STATION_OF_ROLE[role ?? ""] ?? ALL_STATIONS;
  // A restaurant may name its stations as it likes, and no dish goes to one that doesn't work.
  const home = findStation(stations, usual)?.is_active ? usual : ALL_STATIONS;
  // The menu of a restaurant without stations has codes of its own.
  const isGone = stations !== DEFAULT_KITCHEN_STATIONS && !findStation(stations, asked);
  return { station: asked && (asked === ALL_STATIONS || !isGone) ? asked : home, home };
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
