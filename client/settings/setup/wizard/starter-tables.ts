/*
 * Builds table rows from a count and the typed fields, without touching the database.
 */
import type { SetupDraft } from "./draft";
import type { NewTable } from "./queries";

export const nextTableLabel = (tableCount: number) => `T${tableCount + 1}`;

/** Four tables, two by two. */
export const starterTables = (tableCount: number): NewTable[] =>
  [0, 1, 2, 3].map((place) => ({
    label: nextTableLabel(tableCount + place),
    seats: 4,
    x: 60 + (place % 2) * 140,
    y: 60 + Math.floor(place / 2) * 140,
  }));

/**
 * A blank label gets the next number. Seats "" and "0" become 4, "2.6" becomes 3, and "-3" is
 * raised to 1.
 */
export const singleTable = (
  { tableLabel, seats }: Pick<SetupDraft, "tableLabel" | "seats">,
  tableCount: number,
): NewTable => ({
  label: tableLabel?.trim() || nextTableLabel(tableCount),
  seats: Math.max(1, Math.round(Number(seats)) || 4),
  x: 80,
  y: 80,
});
