/*
 * Shows the host a banner with one row for each booking in `alerts`. The banner looks up each
 * booking's table and binds the time format to the venue, so a row only has to display them.
 * Nothing is kept here: seating and dismissing go to the caller, and a row disappears once the
 * caller passes a list without it.
 */
import type { DiningTable } from "../../core/records/tables";
import { formatVenueDateTime } from "../../core/venue-time";
import type { Booking } from "./booking";

type Props = {
  alerts: readonly Booking[];
  tables: readonly DiningTable[];
  timezone: string;
  onSeat: (booking: Booking) => void;
  onDismiss: (id: string) => void;
};

export function ArrivalAlerts({ alerts, tables, timezone, onSeat, onDismiss }: Props) {
  // Without this the heading would announce 0 parties.
  if (alerts.length === 0) return null;
  // Times follow the venue's zone, whatever the host's device is set to.
  const time = (moment: string) => formatVenueDateTime(moment, timezone, "h:mm a");
  return (
    <section
      role="status"
      data-testid="host-arrival-alert-banner"
      className="tone-active grid gap-3 rounded-2xl p-4"
    >
      <h2 className="font-bold">
        Host arrival alert — {alerts.length}{" "}
        {alerts.length === 1 ? "booked party is" : "booked parties are"} waiting at the stand
      </h2>
      {alerts.map((booking) => (
        <ArrivalAlertRow
          key={booking.id}
          booking={booking}
          table={tables.find(({ id }) => id === booking.table_id)}
          time={time}
          onSeat={onSeat}
          onDismiss={onDismiss}
        />
      ))}
    </section>
  );
}

type RowProps = Pick<Props, "onSeat" | "onDismiss"> & {
  booking: Booking;
  /**
   * Undefined when the booking has no table, and also when its table isn't in the list. Both read
   * "Table unassigned", and `onSeat` gets the same booking as otherwise, so choosing a table is up
   * to the caller.
   */
  table: DiningTable | undefined;
  time: (moment: string) => string;
};

function ArrivalAlertRow({ booking, table, time, onSeat, onDismiss }: RowProps) {
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
      <p className="min-w-44 flex-1">
        <strong translate="no">{booking.guest_name}</strong> · {booking.party_size} guests
        <span className="block text-sm">
          Booked {time(booking.starts_at)}
          {booking.arrived_at && ` · Arrived ${time(booking.arrived_at)}`} ·{" "}
          {table ? `Table ${table.label}` : "Table unassigned"}
        </span>
      </p>
      <button type="button" className="btn btn-success btn-sm" onClick={() => onSeat(booking)}>
        {table ? `Seat Table ${table.label}` : "Assign & Seat"}
      </button>
      <button
        type="button"
        className="btn btn-ghost btn-sm"
        aria-label={`Dismiss arrival alert for ${booking.guest_name}`}
        onClick={() => onDismiss(booking.id)}
      >
        Dismiss
      </button>
    </div>
  );
}
