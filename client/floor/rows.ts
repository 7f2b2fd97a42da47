import type { Database } from "../../backend/schema";

type Rows = Database["public"]["Tables"];

export type { DiningTable, FloorPlan } from "../core/records/tables";
export type OpenOrder = Rows["orders"]["Row"];

export const guestsOf = (orders: readonly Pick<OpenOrder, "guest_count">[]) =>
  orders.reduce((sum, { guest_count }) => sum + (guest_count || 1), 0);

/** Keeps the order in which the keys first appear. */
export function groupRows<Row, Key>(
  rows: readonly Row[],
  keyOf: (row: Row) => Key,
): Map<Key, Row[]> {
  const groups = new Map<Key, Row[]>();
  for (const row of rows) {
    const group = groups.get(keyOf(row));
    if (group) group.push(row);
    else groups.set(keyOf(row), [row]);
  }
  return groups;
}

/** How staff write a table's number: T4, also where the label is just 4. */
export const shortTableName = (label: string) => (/^t\d/i.test(label) ? label : `T${label}`);
