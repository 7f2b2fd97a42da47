/*
 * Turns the raw digest into the numbers and lists of the Today views, without React and without
 * reading the clock. todayView picks the view, visiblePart blanks what the person may not see, and
 * figuresOf then counts what is left, calling kitchenQueue for the tickets. Because figuresOf
 * trusts its input to be cut already, visiblePart has to come first.
 */
import { haveGuestsLeft } from "../core/orders/order-meta";
import { isAwaitingOnlinePayment, isPaidInFull } from "../core/orders/order-payments";
import { entryOf } from "../core/plain-object";
import type { Permission } from "../core/session/permissions";
import type { Role } from "../core/session/roles";
import { type KitchenFlow, ticketUrgency } from "../core/session/settings-sections";
import { minutesSince } from "../core/venue-time";
import type { Digest, KitchenLine, KitchenOrder } from "./queries";

/**
 * reception, valet and supervisor belong to no role in the table below, so they are reached by
 * choosing a workspace.
 */
export type View =
  | "waiter"
  | "kitchen"
  | "bar"
  | "cashier"
  | "reception"
  | "valet"
  | "manager"
  | "supervisor"
  | "owner";

/**
 * The Record type makes the compiler ask for an entry when a role is added. A role that isn't
 * found, or null, ends as "owner" in todayView.
 */
const VIEW_OF_ROLE: Record<Role, View> = {
  restaurant_admin: "owner",
  franchise_admin: "owner",
  franchisee_owner: "owner",
  waiter: "waiter",
  kitchen: "kitchen",
  bar: "bar",
  cashier: "cashier",
  manager: "manager",
  supervisor: "manager",
};

/** A chosen workspace comes before the role. */
export const todayView = (workspace: string, role: string | null): View =>
  workspace === "all" ? (entryOf(VIEW_OF_ROLE, role) ?? "owner") : (workspace as View);

/**
 * States that make a table occupied even without an open order; "reserved" and "free" aren't among
 * them.
 */
const TAKEN = ["occupied", "food_pending", "served", "bill_requested", "payment"];
/**
 * Minutes before and after the booked time during which guests count as arriving.
 */
const ARRIVAL_MINUTES = { before: 90, after: 60 };

/**
 * One order's unfinished work at the station asked for; finished dishes are not in its lines.
 */
export type Ticket = {
  orderId: string;
  label: string;
  /**
   * Minutes since its oldest unfinished line was sent.
   */
  age: number;
  urgency: "ok" | "warn" | "late";
  lines: KitchenLine[];
};
/**
 * Keeps the order with the line, since the waiter needs its table, number and payment state next
 * to the dish.
 */
export type ReadyLine = KitchenLine & { order: KitchenOrder };

/**
 * Has the same shape as a quiet day, so hidden parts need no case of their own in the views.
 */
const NOTHING: Digest = {
  tables: [],
  open_orders: [],
  paid: { orders: 0, total: 0, guests: 0 },
  calls: [],
  kitchen: [],
  cash_session: null,
  bookings: [],
  waiting: { parties: 0, guests: 0 },
  clocked_in: 0,
  leave_requests: 0,
  low_reviews: 0,
  dishes: { total: 0, sold_out: 0 },
  override_requests: 0,
};

/**
 * On a shared terminal the account may know more than the colleague who has taken over: what they may not see
 * counts as nothing.
 */
export function visiblePart(digest: Digest, view: View, can: (key: Permission) => boolean): Digest {
  // Opens orders, calls and kitchen by the view itself; cash, bookings, team and reviews ask for
  // the permission even then.
  const leads = view === "owner" || view === "manager";
  // Gives nothing to spread if the part is visible, otherwise the empty values for its keys.
  const pick = (isVisible: boolean, ...keys: (keyof Digest)[]) =>
    isVisible ? {} : Object.fromEntries(keys.map((key) => [key, NOTHING[key]]));
  // The digest has to be spread first so that the empty values can overwrite it. Keys that no pick
  // names pass through unchanged.
  return {
    ...digest,
    ...pick(leads || can("pos") || can("cash") || can("reports"), "open_orders", "paid"),
    ...pick(leads || view === "waiter" || can("pos") || can("guests"), "calls"),
    ...pick(leads || can("kds") || can("pos"), "kitchen"),
    ...pick(can("cash"), "cash_session"),
    ...pick(can("guests"), "bookings", "waiting"),
    ...pick(can("team"), "clocked_in", "leave_requests"),
    ...pick(can("marketing") || can("guests"), "low_reviews"),
  };
}

/**
 * Shared by the tables that still wait for food and the orders to hand over.
 */
const hasPaidAndWaits = (order: KitchenOrder) => order.status === "paid" && !haveGuestsLeft(order);

/**
 * Follows the returned object, so a figure added there is typed for the views at once.
 */
export type Figures = ReturnType<typeof figuresOf>;

export function figuresOf(digest: Digest, view: View, flow: KitchenFlow, now: number) {
  const { tables } = digest;
  // Orders still in online payment leave here, before tables, guests and values are counted.
  const openOrders = digest.open_orders.filter((order) => !isAwaitingOnlinePayment(order));
  const unpaidOpenOrders = openOrders.filter((order) => !isPaidInFull(order));
  // Whoever paid early still sits there until his food has come.
  const waitingAt = new Set(
    digest.kitchen.filter(hasPaidAndWaits).flatMap(({ table }) => table ?? []),
  );
  // A set of ids, so a table with an order and a taken state counts once. Kitchen orders know
  // their table by label, hence the second comparison by label.
  const occupied = new Set([
    ...openOrders.flatMap(({ table_id }) => table_id ?? []),
    ...tables
      .filter(({ label, status }) => TAKEN.includes(status) || waitingAt.has(label))
      .map(({ id }) => id),
  ]);
  // Tables whose paid guests still wait are left out because they are in occupied already;
  // otherwise free would lose them twice.
  const cleaning = tables.filter(
    ({ label, status }) => status === "needs_cleaning" && !waitingAt.has(label),
  ).length;
  // Sorted by sent time, earliest first; a missing time counts as an empty text and goes to the
  // front.
  const ready = digest.kitchen
    .flatMap((order) => order.lines.map((line) => ({ ...line, order })))
    .filter(({ status }) => status === "ready")
    .sort((a, b) => ((a.sent_at ?? "") < (b.sent_at ?? "") ? -1 : 1));

  // openValue adds the full totals of open orders, paid or not, while openBalance adds what is
  // still due. A total of 100 with 60 due gives 100 and 60.
  return {
    ...digest,
    openOrders,
    unpaidOpenOrders,
    openValue: sumOfTotals(openOrders),
    openBalance: unpaidOpenOrders.reduce((sum, { still_due }) => sum + still_due, 0),
    billRequests: openOrders.filter(({ status }) => status === "bill_requested").length,
    guests: digest.paid.guests + openOrders.reduce((sum, { guest_count }) => sum + guest_count, 0),
    tableCount: tables.length,
    occupied: occupied.size,
    cleaning,
    free: Math.max(0, tables.length - occupied.size - cleaning),
    tableLabels: new Map(tables.map(({ id, label }) => [id, label])),
    arriving: digest.bookings.filter(({ starts_at }) => {
      // Positive means still to come: 19:00 seen from 20:00 is -60 and just counts, as both limits
      // are included.
      const minutes = (Date.parse(starts_at) - now) / 60_000;
      return minutes >= -ARRIVAL_MINUTES.after && minutes <= ARRIVAL_MINUTES.before;
    }).length,
    /** Of every station, whichever the view is for. */
    ready,
    /** Paid bags that their guests don't have yet, the newest first. */
    toHandOver: digest.kitchen
      .filter((order) => order.table === null && hasPaidAndWaits(order))
      .sort((a, b) => ((a.closed_at ?? "") < (b.closed_at ?? "") ? 1 : -1)),
    queue: kitchenQueue(digest.kitchen, view === "bar" ? "bar" : null, flow, now),
    approvals: digest.leave_requests + digest.override_requests,
  };
}

/**
 * Number keeps this an addition even if a total arrives as text, where + would join the digits.
 */
const sumOfTotals = (orders: readonly { total: number }[]) =>
  orders.reduce((sum, { total }) => sum + Number(total), 0);

/**
 * Builds tickets from unfinished lines and counts the finished ones separately. A null station
 * takes in all lines.
 */
export function kitchenQueue(
  orders: readonly KitchenOrder[],
  station: string | null,
  flow: KitchenFlow,
  now: number,
) {
  // The line's station is lowercased but the argument isn't, so callers must pass lower case. A
  // line without a station matches no named one.
  const isHere = (line: KitchenLine) => !station || line.station?.toLowerCase() === station;
  const tickets = orders
    .flatMap((order): Ticket[] => {
      const lines = order.lines.filter((line) => line.status !== "ready" && isHere(line));
      // Also protects the next step, as Math.max without arguments is -Infinity.
      if (lines.length === 0) return [];
      const age = Math.max(...lines.map(({ sent_at }) => minutesSince(sent_at, now)));
      // Nobody waits for the food of guests who have left, so its age no longer raises an alarm.
      const urgency = haveGuestsLeft(order) ? "ok" : ticketUrgency(age, flow);
      return [{ orderId: order.id, label: ticketLabel(order), age, urgency, lines }];
    })
    .sort((a, b) => b.age - a.age);
  const count = (urgency: Ticket["urgency"]) =>
    tickets.filter((ticket) => ticket.urgency === urgency).length;
  // The three urgencies add up to the number of tickets; ready counts dishes, including those of
  // orders without a ticket.
  return {
    tickets,
    onTime: count("ok"),
    dueSoon: count("warn"),
    late: count("late"),
    ready: orders.flatMap(({ lines }) => lines).filter((l) => l.status === "ready" && isHere(l))
      .length,
  };
}

/**
 * Makes a channel readable: "dine_in" becomes "dine in".
 */
export const channelWords = (channel: string) => channel.replaceAll("_", " ");

/**
 * Gives "Table T5 #42", or "takeaway #41" without a table, or "Order #7" if the channel is empty
 * too.
 */
const ticketLabel = ({ table, channel, order_no }: KitchenOrder) =>
  `${table ? `Table ${table}` : channelWords(channel) || "Order"} #${order_no}`;
