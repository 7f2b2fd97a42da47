/*
 * Lays one table's bookings out on a fixed row of half-hour columns. Each booking is first given a
 * start column and an end column; a walk from left to right then merges overlapping ones into one
 * cell and fills each gap with empty cells one column wide.
 */
import { formatVenueTime, timeSlots } from "../../core/venue-time";
import { addHalfHour, type Booking } from "./booking";

export const TIMELINE_SLOTS = timeSlots(11, 23, 30);
const LONGEST = 6;

export type TimelineCell =
  | { slot: string; span: number; bookings: readonly Booking[] }
  | { slot: string; span: 1; bookings?: undefined };

/**
 * Part of a slot takes a whole column: 100 minutes give 4. A missing or zero duration counts as 90
 * minutes, so 3, and anything beyond three hours stops at 6.
 */
const spanOf = ({ duration_min }: Booking) =>
  Math.min(LONGEST, Math.max(1, Math.ceil((duration_min || 90) / 30)));

/**
 * One table's evening, as cells that together fill the header's columns. Bookings that overlap share a cell, one
 * below the other: a table may be booked twice.
 */
export function timelineRow(bookings: readonly Booking[], timezone: string): TimelineCell[] {
  const cells: TimelineCell[] = [];
  const starts = bookings.map((booking) => {
    const start = formatVenueTime(booking.starts_at, timezone);
    // The last slot's end may read "24:00", which still sorts after "23:45". A start outside the
    // slots gets -1, which no column asks for.
    const slot = TIMELINE_SLOTS.findIndex((time) => start >= time && start < addHalfHour(time));
    return { booking, slot, end: Math.min(TIMELINE_SLOTS.length, slot + spanOf(booking)) };
  });
  for (let column = 0; column < TIMELINE_SLOTS.length; ) {
    const slot = TIMELINE_SLOTS[column] as string;
    let end = column;
    const here: Booking[] = [];
    const take = (from: number) => {
      for (const place of starts.filter((start) => start.slot === from)) {
        here.push(place.booking);
        end = Math.max(end, place.end);
      }
    };
    take(column);
    // take can push end outwards while this loop runs, which chains overlaps: a booking in columns
    // 2 to 4 and one starting in column 4 for three columns share a cell from 2 up to 7, with a
    // span of 5.
    for (let next = column + 1; next < end; next++) take(next);
    if (here.length > 0) cells.push({ slot, span: end - column, bookings: here });
    else cells.push({ slot, span: 1 });
    // In an empty column end has not moved, so the added 1 is what keeps the loop going.
    column = Math.max(end, column + 1);
  }
  return cells;
}
