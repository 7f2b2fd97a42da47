/*
 * Draws one complete sample restaurant at fixed coordinates, and fits the tables a floor already
 * has into it. Small factories bind the type, colour and stacking of each kind of element, so the
 * plan itself is mostly ids and numbers; two more build tables whose seat count follows from their
 * seat positions. Elements and tables share one coordinate space, so moving a room means moving
 * its tables too. The matching function stores nothing: it returns the changes for existing tables
 * and the fields of those still to be added.
 */
import type { FloorElement } from "../layout/floor-objects";
import { nextTableLabels } from "../layout/placement";
import { angleSeatLayout, sideSeatLayout } from "../layout/seat-layout";
import type { DiningTable } from "../rows";
import type { TableFields } from "./room-edit";

/**
 * Stacking is left out here, so an element that needs another zIndex is spread into a new object,
 * as the entrance door is to get 16 instead of 15.
 */
type More = Partial<Pick<FloorElement, "variant" | "label" | "fontSize" | "rotation" | "color">>;

/**
 * Works in two steps: the first call fixes the kind, the second places one piece. "wall_north"
 * becomes the id "bp_wall_north"; ids must stay unique, as selection finds things by them. The
 * extras are spread last, so a colour given there wins over the bound one.
 */
const at =
  (type: string, color: string, zIndex: number) =>
  (id: string, x: number, y: number, w: number, h: number, more: More = {}): FloorElement => ({
    id: `bp_${id}`,
    type,
    color,
    x,
    y,
    w,
    h,
    zIndex,
    ...more,
  });

/**
 * Wall pieces end exactly where the next opening begins: along the south side 52 + 44 = 96 starts
 * the window, and 96 + 132 = 228 starts the next wall. Resizing one piece means shifting its
 * neighbours.
 */
const outerWall = at("wall", "stone", 14);
const innerWall = at("wall", "stone", 13);
/**
 * Windows stack above the walls and are two units thicker: the southern ones span 711 to 725 where
 * the wall spans 712 to 724.
 */
const window = at("window", "sky", 15);
const door = at("door", "blueprint", 15);
const railing = at("railing", "blueprint", 13);
/**
 * The corner is given, not the centre. The posts sit centred on the railings: 1041 + 8 and 1044 +
 * 5 are both 1049.
 */
const post = (id: string, x: number, y: number) =>
  at("pillar", "blueprint", 15)(id, x, y, 16, 16, { variant: "square" });
const counter = at("kitchen_counter", "blueprint", 10);
/**
 * All stools share one x, 8 units right of the bar front, which ends at 158 + 56 = 214. If the bar
 * moves, this number has to follow.
 */
const stool = (id: string, y: number) => at("bar_stool", "blueprint", 11)(id, 222, y, 28, 28);
const text = (
  id: string,
  label: string,
  fontSize: number,
  [x, y, w, h]: [number, number, number, number],
  more: More = {},
) => at("label", "blueprint", 12)(id, x, y, w, h, { variant: "plain", label, fontSize, ...more });
/**
 * The "zone" variant is what isZone looks for, so a selection rectangle passes over these areas.
 * Their zIndex of 1 or 2 is below everything else in the plan, which starts at 8.
 */
const zone = (
  id: string,
  color: string,
  zIndex: number,
  ...[x, y, w, h]: [number, number, number, number]
) => at("shape_rect", color, zIndex)(id, x, y, w, h, { variant: "zone" });
/**
 * The label is fixed text and isn't measured, so it stays "1.2m" when tables move. The first one
 * is centred between tables 1 and 2: 406 + 33 = 439, midway between 392 and 486.
 */
const gap = (id: string, x: number, y: number) =>
  at("dimension", "blueprint", 9)(id, x, y, 66, 22, { variant: "horizontal", label: "1.2m" });

/** A small restaurant: kitchen, restrooms, bar, host, dining room and patio. */
export const blueprintStarterElements: readonly FloorElement[] = [
  zone("zone_kitchen", "wood", 2, 64, 36, 424, 216),
  zone("zone_restrooms", "sky", 2, 588, 36, 180, 216),
  zone("zone_dining", "slate", 1, 64, 262, 704, 450),
  zone("zone_outdoor", "emerald", 2, 780, 262, 264, 444),

  at("dimension", "blueprint", 8)("dim_8m", 16, 24, 28, 700, { variant: "vertical", label: "8m" }),
  at("dimension", "blueprint", 8)("dim_5m", 52, 736, 728, 26, {
    variant: "horizontal",
    label: "5m",
  }),
  { ...text("lbl_50px", "50px", 11, [6, 734, 44, 22]), zIndex: 8 },

  // The building, clockwise from its north-west corner.
  outerWall("wall_north", 52, 24, 728, 12),
  outerWall("wall_west", 52, 24, 12, 700),
  outerWall("wall_south_1", 52, 712, 44, 12),
  window("window_south_1", 96, 711, 132, 14),
  outerWall("wall_south_2", 228, 712, 58, 12),
  {
    ...door("door_entrance", 286, 638, 136, 86, { variant: "double", label: "ENTRANCE" }),
    zIndex: 16,
  },
  { ...text("lbl_entrance", "ENTRANCE", 14, [286, 612, 136, 24]), zIndex: 16 },
  outerWall("wall_south_3", 422, 712, 56, 12),
  window("window_south_2", 478, 711, 258, 14),
  outerWall("wall_south_4", 736, 712, 44, 12),
  outerWall("wall_east_1", 768, 24, 12, 252),
  { ...door("door_patio", 712, 276, 68, 62, { variant: "swing_sw" }), zIndex: 16 },
  outerWall("wall_east_2", 768, 338, 12, 22),
  window("window_east_1", 767, 360, 14, 160),
  outerWall("wall_east_3", 768, 520, 12, 14),
  window("window_east_2", 767, 534, 14, 154),
  outerWall("wall_east_4", 768, 688, 12, 36),

  // Kitchen
  innerWall("kit_wall_east", 478, 36, 10, 216),
  innerWall("kit_wall_south_1", 64, 242, 66, 10),
  innerWall("kit_wall_south_2", 314, 242, 36, 10),
  innerWall("kit_wall_south_3", 410, 242, 68, 10),
  at("kitchen_pass", "wood", 15)("kit_pass", 130, 236, 184, 22, { label: "PASS" }),
  door("kit_door", 350, 190, 60, 60, { variant: "swing_nw" }),
  counter("kit_west_1", 66, 40, 50, 46),
  counter("kit_west_2", 66, 90, 50, 46, { variant: "prep_x" }),
  counter("kit_west_3", 66, 140, 50, 46),
  counter("kit_west_4", 66, 190, 50, 46, { variant: "prep_x" }),
  at("kitchen_range", "blueprint", 10)("kit_range", 124, 38, 76, 54),
  counter("kit_north_1", 204, 38, 60, 50),
  at("kitchen_sink", "blueprint", 10)("kit_sink", 268, 38, 84, 50),
  counter("kit_north_2", 356, 38, 56, 50, { variant: "prep_x" }),
  at("kitchen_fridge", "blueprint", 10)("kit_fridge", 418, 38, 54, 68),
  counter("kit_pass_1", 132, 178, 88, 40),
  counter("kit_pass_2", 224, 178, 88, 40),
  text("lbl_kitchen", "KITCHEN", 15, [170, 118, 160, 28]),

  // Between kitchen and restrooms
  innerWall("closet_wall", 488, 130, 50, 10),
  door("closet_door", 538, 124, 50, 22, { variant: "bifold" }),
  door("vestibule_door", 508, 192, 60, 60, { variant: "swing_ne" }),

  // Restrooms
  innerWall("wc_wall_west_1", 588, 36, 8, 20),
  door("wc_door_1", 592, 56, 54, 56, { variant: "swing_ne" }),
  innerWall("wc_wall_west_2", 588, 112, 8, 64),
  door("wc_door_2", 592, 176, 54, 56, { variant: "swing_se" }),
  innerWall("wc_wall_west_3", 588, 232, 8, 20),
  innerWall("wc_wall_middle", 596, 140, 172, 8),
  innerWall("wc_wall_south", 596, 242, 172, 10),
  at("sink_basin", "blueprint", 10)("wc_sink_1", 656, 40, 54, 36),
  at("toilet", "blueprint", 10)("wc_toilet_1", 720, 40, 44, 56),
  at("shape_round", "blueprint", 9)("wc_turning", 648, 58, 78, 78, { variant: "dashed" }),
  text("lbl_wc_1", "RESTROOM", 13, [646, 114, 116, 20]),
  at("sink_basin", "blueprint", 10)("wc_sink_2", 650, 152, 54, 36),
  at("toilet", "blueprint", 10)("wc_toilet_2", 716, 148, 44, 56, { rotation: 270 }),
  text("lbl_wc_2", "RESTROOM", 13, [646, 214, 116, 20]),

  // Bar
  at("counter", "blueprint", 10)("bar_back", 68, 320, 34, 236, { variant: "backbar" }),
  at("bar", "wood", 10)("bar_front", 158, 320, 56, 236, { label: "BAR" }),
  text("lbl_bar", "BAR AREA", 14, [70, 426, 120, 24], { rotation: 270 }),
  stool("bar_stool_1", 348),
  stool("bar_stool_2", 402),
  stool("bar_stool_3", 456),
  stool("bar_stool_4", 510),

  at("host_stand", "blueprint", 10)("host_stand", 84, 592, 166, 108, { label: "HOST" }),

  // Dining room
  text("lbl_dining", "DINING AREA", 15, [430, 284, 180, 28]),
  gap("gap_1", 406, 379),
  gap("gap_2", 582, 379),
  gap("gap_3", 406, 531),
  gap("gap_4", 582, 531),

  // Patio
  railing("rail_north", 780, 262, 274, 10),
  railing("rail_east", 1044, 262, 10, 444),
  railing("rail_south", 780, 696, 274, 10),
  post("post_north_east", 1041, 259),
  post("post_south_east", 1041, 693),
  post("post_north", 906, 259),
  post("post_south", 906, 693),
  post("post_east_1", 1041, 400),
  post("post_east_2", 1041, 556),
  text("lbl_outdoor", "OUTDOOR\nSEATING", 14, [788, 396, 104, 44]),
];

type Placed = [label: string, x: number, y: number, w: number, h: number];

/**
 * Each angle is one seat, so the seat count can't disagree with the layout: [-140, -40] makes a
 * table for two.
 */
const round = (
  [label, x, y, w, h]: Placed,
  angles: readonly number[],
  rotation = 0,
): TableFields => ({
  label,
  shape: "round",
  seats: angles.length,
  x,
  y,
  w,
  h,
  rotation,
  seat_layout: angleSeatLayout(w, h, angles),
});
/**
 * Each letter is one seat on that side: "WNE" gives three seats and the sides W, N and E.
 */
const square = ([label, x, y, w, h]: Placed, sides: string): TableFields => ({
  label,
  shape: "square",
  seats: sides.length,
  x,
  y,
  w,
  h,
  rotation: 0,
  seat_layout: sideSeatLayout(w, h, [...sides]),
});
const CORNERS = [-135, -45, 45, 135];

/** The tables that fit into its rooms. */
export const starterTables: readonly TableFields[] = [
  round(["1", 316, 352, 76, 76], CORNERS),
  round(["2", 486, 352, 76, 76], CORNERS),
  square(["3", 656, 354, 68, 72], "NS"),
  round(["4", 316, 504, 76, 76], [-140, -40]),
  round(["5", 486, 504, 76, 76], [-140, -40]),
  square(["6", 488, 624, 72, 68], "WNE"),
  square(["7", 636, 624, 72, 68], "WNE"),
  square(["8", 928, 304, 70, 70], "NESW"),
  square(["9", 928, 458, 70, 70], "NESW"),
  square(["10", 816, 604, 70, 70], "NESW"),
  round(["11", 948, 608, 68, 68], [-90, 90], 25),
];

/**
 * Numeric comparison puts "2" before "10"; plain string order would put "10" first and hand out
 * the wrong places.
 */
const inNaturalOrder = new Intl.Collator(undefined, { numeric: true });

/**
 * The first tables of a floor take the places of the starter's; what it has no table for is missing. Where
 * another floor has one of these numbers, tables keep their own and new ones get free ones: two tables of
 * one number would send dishes to the wrong guests.
 */
export function matchStarterTables(
  tables: readonly DiningTable[],
  allTables: readonly DiningTable[] = tables,
) {
  // Sorts a copy, because sort works in place and the caller's list is read-only. Position then
  // decides the place: tables 3, 7 and 12 take the first, second and third.
  const sorted = [...tables].sort((a, b) => inNaturalOrder.compare(a.label, b.label));
  const here = new Set(tables.map(({ id }) => id));
  // Labels used on other floors only. When allTables is left out this is empty, and the starter's
  // own labels are used.
  const elsewhere = new Set(allTables.filter(({ id }) => !here.has(id)).map(({ label }) => label));
  // All or nothing: a single clash, even with a label whose place is still missing, makes every
  // table here keep its label.
  const isFree = starterTables.every(({ label }) => !elsewhere.has(label));
  // With four tables this leaves places 5 to 11; with eleven or more it is empty.
  const missing = starterTables.slice(sorted.length);
  // Looks at all floors, this one included, because the existing tables keep their labels whenever
  // these are used.
  const free = nextTableLabels(allTables, missing.length);
  // Each change is an id with its full set of fields, so shape, seats and size are replaced as
  // well as the position, and the label too when the starter's are free. Tables beyond the
  // eleventh appear in neither list.
  return {
    changed: starterTables.slice(0, sorted.length).map((fields, index) => {
      const { id, label } = sorted[index] as DiningTable;
      return [id, isFree ? fields : { ...fields, label }] as const;
    }),
    missing: isFree
      ? missing
      : missing.map((fields, index) => ({ ...fields, label: free[index] as string })),
  };
}
