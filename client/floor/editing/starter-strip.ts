/*
 * Creates a fresh set of common room elements from a fixed list, all still without place or size.
 */
import type { FloorElement } from "../layout/floor-objects";

const STRIP = [
  ["window", "window", "Streetfront Glass Facade 🪟", "🪟", "sky"],
  ["door", "door", "Main Entrance 🚪", "🚪", "emerald"],
  ["host", "counter", "Host & Valet Desk 💁", "💁‍♂️", "indigo"],
  ["cashier", "counter", "Cashier & POS 🧾", "🧾", "purple"],
  ["bar", "bar", "Cocktail & Espresso Bar 🍸", "🍸", "wood"],
  ["gangway", "gangway", "Main Promenade Gangway 🚶", "🚶‍♂️", "slate"],
  ["pass", "kitchen_pass", "Kitchen Pass & Pickup 🍳", "🍳", "wood"],
  ["restroom", "restroom", "Restrooms 🚻", "🚻", "sky"],
] as const;

/** What most rooms have. Arranging the floor gives each its place and size. */
export function starterStrip(now = Date.now()): FloorElement[] {
  // The id uses the role, not the type, since host and cashier are both counters and would
  // collide. Two calls with the same `now` produce the same ids.
  return STRIP.map(([role, type, label, icon, color]) => ({
    id: `elem_${now}_${role}`,
    type,
    label,
    icon,
    color,
    x: 0,
    y: 0,
    w: 0,
    h: 0,
  }));
}
