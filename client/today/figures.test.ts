/*
 * Checks the pure calculations behind the Today views: which view opens, how tables, money and
 * guests are counted, how kitchen tickets age and what a permission hides. Small builders make
 * complete records with defaults, and each test overrides what it is about. All times hang on one
 * fixed moment that is passed in as now, so the results don't depend on when the tests run.
 */
import { expect, test } from "vitest";
import { normalizeKitchenFlow } from "../core/session/settings-sections";
import { figuresOf, kitchenQueue, todayView, visiblePart } from "./figures";
import type { Digest, KitchenLine, KitchenOrder, OpenOrder } from "./queries";

const NOW = Date.parse("2026-05-01T20:00:00Z");
/**
 * Negative minutes lie ahead: ago(-90) is 21:30 UTC, an hour and a half after NOW.
 */
const ago = (minutes: number) => new Date(NOW - minutes * 60_000).toISOString();
/**
 * Empty settings give the default thresholds, which the ticket test relies on: 12 minutes must be
 * "warn" and 15 "late".
 */
const flow = normalizeKitchenFlow({});

/**
 * By default 2 guests who owe the full 100.
 */
const order = (id: string, more: Partial<OpenOrder> = {}): OpenOrder => ({
  id,
  order_no: 1,
  table_id: null,
  channel: "dine_in",
  status: "open",
  guest_count: 2,
  total: 100,
  still_due: 100,
  opened_at: ago(30),
  meta: {},
  ...more,
});
/**
 * The first argument is the age of the line, the number that tickets are sorted and judged by.
 */
const line = (minutes: number, more: Partial<KitchenLine> = {}): KitchenLine => ({
  id: crypto.randomUUID(),
  name: "Dal",
  qty: 1,
  station: "kitchen",
  status: "new",
  sent_at: ago(minutes),
  ready_at: null,
  ...more,
});
/**
 * The order number also makes the id, so it must differ within a test. Having a table decides the
 * channel.
 */
const held = (order_no: number, table: string | null, ...lines: KitchenLine[]): KitchenOrder => ({
  ...{ id: `order ${order_no}`, order_no, table, lines },
  channel: table ? "dine_in" : "takeaway",
  status: "placed",
  closed_at: null,
  still_due: 0,
});
/**
 * The defaults for paid guests, leave and override requests aren't zero, and they enter the sums
 * expected below.
 */
const digest = (more: Partial<Digest>): Digest => ({
  tables: [],
  open_orders: [],
  paid: { orders: 3, total: 900, guests: 5 },
  calls: [],
  kitchen: [],
  cash_session: { opened_at: ago(300), opening_float: 500 },
  bookings: [],
  waiting: { parties: 0, guests: 0 },
  clocked_in: 4,
  leave_requests: 1,
  low_reviews: 0,
  dishes: { total: 0, sold_out: 0 },
  override_requests: 2,
  ...more,
});

// Covers a role with its own view, roles that share one, no role at all, and a chosen workspace
// that beats the role.
test.each([
  { workspace: "all", role: "waiter", view: "waiter" },
  { workspace: "all", role: "supervisor", view: "manager" },
  { workspace: "all", role: "franchisee_owner", view: "owner" },
  { workspace: "all", role: null, view: "owner" },
  { workspace: "reception", role: "manager", view: "reception" },
])("$role in the workspace $workspace sees $view", ({ workspace, role, view }) => {
  expect(todayView(workspace, role)).toBe(view);
});

test("a table counts as taken by its order as well as by its state", () => {
  const tables = [
    { id: "a", label: "1", status: "free" },
    { id: "b", label: "2", status: "served" },
    { id: "c", label: "3", status: "needs_cleaning" },
    { id: "d", label: "4", status: "reserved" },
    { id: "e", label: "5", status: "free" },
    { id: "f", label: "6", status: "needs_cleaning" },
  ];
  // Status "paid" is what makes table 6 count as still waiting for food although it is marked for
  // cleaning.
  const kitchen = [{ ...held(4, "6", line(5)), status: "paid" }];
  const open_orders = [
    order("1", { table_id: "a", still_due: 60 }),
    // Somebody who is still typing a card number has no table and owes nothing yet.
    order("2", {
      table_id: "e",
      channel: "direct_online",
      meta: { awaiting_online_payment: true },
    }),
    // A partner has collected this one.
    order("3", { channel: "swiggy", total: 50, still_due: 0, status: "bill_requested" }),
  ];
  // Taken are a by its order, b by its state and f by its waiting guests; c is cleaning, so 6 - 3
  // - 1 leaves 2 free. Order 2 drops out everywhere: the value is 100 + 50, the guests are 5 + 2 +
  // 2. Approvals are 1 + 2.
  expect(figuresOf(digest({ tables, open_orders, kitchen }), "owner", flow, NOW)).toMatchObject({
    occupied: 3,
    cleaning: 1,
    free: 2,
    openValue: 150,
    openBalance: 60,
    billRequests: 1,
    guests: 9,
    approvals: 3,
  });
});

test("guests who booked are expected from an hour late to 90 minutes ahead", () => {
  const bookings = [61, 60, 0, -90, -91].map((minutes) => ({
    starts_at: ago(minutes),
    party_size: 2,
  }));
  // 61 minutes late and 91 ahead fall just outside; 60, 0 and -90 count, as both limits are
  // included.
  expect(figuresOf(digest({ bookings }), "owner", flow, NOW).arriving).toBe(3);
});

test("a ticket is as old as its oldest dish, and the bar counts its own", () => {
  const orders = [
    held(41, null, line(3), line(12), line(40, { status: "ready" })),
    held(42, "T5", line(15, { station: "Bar" }), line(2)),
    held(43, "T6", line(9, { status: "ready", station: "bar" })),
  ];
  // The ready dish of 40 minutes doesn't age ticket 41, which stays at 12. Order 43 has nothing
  // left to cook and gives no ticket.
  const all = kitchenQueue(orders, null, flow, NOW);
  expect(all.tickets.map(({ label, age, urgency }) => [label, age, urgency])).toEqual([
    ["Table T5 #42", 15, "late"],
    ["takeaway #41", 12, "warn"],
  ]);
  expect(all).toMatchObject({ onTime: 0, dueSoon: 1, late: 1, ready: 2 });
  // Ticket 42 is here for its "Bar" line, which shows that case doesn't matter; the one ready dish
  // is from order 43.
  const bar = kitchenQueue(orders, "bar", flow, NOW);
  expect(bar.tickets).toHaveLength(1);
  expect(bar.ready).toBe(1);
});

test("a colleague on a shared terminal sees what their own role may", () => {
  const known = digest({ open_orders: [order("1")], kitchen: [held(1, "T1", line(1))] });
  // With "kds" as the sole permission the kitchen lines stay, while paid, cash and team figures
  // fall back from their defaults to nothing.
  const seen = visiblePart(known, "kitchen", (key) => key === "kds");
  expect(seen.kitchen).toHaveLength(1);
  expect(seen).toMatchObject({
    open_orders: [],
    paid: { total: 0 },
    cash_session: null,
    clocked_in: 0,
  });
});
