/*
 * Narrows a day's bookings to what the host has filtered and counts the same day for its summary
 * figures. Both work on the bookings they are given and change nothing; the current time and the
 * timezone come in as arguments. The predicates for arrivals and open reminders are shared between
 * the filter and the counts.
 */
import { formatVenueTime } from "../../core/venue-time";
import { type Booking, hasArrived } from "./booking";

export type Shift = "all" | "lunch" | "dinner";
export type StatusFilter = "all" | "arrived" | "due_reminders" | "no_show_followup";
export type DayFilters = { source: string; shift: Shift; status: StatusFilter };

export const NO_FILTERS: DayFilters = { source: "all", shift: "all", status: "all" };

/**
 * A failed or never scheduled reminder still awaits sending; only "sent" and "skipped" settle it.
 */
const awaitsReminder = ({ status, reminder_status }: Booking) =>
  status === "confirmed" && reminder_status !== "sent" && reminder_status !== "skipped";

/**
 * Being a Record over StatusFilter, it stops compiling when a new filter is added without its
 * test.
 */
const HAS_STATUS: Record<StatusFilter, (booking: Booking) => boolean> = {
  all: () => true,
  arrived: hasArrived,
  due_reminders: awaitsReminder,
  no_show_followup: ({ status, follow_up_status }) =>
    status === "no_show" || (follow_up_status !== null && follow_up_status !== "none"),
};

/** Between lunch and dinner stands a quarter past four, which is neither. */
const IN_SHIFT: Record<Shift, (start: string) => boolean> = {
  all: () => true,
  // Times are compared as text, which holds only for zero-padded 24-hour strings: "09:30" sorts
  // before "16:00", but "9:30" would not.
  lunch: (start) => start <= "16:00",
  dinner: (start) => start >= "16:30",
};

export function filterBookings(
  bookings: readonly Booking[],
  { source, shift, status }: DayFilters,
  timezone: string,
): Booking[] {
  return bookings.filter(
    (booking) =>
      (source === "all" || booking.source === source) &&
      (shift === "all" || IN_SHIFT[shift](formatVenueTime(booking.starts_at, timezone))) &&
      HAS_STATUS[status](booking),
  );
}

/**
 * Reminders are counted up to three hours ahead: at 12:00 one due at 15:00 counts and one due at
 * 15:01 does not. One without a due time counts at once.
 */
const SOON_MS = 3 * 3_600_000;

/** The day as a whole, whatever is filtered. */
export function countDay(
  bookings: readonly Booking[],
  tables: readonly { seats: number }[],
  now: number,
) {
  // Cancelled and no-show bookings bring no guests, so they add neither covers nor tables.
  const expected = bookings.filter(({ status }) => status === "confirmed" || status === "seated");
  const covers = expected.reduce((sum, { party_size }) => sum + party_size, 0);
  const seats = tables.reduce((sum, table) => sum + (table.seats || 0), 0);
  // The set counts a table booked twice once, and filter(Boolean) drops bookings that have no
  // table yet. For the percentage, 45 covers on 60 seats give 75; more covers than seats stop at
  // 100, and a venue without seats gives 0 instead of a division by zero.
  const tableIds = new Set(expected.map(({ table_id }) => table_id).filter(Boolean));
  return {
    all: bookings.length,
    arrived: bookings.filter(hasArrived).length,
    due_reminders: bookings.filter(
      (booking) =>
        awaitsReminder(booking) &&
        (!booking.reminder_due_at || Date.parse(booking.reminder_due_at) <= now + SOON_MS),
    ).length,
    no_show_followup: bookings.filter(
      ({ status, follow_up_status }) => status === "no_show" && follow_up_status !== "resolved",
    ).length,
    covers,
    tables: tableIds.size,
    capacityPercent: seats > 0 ? Math.min(100, Math.round((covers / seats) * 100)) : 0,
  };
}
