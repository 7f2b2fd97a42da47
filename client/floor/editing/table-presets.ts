/*
 * Offers ready-made tables and the shapes to choose from, and finds the next free table label. The
 * shape type is taken from the database row, so a preset can't name a shape the schema doesn't
 * have.
 */
import type { Row } from "../../../backend/schema";
import { nextTableLabels } from "../layout/placement";

export type TableShape = Row<"dining_tables">["shape"];

/**
 * Carries no width or height, so whoever places a preset has to supply the size.
 */
type TablePreset = {
  id: string;
  label: string;
  sub: string;
  shape: TableShape;
  seats: number;
  /**
   * Written by hand, not derived: changing the seats or shape means changing this and the label
   * too.
   */
  badge: string;
};

/** Tables that are placed with one press. */
export const TABLE_PRESETS: readonly TablePreset[] = [
  { id: "r2", label: "2-Top Round", sub: "Bistro circle", shape: "round", seats: 2, badge: "◯ 2" },
  { id: "s2", label: "2-Top Square", sub: "Compact café", shape: "square", seats: 2, badge: "▢ 2" },
  {
    id: "s4",
    label: "4-Top Square",
    sub: "Standard 4-seat",
    shape: "square",
    seats: 4,
    badge: "▢ 4",
  },
  { id: "r4", label: "4-Top Round", sub: "Dining round", shape: "round", seats: 4, badge: "◯ 4" },
  {
    id: "b4",
    label: "4-Top Booth",
    sub: "2 top · 2 bottom",
    shape: "rectangle",
    seats: 4,
    badge: "▭ 4",
  },
  {
    id: "b6",
    label: "6-Top Dining",
    sub: "Family table",
    shape: "rectangle",
    seats: 6,
    badge: "▭ 6",
  },
  { id: "r6", label: "6-Top Round", sub: "Social round", shape: "round", seats: 6, badge: "◯ 6" },
  {
    id: "b8",
    label: "8-Top Banquet",
    sub: "Group rectangular",
    shape: "rectangle",
    seats: 8,
    badge: "▭ 8",
  },
];

/**
 * The compiler rejects an unknown shape here but doesn't notice one that is left out.
 */
export const TABLE_SHAPES: readonly { value: TableShape; label: string }[] = [
  { value: "rectangle", label: "▭ Rect" },
  { value: "square", label: "▢ Square" },
  { value: "round", label: "◯ Round" },
];

/** Free in the whole restaurant, when given all its tables. */
export const nextTableLabel = (tables: readonly { label?: string | null }[]) =>
  nextTableLabels(tables, 1)[0] as string;
