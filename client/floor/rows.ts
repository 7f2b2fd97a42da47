import type { Database } from "../../backend/schema";
import { metaOf, metaText } from "../core/orders/order-meta";

type Rows = Database["public"]["Tables"];

export type { DiningTable, FloorPlan } from "../core/records/tables";
export type OpenOrder = Rows["orders"]["Row"];

/** What a party is called among those at its table. */
export const partyName = (order: OpenOrder, atTable: readonly OpenOrder[]) =>
  metaText(order, "customer_name") ||
  (isNewPhone(order) && "New phone") ||
  (atTable.length > 1 && `Group ${atTable.indexOf(order) + 1}`);

/** Ordered by a phone that nobody knows, where several parties sit: staff have yet to say whose it is. */
export const isNewPhone = (order: Pick<OpenOrder, "meta">) => metaOf(order).new_phone === true;

/** A party's bills at all its tables name the first of them. */
export const partyOf = ({ id, party_id }: Pick<OpenOrder, "id" | "party_id">) => party_id ?? id;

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
