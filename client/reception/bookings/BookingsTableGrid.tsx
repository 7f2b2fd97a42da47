/*
 * Draws the day as a table with one row per dining table and one column per time slot, where a
 * booking spans the slots it takes and a free cell starts a new booking. The timeline module
 * supplies the slots and divides each row into cells; this code filters the bookings by table,
 * colours them and passes taps to the parent. When a current time is given, its column is marked
 * and scrolled into view.
 */
import { SideScroll } from "../../core/ui/SideScroll";
import { formatVenueTime } from "../../core/venue-time";
import { BookingStateText } from "./BookingStateText";
import { type Booking, hasArrived } from "./booking";
import { TIMELINE_SLOTS, timelineRow } from "./timeline";

/**
 * The least the grid needs to know of a table. Being generic over it, the grid hands onSlotClick
 * the caller's own, fuller table object.
 */
type Table = { id: string; label: string; seats: number };
type Props<T extends Table> = {
  date: string;
  /** Where the day is now, as "HH:mm". Other days have none, and show their evening from its start. */
  time?: string;
  timezone: string;
  tables: readonly T[];
  /**
   * Already filtered by the caller. A booking whose table_id matches none of the tables has no row
   * and does not appear.
   */
  reservations: readonly Booking[];
  occupiedTableIds: ReadonlySet<string | null>;
  onSlotClick: (table: T, slot: string) => void;
  onReservationClick: (booking: Booking) => void;
};

/** The evening by tables and half hours. */
export function BookingsTableGrid<T extends Table>(props: Props<T>) {
  const { date, time, timezone, tables, reservations, occupiedTableIds } = props;
  // Picks the last slot that has begun: at "19:40", with slots each half hour, that is "19:30".
  // Both sides are padded "HH:mm" text, so comparing them as strings follows the clock. Before the
  // first slot, or without a time, no column is marked.
  const current = time && TIMELINE_SLOTS.findLast((slot) => slot <= time);
  // The spans in a row have to add up to the number of slots, or its cells drift away from the
  // headings. The notice for a venue without tables spans one column more, for the names. Several
  // bookings in one cell are stacked.
  return (
    <SideScroll label="Bookings" className="card scroll-y max-h-[75dvh] overflow-x-auto! p-0">
      <table className="w-max min-w-full border-separate border-spacing-0 text-sm">
        <thead>
          <tr>
            <th className="sticky top-0 left-0 z-20 border-line border-r border-b bg-surface px-3 py-2 text-start">
              Table
              <span className="block font-normal text-muted text-xs">{date}</span>
            </th>
            {TIMELINE_SLOTS.map((slot) => (
              <th
                key={slot}
                ref={slot === current ? openHere : undefined}
                aria-current={slot === current ? "time" : undefined}
                className={`sticky top-0 z-10 min-w-16 border-line border-b px-1 py-2 font-semibold ${slot === current ? "tone-primary" : "bg-surface"}`}
              >
                {slot}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {tables.length === 0 && (
            <tr>
              <td colSpan={TIMELINE_SLOTS.length + 1} className="p-8 text-center text-muted">
                No dining tables found. Create tables on the Floor page first.
              </td>
            </tr>
          )}
          {tables.map((table) => (
            <tr key={table.id}>
              <th className="sticky left-0 z-10 border-line border-r border-b bg-surface px-3 py-1.5 text-start">
                <span className="flex items-center gap-2">
                  <span translate="no" className="text-base">
                    {table.label}
                  </span>
                  {occupiedTableIds.has(table.id) && (
                    <span
                      role="img"
                      aria-label="Currently dining"
                      title="Currently dining"
                      className="size-2.5 rounded-full bg-(--danger-solid)"
                    />
                  )}
                </span>
                <span className="font-normal text-muted text-xs">{table.seats} seats</span>
              </th>
              {timelineRow(
                reservations.filter(({ table_id }) => table_id === table.id),
                timezone,
              ).map(({ slot, span, bookings }) => (
                <td key={slot} colSpan={span} className="border-line border-b p-0.5 align-top">
                  {bookings ? (
                    bookings.map((booking) => (
                      <button
                        key={booking.id}
                        type="button"
                        className={`focus-ring mb-0.5 block w-full rounded-lg px-2 py-1.5 text-start ${toneOf(booking)}`}
                        onClick={() => props.onReservationClick(booking)}
                      >
                        <strong translate="no" className="block max-w-40 truncate">
                          {booking.guest_name}
                        </strong>
                        {booking.party_size}p · {formatVenueTime(booking.starts_at, timezone)} ·{" "}
                        <BookingStateText booking={booking} />
                      </button>
                    ))
                  ) : (
                    <button
                      type="button"
                      className="focus-ring grid h-12 w-full place-items-center rounded-lg text-lg text-transparent pointer-coarse:text-muted hover:bg-sunk hover:text-muted focus-visible:text-muted"
                      title={`Book Table ${table.label} at ${slot}`}
                      aria-label={`Book Table ${table.label} at ${slot}`}
                      onClick={() => props.onSlotClick(table, slot)}
                    >
                      +
                    </button>
                  )}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </SideScroll>
  );
}

/** What is on now stands beside the tables' names; the hours before it are one movement away. */
function openHere(hour: HTMLTableCellElement | null) {
  // React also calls a ref with null when the cell goes away, hence the optional steps. As this
  // function keeps its identity between renders, it runs when the mark first appears or moves to
  // another slot, not on each render, so the host's own scrolling is left alone.
  const sheet = hour?.closest("section");
  // The first heading cell sits over the names column, which stays fixed at the left and covers
  // whatever scrolls beneath it.
  const names = hour?.parentElement?.firstElementChild;
  if (hour && sheet && names instanceof HTMLElement) {
    // Taking off the width of the names keeps the current hour from sliding under them. A column
    // at 900 pixels with names 120 wide gives 780, which puts it right beside them.
    sheet.scrollLeft = hour.offsetLeft - names.offsetWidth;
  }
}

function toneOf(booking: Booking) {
  // Tested before the arrival, so a no-show keeps the danger tone whatever arrival is recorded.
  if (booking.status === "no_show") return "tone-danger";
  // Seated and arrived parties share one tone here, and the label in the cell tells them apart.
  // Any remaining status takes tone-primary.
  return booking.status === "seated" || hasArrived(booking) ? "tone-success" : "tone-primary";
}
