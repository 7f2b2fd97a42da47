/*
 * Draws the given tables as a grid of tiles and colours each by what the bookings and the set of
 * occupied tables say about it. For each table the render finds at most one booking and one state;
 * the tile as a whole reports the table to the parent, while the booking card on it reports the
 * booking. It keeps no state and changes nothing itself, so what happens after a tap is up to the
 * parent.
 */
import { formatVenueTime } from "../../core/venue-time";
import type { Booking } from "./booking";

type Table = { id: string; label: string; seats: number };
/**
 * Generic so that onTableClick hands back the caller's own, possibly richer table type, while the
 * overlay relies on id, label and seats alone.
 */
type Props<T extends Table> = {
  tables: readonly T[];
  plan: { name: string } | undefined;
  reservations: readonly Booking[];
  /**
   * May hold null; the lookup below uses table ids, which are strings, so a null entry marks no
   * tile.
   */
  occupiedTableIds: ReadonlySet<string | null>;
  timezone: string;
  onTableClick: (table: T) => void;
  onReservationClick: (booking: Booking) => void;
};

const STATES = {
  free: { label: "Free", tone: "tone-success", edge: "border-emerald-500" },
  booked: { label: "Booked", tone: "tone-warning", edge: "border-amber-500" },
  seated: { label: "Seated", tone: "tone-danger", edge: "border-rose-500" },
};

/** Which tables the day's bookings have taken. */
export function ReservationsFloorOverlay<T extends Table>(props: Props<T>) {
  const { tables, plan, reservations, occupiedTableIds, timezone } = props;
  return (
    <section className="card grid gap-4 p-4">
      <div className="flex flex-wrap items-center justify-between gap-3">
        <div>
          <h2 className="kv-section-title">
            <span translate="no">{plan?.name ?? "Main Dining Room"}</span> · Reservations Overlay
          </h2>
          <p className="text-muted text-sm">
            Tap any table to book a slot or tap an existing booking card to inspect.
          </p>
        </div>
        <p className="flex gap-2">
          <span className="chip tone-success">Available</span>
          <span className="chip tone-warning">Reserved</span>
          <span className="chip tone-danger">Seated</span>
        </p>
      </div>
      {tables.length === 0 && (
        <p className="py-8 text-center text-muted">
          No dining tables found. Create tables on the Floor page first.
        </p>
      )}
      <div className="grid grid-cols-2 gap-3 sm:grid-cols-3 lg:grid-cols-4 xl:grid-cols-6">
        {tables.map((table) => {
          // Takes the first match in list order, so a table with two bookings shows just one of
          // them, and which one depends on how the caller sorted the list. Cancelled bookings do
          // not hold a table.
          const booking = reservations.find(
            ({ table_id, status }) => table_id === table.id && status !== "cancelled",
          );
          // Occupied comes first: a table that is in use and also booked shows as "Seated", though
          // its booking card still appears. With neither, it is "Free".
          const state =
            STATES[occupiedTableIds.has(table.id) ? "seated" : booking ? "booked" : "free"];
          return (
            <div
              key={table.id}
              className={`relative grid content-start gap-1.5 rounded-2xl border-2 bg-surface p-3 ${state.edge}`}
            >
              <span className="flex items-center justify-between text-muted text-sm">
                {table.seats}s <span className={`chip ${state.tone}`}>{state.label}</span>
              </span>
              {/* Covers the whole tile; a booking lies above it. */}
              <button
                type="button"
                className="focus-ring text-start font-extrabold text-lg before:absolute before:inset-0 before:rounded-2xl before:content-['']"
                onClick={() => props.onTableClick(table)}
              >
                Table <span translate="no">{table.label}</span>
              </button>
              {booking ? (
                <button
                  type="button"
                  className="focus-ring relative rounded-xl bg-sunk px-2.5 py-2 text-start text-sm"
                  onClick={() => props.onReservationClick(booking)}
                >
                  <strong translate="no" className="block truncate">
                    {booking.guest_name}
                  </strong>
                  {formatVenueTime(booking.starts_at, timezone)} · {booking.party_size}p
                </button>
              ) : (
                <span className="text-muted text-sm">Tap to book</span>
              )}
            </div>
          );
        })}
      </div>
    </section>
  );
}
