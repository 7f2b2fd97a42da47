/*
 * Checks the floor's pure functions on small made-up rooms, with no database and no rendering. The
 * builders fill in just the fields these functions read and cast the rest away, and each test
 * overrides what it is about. The first group shares one room of four tables, whose views also
 * serve as the earlier state in the redraw test. Times are fixed in UTC, so results don't depend
 * on when or where the tests run.
 */
import { describe, expect, test } from "vitest";
import type { PaidOrder } from "./queries";
import {
  countTables,
  filterTables,
  mapScale,
  tableGrowth,
  viewTables,
  zoomedIn,
  zoomedOut,
} from "./room-view";
import type { DiningTable, OpenOrder } from "./rows";
import { linesToApprove, linesToServe } from "./service-queues/queues";
import { tableFacts } from "./table-facts";

/**
 * The id equals the label, so orders and guests can name a table by its label.
 */
const table = (label: string, more: Partial<DiningTable> = {}) =>
  ({ id: label, label, seats: 4, status: "free", status_since: "", ...more }) as DiningTable;
/**
 * Two guests since 12:00 UTC, unless `more` says otherwise: it is spread last and wins.
 */
const order = (id: string, table_id: string | null, more: Partial<OpenOrder> = {}) =>
  ({
    id,
    table_id,
    status: "open",
    guest_count: 2,
    total: 10.5,
    opened_at: "2026-01-01T12:00:00Z",
    meta: {},
    ...more,
  }) as OpenOrder;
const nothing = { tables: [], orders: [], guests: [], bookings: [], calls: [], paid: [] };

describe("the room", () => {
  // Deliberately not in label order, so that the sorting shows.
  const tables = ["T10", "T2", "T4", "T7"].map((label) =>
    table(label, { status: label === "T7" ? "needs_cleaning" : "free" }),
  );
  // T2 has two orders in different states; the first one, "a", decides how the table counts.
  const orders = [
    order("a", "T2"),
    order("b", "T4", { status: "bill_requested" }),
    order("c", "T2", { status: "bill_requested" }),
    order("d", "T7"),
  ];
  const guests = [{ table_id: "T10", party_id: null, customers: { name: "Asha", points: 5 } }];
  const views = viewTables({ ...nothing, tables, orders, guests });
  // Takes the parameters of filterTables without its first, so the helper's signature follows that
  // function.
  const labels = (
    ...filter: Parameters<typeof filterTables> extends [unknown, ...infer Rest] ? Rest : never
  ) => filterTables(views, ...filter).map((view) => view.table.label);

  test("each table counts once, by its first order", () => {
    // T2 is occupied through "a", T4 waits for its bill, and T7 counts as cleaning despite its
    // order because dirt is looked at first. T10 has a signed-in guest but no order, so it is
    // free.
    expect(countTables(views)).toEqual({
      total: 4,
      free: 1,
      occupied: 1,
      billRequested: 1,
      cleaning: 1,
    });
  });

  test("filters and the search look at tables, guests and bookings", () => {
    // A blank search finds everything, and T10 comes last because labels are compared by number.
    expect(labels("all", " ")).toEqual(["T2", "T4", "T7", "T10"]);
    // The filter looks at orders and paid food alone, so T7 is found here although it is counted
    // under cleaning.
    expect(labels("occupied", "")).toEqual(["T2", "T7"]);
    expect(labels("available", "")).toEqual(["T10"]);
    expect(labels("all", "t4")).toEqual(["T4"]);
    expect(labels("all", "ash")).toEqual(["T10"]);
  });

  test("guests who have paid and still wait for their food sit at no dirty table", () => {
    const paid = [{ id: "p", table_id: "T7", dishes: "1× Dal" }] as PaidOrder[];
    const room = viewTables({ ...nothing, tables, paid });
    // T7 still has the status needs_cleaning, but its unserved paid dish makes it occupied.
    expect(countTables(room)).toMatchObject({ free: 3, occupied: 1, cleaning: 0 });
    const found = (["available", "occupied", "bill_requested", "cleaning"] as const).map(
      (status) => filterTables(room, status, "").length,
    );
    expect(found).toEqual([3, 1, 0, 0]);
  });

  test("only a table where something happened is drawn again", () => {
    // Without order "a" only T2 differs. The copied arrays show that equal content is enough for a
    // view to remain the same object.
    const later = viewTables(
      { ...nothing, tables: [...tables], guests: [...guests], orders: orders.slice(1) },
      views,
    );
    expect(later.map((view, place) => view === views[place])).toEqual([false, true, true, true]);
  });
});

// Each row expects guests, extra guests and seated. Six at four chairs make two extra, unless the
// order itself notes three; two parties of 2 and 3 are added up to five.
test.each([
  ["seats for all", [order("a", "T", { guest_count: 3 })], [3, 0, 3]],
  ["more than chairs", [order("a", "T", { guest_count: 6 })], [6, 2, 4]],
  [
    "chairs brought along",
    [order("a", "T", { guest_count: 6, meta: { extra_guests: 3 } })],
    [6, 3, 4],
  ],
  ["two parties", [order("a", "T"), order("b", "T", { guest_count: 3 })], [5, 1, 4]],
])("guests at a table for four: %s", (_, orders, [guests, extraGuests, seated]) => {
  // 45 minutes and 30 seconds after opening: the seconds are dropped, not rounded up.
  const now = Date.parse("2026-01-01T12:45:30Z");
  expect(tableFacts(table("T"), orders, now)).toMatchObject({
    guests,
    extraGuests,
    seated,
    waitingMinutes: 45,
  });
});

test("the map fits its window and zooms in steps", () => {
  // (700 - 16) / 1000 = 0.684; the second room would come to almost 8 and is held at 1.
  expect(mapScale("fit", 700, 1000)).toBe(0.684);
  expect(mapScale("fit", 4000, 500)).toBe(1);
  // On a phone the room is larger than the window before a table is too small for a finger.
  const scale = mapScale("fit", 390, 1600, 80);
  // The whole room would need 374 / 1600, about 0.234. A table of 80 that may grow by 8 on each
  // side needs 44 / 96, rounded up to 0.459, and the larger one wins.
  expect(scale).toBe(0.459);
  expect(scale * (80 + 2 * tableGrowth(scale, 80))).toBeGreaterThanOrEqual(44);
  expect(tableGrowth(0.8, 80)).toBe(0);
  // 0.834 is rounded to 0.83, while 0.35 and 1.5 are held at the limits of 0.5 and 1.4.
  expect([zoomedIn(0.684), zoomedOut(0.5), zoomedIn(1.35)]).toEqual([0.83, 0.5, 1.4]);
});

test("queues count dishes by order, and leave out orders without a table", () => {
  const visit = { opened_at: "2026-01-01T12:00:00Z", status: "open" as const, closed_at: null };
  const item = (id: string, order: string, table_id: string | null, more: object) => ({
    id,
    orders: { id: order, table_id, ...visit },
    name: "",
    qty: 1,
    status: "draft" as const,
    source: "qr" as const,
    created_at: "2026-01-01T12:10:00Z",
    ready_at: null,
    ...more,
  });
  const sources = {
    tables: [table("T1")],
    items: [
      item("1", "a", "T1", { qty: 2 }),
      item("2", "a", "T1", { created_at: "2026-01-01T12:05:00Z" }),
      item("3", "a", "T1", { source: "staff" }),
      item("4", "b", null, {}),
      item("5", "c", "gone", {}),
      item("6", "a", "T1", { status: "ready", source: "staff", ready_at: "2026-01-01T12:20:00Z" }),
    ],
  };
  // Items 1 and 2 make 2 + 1 = 3 dishes, waiting since the earlier of the two. Item 3 was entered
  // by staff, item 4 has no table, and item 5 names a table that isn't in the list, hence the "?".
  expect(linesToApprove(sources)).toMatchObject([
    { tableLabel: "T1", count: 3, itemIds: ["1", "2"], since: "2026-01-01T12:05:00Z" },
    { tableLabel: "?", count: 1 },
  ]);
  // Counted from when the dish was ready, not from when it was ordered.
  expect(linesToServe(sources)).toMatchObject([{ itemIds: ["6"], since: "2026-01-01T12:20:00Z" }]);
});
