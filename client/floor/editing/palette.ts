/*
 * Lists what can be put in a room besides tables, together with the categories it is sorted under
 * and the icons it can wear. The objects are written as short positional rows, grouped by
 * category; a helper turns each group into full entries and stamps the category on them. The
 * category type is derived from the category list, so a group under an unknown id doesn't compile.
 * The lists are plain constants, built once when the module loads.
 */
import type { FloorElement } from "../layout/floor-objects";

/**
 * The literal types kept by "as const" feed PaletteCategory below: without it each id would widen
 * to string, and a misspelt category would compile.
 */
export const FLOOR_OBJECT_CATEGORIES = [
  { id: "all", label: "All" },
  { id: "structure", label: "Walls & WC" },
  { id: "service", label: "Kitchen & Bar" },
  { id: "walkway", label: "Walkways" },
  { id: "decor", label: "Decor" },
  { id: "shapes", label: "Text & Scale" },
] as const;
export type PaletteCategory = (typeof FLOOR_OBJECT_CATEGORIES)[number]["id"];

/**
 * Type, variant and size are picked from FloorElement, so an entry can't drift from the element it
 * describes. The label names the entry in the palette, while defaultName goes to the object: "Main
 * Gangway / Aisle" makes a "Main Aisle".
 */
export type PaletteEntry = Pick<FloorElement, "type" | "variant" | "w" | "h"> & {
  label: string;
  /** What the new object is labelled. */
  defaultName: string;
  icon: string;
  color: string;
  /**
   * "all" stands for no category of its own, so an entry can't be filed under it.
   */
  category: Exclude<PaletteCategory, "all">;
};

/**
 * The order carries the meaning. Width comes before height, and swapping them still compiles: the
 * horizontal wall is 220, 12 and the vertical one 12, 220. The same goes for the four leading
 * strings. The variant stands last because it is the only part a row may leave out.
 */
type Row = [
  label: string,
  type: string,
  defaultName: string,
  icon: string,
  w: number,
  h: number,
  color: string,
  variant?: string,
];

/**
 * Rows without a variant get no variant key at all, rather than one set to undefined, since
 * spreading undefined adds nothing. Rows keep their order.
 */
const entries = (category: PaletteEntry["category"], rows: Row[]): PaletteEntry[] =>
  rows.map(([label, type, defaultName, icon, w, h, color, variant]) => ({
    label,
    type,
    defaultName,
    icon,
    w,
    h,
    color,
    category,
    ...(variant && { variant }),
  }));

/** Everything that can stand in a room besides its tables. */
export const floorObjectPalette: readonly PaletteEntry[] = [
  ...entries("structure", [
    ["Horizontal Wall", "wall", "", "🧱", 220, 12, "stone"],
    ["Vertical Wall", "wall", "", "┃", 12, 220, "stone"],
    ["Double Entrance Doors", "door", "ENTRANCE", "🚪", 136, 84, "blueprint", "double"],
    ["Single Swing Door", "door", "", "🚪", 64, 64, "blueprint", "swing_nw"],
    ["Glass Window", "window", "", "🪟", 160, 14, "sky"],
    ["Outdoor Patio Railing", "railing", "", "═", 220, 10, "blueprint"],
    ["Square Railing Post", "pillar", "", "▫", 18, 18, "blueprint", "square"],
    ["Toilet / WC Fixture", "toilet", "", "🚽", 44, 56, "blueprint"],
    ["Restroom Washbasin", "sink_basin", "", "🚰", 54, 36, "blueprint"],
    ["Restroom Room Block", "restroom", "RESTROOM", "🚻", 140, 96, "sky"],
    ["Round Column / Pillar", "pillar", "", "🏛️", 42, 42, "stone"],
  ]),
  ...entries("service", [
    ["4-Burner Stove / Range", "kitchen_range", "", "🍳", 76, 54, "blueprint"],
    ["Double Kitchen Sink", "kitchen_sink", "", "🚰", 84, 50, "blueprint"],
    ["Prep Counter / Hood (X)", "kitchen_counter", "", "☒", 68, 52, "blueprint", "prep_x"],
    ["Kitchen Work Counter", "kitchen_counter", "", "▭", 140, 50, "blueprint"],
    ["Commercial Refrigerator", "kitchen_fridge", "FRIDGE", "🧊", 54, 68, "blueprint"],
    ["Kitchen Pass Window", "kitchen_pass", "KITCHEN PASS", "🍽️", 196, 26, "wood"],
    ["Stepped Bar Counter", "bar", "BAR", "🍸", 58, 220, "wood"],
    ["Back-Bar Bottle Shelf", "counter", "", "🍾", 34, 220, "blueprint", "backbar"],
    ["Round Bar Stool", "bar_stool", "", "🪑", 28, 28, "blueprint"],
    ["Host Stand (L-Desk)", "host_stand", "HOST", "💁‍♂️", 156, 98, "blueprint"],
    ["Cashier / POS Station", "counter", "Cashier POS", "🧾", 130, 64, "indigo"],
  ]),
  ...entries("walkway", [
    ["Main Gangway / Aisle", "gangway", "Main Aisle", "🚶‍♂️", 260, 56, "slate"],
    ["Service Corridor", "gangway", "Kitchen Corridor", "⇄", 200, 48, "slate"],
    ["Emergency Exit Route", "gangway", "Fire Exit", "🚨", 220, 46, "rose"],
  ]),
  ...entries("decor", [
    ["Planter / Greenery", "plant", "Planter", "🌿", 120, 38, "emerald"],
    ["Live Music / DJ Stage", "stage", "Live Stage", "🎶", 180, 96, "purple"],
  ]),
  ...entries("shapes", [
    ["Plain Blueprint Text", "label", "DINING AREA", "T", 150, 30, "blueprint", "plain"],
    ["Dimension Arrow (1.2m)", "dimension", "1.2m", "↔", 72, 24, "blueprint", "horizontal"],
    ["Room / Patio Floor Zone", "shape_rect", "", "▭", 240, 160, "slate", "zone"],
    ["ADA Dashed Turning Circle", "shape_round", "", "◯", 84, 84, "blueprint", "dashed"],
    ["Badge / Section Placard", "label", "VIP Dining", "🏷️", 160, 40, "slate"],
  ]),
];

/** What an object can wear beside its label. They are stored as they stand here, joiners and all. */
export const FLOOR_OBJECT_ICONS: readonly { icon: string; name: string }[] = [
  { icon: "🚶‍♂️", name: "Walking" },
  { icon: "🍸", name: "Cocktail" },
  { icon: "💁‍♂️", name: "Host" },
  { icon: "🧾", name: "Receipt" },
  { icon: "🍳", name: "Cooking" },
  { icon: "🚰", name: "Water" },
  { icon: "🚽", name: "Toilet" },
  { icon: "🚪", name: "Door" },
  { icon: "🚻", name: "Restroom" },
  { icon: "🏛️", name: "Columns" },
  { icon: "🌿", name: "Plant" },
  { icon: "🎶", name: "Music" },
  { icon: "⭐", name: "Star" },
  { icon: "🏷️", name: "Placard" },
  { icon: "☕", name: "Coffee" },
  { icon: "🪑", name: "Chair" },
];
