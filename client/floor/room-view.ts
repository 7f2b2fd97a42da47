import { replaceEqualDeep } from "@tanstack/react-query";
import { compareTableLabels } from "./layout/placement";
import type { PaidOrder } from "./queries";
import { type DiningTable, groupRows, type OpenOrder, partyOf } from "./rows";
import type { TableGuests } from "./TableTile";

type Booking = {
  table_id: string | null;
  guest_name: string;
  party_size: number;
  starts_at: string;
};
type GuestAtTable = {
  table_id: string | null;
  party_id: string | null;
  customers: { name: string | null; points: number | null } | null;
};

/** A table with everything that happens there. */
export type TableView = {
  table: DiningTable;
  /** Oldest first. */
  orders: readonly OpenOrder[];
  guests?: TableGuests;
  booking?: Booking;
  callCount: number;
  /** What its last guests have paid and still wait for, as long as nobody else sits there. */
  paid: readonly PaidOrder[];
};

type Sources = {
  tables: readonly DiningTable[];
  orders: readonly OpenOrder[];
  guests: readonly GuestAtTable[];
  bookings: readonly Booking[];
  calls: readonly { table_id: string | null }[];
  paid: readonly PaidOrder[];
};

const NO_ORDERS: never[] = [];
const NOBODY: TableGuests = { count: 0, names: [], totalPoints: 0 };

/** Tables in the order of their labels. What hasn't changed since `before` stays the same object, and isn't drawn again. */
export function viewTables(sources: Sources, before: readonly TableView[] = []): TableView[] {
  const ordersAt = groupRows(sources.orders, ({ table_id }) => table_id);
  const callsAt = groupRows(sources.calls, ({ table_id }) => table_id);
  const paidAt = groupRows(sources.paid, ({ table_id }) => table_id);
  const known = new Map(before.map((view) => [view.table.id, view]));
  const guestsAt = new Map<string, TableGuests>();
  for (const { table_id, party_id, customers } of sources.guests) {
    if (!table_id || !customers) continue;
    // Who has paid may have left long before the others.
    const parties = ordersAt.get(table_id);
    if (parties && party_id && !parties.some((order) => partyOf(order) === party_id)) continue;
    const { count, names, totalPoints } = guestsAt.get(table_id) ?? NOBODY;
    guestsAt.set(table_id, {
      count: count + 1,
      names: customers.name ? [...names, customers.name] : names,
      totalPoints: totalPoints + (customers.points ?? 0),
    });
  }
  return [...sources.tables].sort(compareTableLabels).map((table) =>
    replaceEqualDeep(known.get(table.id), {
      table,
      orders: ordersAt.get(table.id) ?? NO_ORDERS,
      guests: guestsAt.get(table.id),
      booking: sources.bookings.find(({ table_id }) => table_id === table.id),
      callCount: callsAt.get(table.id)?.length ?? 0,
      paid: (!ordersAt.has(table.id) && paidAt.get(table.id)) || NO_ORDERS,
    }),
  );
}

export type StatusFilter = "all" | "available" | "occupied" | "bill_requested" | "cleaning";

/** Guests who have paid and still wait for their food sit there; nobody cleans around them. */
const isDirty = ({ table, paid }: TableView) =>
  table.status === "needs_cleaning" && paid.length === 0;
const isSeated = ({ orders: [order], paid }: TableView) =>
  order ? order.status !== "bill_requested" : paid.length > 0;

export function countTables(views: readonly TableView[]) {
  const counts = { total: views.length, free: 0, occupied: 0, billRequested: 0, cleaning: 0 };
  for (const view of views) {
    if (isDirty(view)) counts.cleaning++;
    else if (isSeated(view)) counts.occupied++;
    else if (view.orders[0]) counts.billRequested++;
    else counts.free++;
  }
  return counts;
}

const FILTERS: Record<StatusFilter, (view: TableView) => boolean> = {
  all: () => true,
  available: (view) => !view.orders[0] && !isSeated(view) && !isDirty(view),
  occupied: isSeated,
  bill_requested: ({ orders }) => orders[0]?.status === "bill_requested",
  cleaning: isDirty,
};

export function filterTables(
  views: readonly TableView[],
  status: StatusFilter,
  search: string,
): TableView[] {
  const wanted = search.trim() ? search.toLowerCase() : "";
  return views.filter(
    (view) =>
      FILTERS[status](view) &&
      [view.table.label, ...(view.guests?.names ?? []), view.booking?.guest_name ?? ""].some(
        (text) => text.toLowerCase().includes(wanted),
      ),
  );
}

export type Zoom = "fit" | number;

const FINGER = 44;
/** So much may a table grow on each side before it hides its chairs. */
const MOST_GROWTH = 8;

/** Of all tables in the room, the one that is hardest to hit. */
export const smallestSide = (views: readonly TableView[]) =>
  Math.min(...views.flatMap(({ table: { w, h } }) => [w, h]));

/** Shows the whole room, unless a finger could no longer hit its tables: then it can be moved about. */
export function mapScale(
  zoom: Zoom,
  viewportWidth: number,
  canvasWidth: number,
  smallestTable = Number.POSITIVE_INFINITY,
): number {
  if (zoom !== "fit") return zoom;
  const scale = Math.max(300, viewportWidth - 16) / Math.max(420, canvasWidth);
  const touchable = Math.ceil((FINGER / (smallestTable + 2 * MOST_GROWTH)) * 1000) / 1000;
  return Math.min(1, Math.max(touchable, 0.28, Math.round(scale * 1000) / 1000));
}

/** How much larger tables are drawn on each side, so that a finger hits them in a room seen from afar. */
export const tableGrowth = (scale: number, smallestTable: number) =>
  Math.min(MOST_GROWTH, Math.max(0, Math.ceil((FINGER / scale - smallestTable) / 2)));

const inHundredths = (value: number) => Math.round(value * 100) / 100;
export const zoomedOut = (scale: number) => Math.max(0.5, inHundredths(scale - 0.15));
export const zoomedIn = (scale: number) => Math.min(1.4, inHundredths(scale + 0.15));
