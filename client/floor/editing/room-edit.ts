import type { FloorElement } from "../layout/floor-objects";
import type { SeatMarker } from "../layout/seat-layout";
import type { DiningTable } from "../rows";

export type TableFields = {
  label: string;
  shape: string;
  seats: number;
  x: number;
  y: number;
  w: number;
  h: number;
  rotation: number;
  seat_layout: readonly SeatMarker[];
};
export type TableChange = Partial<TableFields>;
export type NewTable = TableFields & { id: string; qr_token?: string };

/** One step on the drawing board: what it makes different in a room. */
export type RoomEdit = {
  /** All of them, as they stand afterwards. */
  elements?: readonly FloorElement[];
  /** What stood there before, so that what others draw at the same time is kept. */
  elementsSeen?: readonly FloorElement[];
  tables?: ReadonlyMap<string, TableChange>;
  added?: readonly NewTable[];
  removed?: readonly string[];
};

/** The room as it will be once `edit` is stored. */
export function editTables(
  tables: readonly DiningTable[],
  { tables: changes, added = [], removed = [] }: RoomEdit,
  place: { restaurant_id: string; floor_plan_id: string },
): readonly DiningTable[] {
  if (!changes?.size && added.length === 0 && removed.length === 0) return tables;
  const known = new Set(tables.map(({ id }) => id));
  const born = added
    .filter(({ id }) => !known.has(id))
    .map((table) => ({ ...asNew, ...table, ...place }) as unknown as DiningTable);
  return [...tables, ...born]
    .filter(({ id }) => !removed.includes(id))
    .map((table) => {
      const change = changes?.get(table.id);
      return change ? ({ ...table, ...change } as unknown as DiningTable) : table;
    });
}

const asNew = { status: "free", status_since: new Date(0).toISOString(), qr_token: "" };

/** Two steps as one. */
export function joinEdits(first: RoomEdit, next: RoomEdit): RoomEdit {
  const removed = [...(first.removed ?? []), ...(next.removed ?? [])];
  const tables = new Map(first.tables);
  const added = new Map(first.added?.map((table) => [table.id, table]));
  for (const table of next.added ?? []) added.set(table.id, table);
  for (const [id, change] of next.tables ?? []) {
    const born = added.get(id);
    if (born) added.set(id, { ...born, ...change });
    else tables.set(id, { ...tables.get(id), ...change });
  }
  for (const id of next.removed ?? []) {
    tables.delete(id);
    added.delete(id);
  }
  return {
    elements: next.elements ?? first.elements,
    elementsSeen: first.elementsSeen ?? next.elementsSeen,
    tables,
    added: [...added.values()],
    removed: removed.filter((id) => !added.has(id)),
  };
}
