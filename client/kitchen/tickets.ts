/*
 * Turns order lines into the tickets, sections and headings of the kitchen display. Lines are
 * filtered by station and grouped by order; timeTicket then adds age and urgency for a given
 * moment, keepUnchanged compares two such timed lists, and ticketsOfView and urgencySections
 * divide tickets for the screen. The current time and the thresholds are passed in, and no state
 * is kept between calls.
 */
import type { Database } from "../../backend/schema";
import { channelName, isOnlineOrder, orderDisplayLabel } from "../core/orders/order-channels";
import { firedCourses, haveGuestsLeft, metaOf, metaText } from "../core/orders/order-meta";
import { isPlainObject } from "../core/plain-object";
import { type KitchenFlow, ticketUrgency } from "../core/session/settings-sections";
import { minutesSince } from "../core/venue-time";
import { ALL_STATIONS, stationCode } from "./stations";

/** What the kitchen works on: the lines of one order at one station, gathered into a ticket. */

type Tables = Database["public"]["Tables"];
export type KitchenOrder = Pick<
  Tables["orders"]["Row"],
  "order_no" | "status" | "channel" | "total" | "still_due" | "meta" | "closed_at"
> & { dining_tables: { label: string } | null };
export type KitchenLine = Pick<
  Tables["order_items"]["Row"],
  | "id"
  | "order_id"
  | "name"
  | "qty"
  | "modifiers"
  | "note"
  | "course"
  | "station"
  | "status"
  | "sent_at"
  | "served_at"
  | "line_total"
> & { orders: KitchenOrder };
export type CancelledOrder = Tables["orders"]["Row"] & {
  order_items: Tables["order_items"]["Row"][];
  dining_tables: { label: string } | null;
};
/**
 * The order is taken from the first line that was gathered.
 */
export type Ticket = { orderId: string; order: KitchenOrder; lines: KitchenLine[] };
export type Urgency = "ok" | "warn" | "late";
/** A ticket as the display clock sees it; its lines have an urgency each, in their order. */
export type TimedTicket = Ticket & {
  /**
   * Minutes since the earliest sending time among the lines, ready ones included.
   */
  age: number;
  isWaiting: boolean;
  urgency: Urgency;
  lineUrgencies: Urgency[];
};

/**
 * A line without a station belongs to the default one, and case doesn't matter: "Bar" matches the
 * filter "BAR". The word for all stations is compared exactly.
 */
export const isAtStation = (line: { station: string | null }, filter: string) =>
  filter === ALL_STATIONS || stationCode(line.station) === filter.toLowerCase();

export const isOpenLine = (line: { status: string }) =>
  line.status === "new" || line.status === "preparing";

/**
 * A ticket without lines would count as ready too.
 */
export const isReady = ({ lines }: Pick<Ticket, "lines">) => !lines.some(isOpenLine);

/** What other stations still have to do for an order. */
export const cookedElsewhere = (
  lines: readonly KitchenLine[],
  orderId: string,
  filter: string,
): KitchenLine[] =>
  lines.filter(
    (line) => line.order_id === orderId && isOpenLine(line) && !isAtStation(line, filter),
  );

/**
 * The map keeps the order in which its keys came, so tickets stand in the order of their first
 * matching line. Lines are pushed only into arrays made here, and the input stays as it was.
 */
export function linesByOrder(lines: readonly KitchenLine[], filter: string): Ticket[] {
  const tickets = new Map<string, Ticket>();
  for (const line of lines) {
    if (!isAtStation(line, filter)) continue;
    const ticket = tickets.get(line.order_id);
    if (ticket) ticket.lines.push(line);
    else tickets.set(line.order_id, { orderId: line.order_id, order: line.orders, lines: [line] });
  }
  return [...tickets.values()];
}

/** Oldest first. */
export function formTickets(lines: readonly KitchenLine[], filter: string): Ticket[] {
  // The first line stands for the whole ticket, so the order relies on lines that come in sorted
  // by sending time. Sorting in place is fine, as linesByOrder returns a new array.
  return linesByOrder(lines, filter).sort((a, b) =>
    compareText(a.lines[0]?.sent_at, b.lines[0]?.sent_at),
  );
}

/** Most recently served first. */
export function completedTickets(lines: readonly KitchenLine[], filter: string): Ticket[] {
  // The swapped arguments turn the order round, so a ticket without a serving time comes last.
  return linesByOrder(lines, filter).sort((a, b) =>
    compareText(b.lines[0]?.served_at, a.lines[0]?.served_at),
  );
}

/**
 * Compares times as text, which follows the clock as long as they share one format and time zone.
 * A missing time counts as empty text and sorts before the others.
 */
function compareText(a: string | null | undefined, b: string | null | undefined) {
  const [first, second] = [a ?? "", b ?? ""];
  return first < second ? -1 : first > second ? 1 : 0;
}

/**
 * Lines without a time are skipped; the result is null only when none has one.
 */
export function earliestSentAt(lines: readonly KitchenLine[]): string | null {
  return lines
    .map(({ sent_at }) => sent_at)
    .filter((sentAt) => sentAt !== null)
    .reduce<string | null>((first, sentAt) => (!first || sentAt < first ? sentAt : first), null);
}

/**
 * The ticket takes its urgency from its oldest line, even if that line is ready, as long as
 * another line is not. Once all are ready, or the guests have left, it is "ok" whatever its age.
 */
export function timeTicket(ticket: Ticket, now: number, flow: KitchenFlow): TimedTicket {
  const age = minutesSince(earliestSentAt(ticket.lines), now);
  const isWaiting = ticket.lines.some(({ status }) => status !== "ready");
  return {
    ...ticket,
    age,
    isWaiting,
    urgency: isWaiting && !haveGuestsLeft(ticket.order) ? ticketUrgency(age, flow) : "ok",
    lineUrgencies: ticket.lines.map((line) => lineUrgency(line, now, flow)),
  };
}

/**
 * Tickets that look as before stay the same objects, so that a cheap tablet draws only
 * what changed when the whole list was read again.
 */
export function keepUnchanged(
  before: readonly TimedTicket[],
  after: readonly TimedTicket[],
): TimedTicket[] {
  // An order id finds one ticket at most, because linesByOrder makes one for each order.
  const known = new Map(before.map((ticket) => [ticket.orderId, ticket]));
  return after.map((ticket) => {
    const old = known.get(ticket.orderId);
    // Lines are compared as objects, not by content, so this works only if unchanged lines keep
    // their identity between reads. The length test is needed because a list that lost its last
    // line would pass the check of each place. isWaiting needs no test, as it follows from the
    // lines.
    const isSame =
      old !== undefined &&
      old.age === ticket.age &&
      old.urgency === ticket.urgency &&
      old.lines.length === ticket.lines.length &&
      ticket.lines.every((line, place) => old.lines[place] === line) &&
      ticket.lineUrgencies.every((urgency, place) => old.lineUrgencies[place] === urgency);
    return isSame ? old : ticket;
  });
}

export function lineUrgency(
  line: Pick<KitchenLine, "status" | "sent_at" | "orders">,
  now: number,
  flow: KitchenFlow,
): Urgency {
  // Here a line counts by its own sending time, so it can be "ok" on a late ticket.
  if (line.status === "ready" || haveGuestsLeft(line.orders)) return "ok";
  return ticketUrgency(minutesSince(line.sent_at, now), flow);
}

/**
 * One open line is enough to keep a ticket in "active"; without any it moves to "ready". Another
 * view gets an empty list.
 */
export function ticketsOfView<T extends Ticket>(tickets: readonly T[], view: string): T[] {
  if (view !== "active" && view !== "ready") return [];
  return tickets.filter(({ lines }) => lines.some(isOpenLine) === (view === "active"));
}

export type UrgencySection = {
  id: Urgency | "ready";
  title: string;
  subtitle: string;
  accent: string;
  tickets: TimedTicket[];
};

export function urgencySections(
  tickets: readonly TimedTicket[],
  { warn_minutes: warn, late_minutes: late }: KitchenFlow,
): UrgencySection[] {
  // The order here is the order on screen. With thresholds 8 and 15 the second subtitle reads
  // "8–15m elapsed".
  const sections: Omit<UrgencySection, "tickets">[] = [
    {
      id: "late",
      title: "Late",
      subtitle: `Over ${late}m threshold — expedite immediately`,
      accent: "#e11d48",
    },
    {
      id: "warn",
      title: "Warning / Due soon",
      subtitle: `${warn}–${late}m elapsed`,
      accent: "#f59e0b",
    },
    { id: "ok", title: "On time", subtitle: `Under ${warn}m threshold`, accent: "#0ea5e9" },
    {
      id: "ready",
      title: "Ready for pickup / serving",
      subtitle: "Completed on kitchen line",
      accent: "#10b981",
    },
  ];
  // A ticket that no longer waits has the urgency "ok", so isWaiting is asked first; otherwise it
  // would land under "On time". Sections without tickets are dropped.
  return sections
    .map((section) => ({
      ...section,
      tickets: tickets.filter(
        (ticket) => (ticket.isWaiting ? ticket.urgency : "ready") === section.id,
      ),
    }))
    .filter((section) => section.tickets.length > 0);
}

/**
 * An order is kept whole as soon as one of its lines belongs to the station, so the result can
 * hold lines of other stations.
 */
export function cancelledAtStation(orders: readonly CancelledOrder[], filter: string) {
  return orders.filter(({ order_items }) => order_items.some((line) => isAtStation(line, filter)));
}

type NamedOrder = Pick<KitchenOrder, "order_no" | "channel" | "meta" | "dining_tables">;

export const isKioskOrder = (order: { meta: unknown }) => Boolean(metaOf(order).order_terminal);

/**
 * Either the dining option in the meta or the channel can mark a takeaway; all else is shown as
 * eating in.
 */
export function kioskOrderLabel(order: NamedOrder): string {
  const isTakeaway =
    metaText(order, "dining_option") === "takeaway" || order.channel === "takeaway";
  return isTakeaway ? "🖥️ Kiosk (Takeaway)" : "🖥️ Kiosk (Eat In)";
}

const spokenChannel = (channel: string) => channelName(channel).toUpperCase();

/** The heading of an open ticket. An online order's badge puts its icon in front. */
export function ticketHeading(order: NamedOrder): string {
  // The order of these tests matters: a kiosk order at a table is headed by the table, and the
  // kiosk test must come before the channel is used.
  if (order.dining_tables) return `Table ${order.dining_tables.label}`;
  if (isKioskOrder(order)) return kioskOrderLabel(order);
  return isOnlineOrder(order) ? orderDisplayLabel(order) : spokenChannel(order.channel);
}

/**
 * Has no kiosk case: such an order gets its channel and number, as in "TAKEAWAY #7".
 */
export function cancelledHeading(order: NamedOrder): string {
  if (order.dining_tables) return `Table ${order.dining_tables.label}`;
  if (isOnlineOrder(order)) return orderDisplayLabel(order);
  return `${spokenChannel(order.channel)} #${order.order_no}`;
}

export const completedHeading = (order: NamedOrder) =>
  order.dining_tables ? `Table ${order.dining_tables.label}` : spokenChannel(order.channel);

export type Course = { number: number; isFired: boolean; lines: KitchenLine[] };

export function coursesOf({ order, lines }: Ticket): Course[] {
  const fired = firedCourses(order);
  // The set leaves each course once. The comparison by number is needed because a plain sort goes
  // by text and would put 10 before 2.
  const numbers = [...new Set(lines.map(({ course }) => course))].sort((a, b) => a - b);
  return numbers.map((number) => ({
    number,
    isFired: fired.includes(number),
    lines: lines.filter(({ course }) => course === number),
  }));
}

/**
 * Two soups and one beer give "2× Soup, 1× Beer".
 */
export const linesSummary = (lines: readonly { qty: number; name: string }[]) =>
  lines.map(({ qty, name }) => `${qty}× ${name}`).join(", ");

/**
 * The modifiers have no known shape, so what is not a list gives an empty text and an option
 * without a text name is left out: names "Large" and 5 give "Large".
 */
export function optionNames(line: { modifiers: unknown }): string {
  const options = Array.isArray(line.modifiers) ? line.modifiers : [];
  return options
    .map((option) => (isPlainObject(option) ? option.name : undefined))
    .filter((name) => typeof name === "string")
    .join(", ");
}
