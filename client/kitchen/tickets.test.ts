/*
 * Checks the way from order lines to what the kitchen display shows: grouping by order, urgency,
 * reuse of unchanged tickets, headings and courses. Times are counted back from one fixed noon,
 * and the flow thresholds are fixed too, so the results don't depend on when the tests run.
 */
import { expect, test } from "vitest";
import { normalizeKitchenFlow } from "../core/session/settings-sections";
import { line } from "./sample-lines";
import {
  cancelledHeading,
  completedHeading,
  coursesOf,
  formTickets,
  type KitchenOrder,
  keepUnchanged,
  ticketHeading,
  ticketsOfView,
  timeTicket,
  urgencySections,
} from "./tickets";

/**
 * A ticket is due from 8 minutes on; the cases below use 8 for due and 16 for late.
 */
const flow = normalizeKitchenFlow({ kitchen_flow: { warn_minutes: 8, late_minutes: 15 } });
const NOON = Date.parse("2026-03-14T12:00:00Z");
/**
 * A time that many minutes before noon, so sent(9) is 11:51.
 */
const sent = (minutesAgo: number) => new Date(NOON - minutesAgo * 60_000).toISOString();

// The line "lost" has no sending time, which compares as empty text and puts its order first. The
// empty station of "steak" means the kitchen, so order "a" has two lines there.
test("lines gather into one ticket an order, oldest first, for one station or for all", () => {
  const lines = [
    line("soup", { order_id: "a", sent_at: sent(9) }),
    line("beer", { order_id: "b", sent_at: sent(20), station: "Bar" }),
    line("steak", { order_id: "a", sent_at: sent(2), station: "" }),
    line("lost", { order_id: "c" }),
  ];
  const orders = (station: string) =>
    formTickets(lines, station).map(({ orderId, lines }) => `${orderId}${lines.length}`);
  expect(orders("all")).toEqual(["c1", "b1", "a2"]);
  expect(orders("BAR")).toEqual(["b1"]);
  expect(orders("kitchen")).toEqual(["c1", "a2"]);
  expect(orders("grill")).toEqual([]);
});

// In "mixed" the ready line was sent 16 minutes ago, which makes the ticket late although its open
// line has waited only 1 minute. Each line alone is still ok, one being ready and the other new.
// The order "gone" is 50 minutes old, but its guests have left.
test("a ticket is as urgent as its oldest line until all is ready or nobody waits any more", () => {
  const tickets = [
    [
      line("a", { order_id: "mixed", status: "ready", sent_at: sent(16) }),
      line("b", { order_id: "mixed", sent_at: sent(1) }),
    ],
    [line("c", { order_id: "done", status: "ready", sent_at: sent(40) })],
    [line("d", { order_id: "due", status: "preparing", sent_at: sent(8) })],
    [line("e", { order_id: "lost" })],
    [line("f", { order_id: "gone", sent_at: sent(50), order: { meta: { guests_left: true } } })],
  ].flatMap((lines) => formTickets(lines, "all").map((ticket) => timeTicket(ticket, NOON, flow)));
  const sections = (view: string) =>
    urgencySections(ticketsOfView(tickets, view), flow).map(
      ({ id, tickets }) => `${id} ${tickets.map(({ orderId }) => orderId)}`,
    );
  expect(sections("active")).toEqual(["late mixed", "warn due", "ok lost,gone"]);
  expect(sections("ready")).toEqual(["ready done"]);
  expect(tickets[0]?.lineUrgencies).toEqual(["ok", "ok"]);
  expect(tickets[3]?.age).toBe(0);
});

// After 15 seconds the age is still 7 minutes, so the old object stays; after 60 it is 8 and a new
// one is taken. A changed status arrives as a new line object, which also counts as a change.
test("a ticket stays the same object until something on it changes", () => {
  const soup = line("soup", { sent_at: sent(7) });
  const at = (now: number, ...lines: (typeof soup)[]) =>
    formTickets(lines, "all").map((ticket) => timeTicket(ticket, now, flow));
  const before = at(NOON, soup);
  expect(keepUnchanged(before, at(NOON + 15_000, soup))[0]).toBe(before[0]);
  expect(keepUnchanged(before, at(NOON + 60_000, soup))[0]).not.toBe(before[0]);
  expect(keepUnchanged(before, at(NOON, { ...soup, status: "ready" }))[0]).not.toBe(before[0]);
  expect(keepUnchanged(before, at(NOON, soup, line("bread")))[0]?.lines).toHaveLength(2);
});

// A table wins in all three headings. Otherwise the cancelled heading tells orders apart by a
// number, and the completed one names just the channel.
test.each([
  {
    order: { dining_tables: { label: "T4" } },
    open: "Table T4",
    gone: "Table T4",
    done: "Table T4",
  },
  { order: {}, open: "DINE IN", gone: "DINE IN #7", done: "DINE IN" },
  {
    order: { channel: "takeaway", meta: { order_terminal: "kiosk-1" } },
    open: "🖥️ Kiosk (Takeaway)",
    gone: "TAKEAWAY #7",
    done: "TAKEAWAY",
  },
  {
    order: { channel: "swiggy", meta: { aggregator_order_id: "SW-1" } },
    open: "Swiggy SW-1",
    gone: "Swiggy SW-1",
    done: "SWIGGY",
  },
  {
    order: { channel: "ubereats", meta: { aggregator_order_id: "UE-1" } },
    open: "Uber Eats UE-1",
    gone: "Uber Eats UE-1",
    done: "UBER EATS",
  },
  {
    order: { channel: "direct_online" },
    open: "Direct #7",
    gone: "Direct #7",
    done: "DIRECT ONLINE",
  },
])("$order is headed $open", ({ order, open, gone, done }) => {
  const { orders } = line("soup", { order: order as Partial<KitchenOrder> });
  expect([ticketHeading(orders), cancelledHeading(orders), completedHeading(orders)]).toEqual([
    open,
    gone,
    done,
  ]);
});

// The fired course is stored as the text "3" and must still match the number 3 of the line.
test("courses stand in order, and the fired one is marked", () => {
  const order = { meta: { fired_courses: ["3"] } };
  const lines = [line("cake", { course: 3, order }), line("soup", { order })];
  const [ticket] = formTickets(lines, "all");
  const courses = ticket && coursesOf(ticket).map(({ number, isFired }) => [number, isFired]);
  expect(courses).toEqual([
    [1, false],
    [3, true],
  ]);
});
