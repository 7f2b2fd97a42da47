/*
 * Holds the icons and colours offered for a station, and the rules that turn typed text into codes
 * and numbers.
 */
import { isPlainObject } from "../../core/plain-object";
import { stationCode } from "../stations";

/**
 * Spreading splits the text by code point, so each icon must be a single one.
 */
export const STATION_ICONS = [..."🍳🥩🍺🍕🥗🍰🍟🥢🍣☕🥤🥪🌮🍜🥘"];

export const STATION_COLOURS = [
  { name: "Orange", value: "#f97316" },
  { name: "Cyan", value: "#06b6d4" },
  { name: "Pink", value: "#ec4899" },
  { name: "Lime", value: "#84cc16" },
  { name: "Amber", value: "#eab308" },
  { name: "Purple", value: "#8b5cf6" },
  { name: "Red", value: "#ef4444" },
  { name: "Emerald", value: "#10b981" },
  { name: "Blue", value: "#3b82f6" },
] as const;

export function suggestStationCode(name: string): string {
  return name
    .trim()
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, "_")
    .slice(0, 20);
}

export function normaliseStationCode(typed: string): string {
  return typed
    .trim()
    .toLowerCase()
    .replace(/[^a-z0-9_]/g, "");
}

/** A field as a number; what is empty, no number or zero becomes the fallback. */
export const numberOr = (typed: string, fallback: number) => Number(typed) || fallback;

export function countDishesByStation(dishes: readonly unknown[]): ReadonlyMap<string, number> {
  const counts = new Map<string, number>();
  for (const dish of dishes) {
    // Rows are unchecked, so anything without a text station counts for the default one.
    const station = isPlainObject(dish) ? dish.station : undefined;
    const code = stationCode(typeof station === "string" ? station : null);
    counts.set(code, (counts.get(code) ?? 0) + 1);
  }
  return counts;
}
