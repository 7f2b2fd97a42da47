/*
 * Fetches the clock-ins of one restaurant within a range of instants and shows each with its
 * times, length and kind of proof. The query result passes through the error, loading and empty
 * cases first; what remains is turned once into display rows. Both layouts, a table for wide
 * screens and cards for narrow ones, draw from those same rows, so times and durations agree
 * between them. Names are not part of the entries and come from the caller's lookup.
 */
import { ErrorState } from "../../core/ui/ErrorState";
import { SideScroll } from "../../core/ui/SideScroll";
import {
  formatMinutesCompact,
  formatVenueDateTime,
  minutesSince,
  useNow,
} from "../../core/venue-time";
import { type ClockInEntry, useClockInLog } from "./queries";

type Props = {
  restaurantId: string;
  zone: string;
  /**
   * ISO instants, not calendar dates: they are compared with clock_in and are part of the query
   * key.
   */
  range: { start: string; end: string };
  /**
   * May find nobody, for instance while the caller's list of people is still empty; the row then
   * reads "Staff Member".
   */
  nameOf: (userId: string) => string | null | undefined;
};

/**
 * Null means no distance was recorded and stays null, so the chip can fall back to plain wording.
 * A distance of 0.4 becomes "0 m", a non-empty string, and is therefore still shown.
 */
const metres = (distance: number | null) =>
  distance === null ? null : `${Math.round(distance)} m`;
/**
 * An override is told apart by this exact text in device_info. It is asked only for entries that
 * are not GPS verified.
 */
const wasOverridden = ({ device_info }: ClockInEntry) => device_info === "manager_override";

/** The period's newest clock-ins, and how each was proved. */
export function ClockInLog({ restaurantId, zone, range, nameOf }: Props) {
  // With the empty default, a query still loading also lands in the no-entries branch below, where
  // isPending picks the wording.
  const { data: entries = [], isPending, error, refetch } = useClockInLog(restaurantId, range);
  // Has to stay above the early returns, since React needs the same hooks to run on every render.
  const now = useNow();
  // Comes before the empty check, otherwise a failed first load would read as a period without
  // entries.
  if (error) return <ErrorState error={error} onRetry={refetch} />;
  if (entries.length === 0) {
    return (
      <p className="card text-muted">
        {isPending ? "Loading GPS logs…" : "No timecard entries found for this period."}
      </p>
    );
  }

  const at = (moment: string) => formatVenueDateTime(moment, zone, "EEE d MMM, HH:mm");
  // A missing clock_out stays empty in leftAt, and both layouts take that as a shift still
  // running. Its duration is measured up to now instead of to a clock-out.
  const rows = entries.map((entry) => ({
    entry,
    name: nameOf(entry.user_id) || "Staff Member",
    cameAt: at(entry.clock_in),
    leftAt: entry.clock_out && at(entry.clock_out),
    duration: formatMinutesCompact(
      minutesSince(entry.clock_in, entry.clock_out ? Date.parse(entry.clock_out) : now),
    ),
    distance: metres(entry.clock_in_distance_m),
  }));

  // Both layouts are rendered and CSS hides one of them, so a change to the content usually has to
  // be made twice. They differ in places: for a running shift the table shows the duration so far
  // while the card says only "Active shift", and only the table falls back to device_info when
  // there is no note.
  return (
    <>
      <SideScroll label="GPS & Shift Audit Logs" className="card p-0 max-md:hidden">
        <table className="w-full [&_td]:px-4 [&_td]:py-2.5 [&_th]:px-4 [&_th]:py-3 [&_th]:text-start [&_tr]:border-line [&_tr]:border-b">
          <thead>
            <tr>
              <th>Staff Member</th>
              <th>Clock In (GPS)</th>
              <th>Clock Out (GPS)</th>
              <th>Duration</th>
              <th>Verification</th>
              <th>Notes / Device</th>
            </tr>
          </thead>
          <tbody>
            {rows.map(({ entry, name, cameAt, leftAt, duration, distance }) => (
              <tr key={entry.id}>
                <td className="font-bold">{name}</td>
                <td>{cameAt}</td>
                <td>{leftAt ?? <span className="chip tone-success">Currently active</span>}</td>
                <td>{duration}</td>
                <td>
                  <span className="flex flex-wrap gap-1.5">
                    {entry.is_gps_verified ? (
                      <span className="chip tone-success">
                        {distance ? `GPS ${distance}` : "GPS verified"}
                      </span>
                    ) : (
                      <span className="chip tone-warning">
                        {wasOverridden(entry) ? "Manager override" : "Web"}
                      </span>
                    )}
                    {entry.shift_id && <span className="chip tone-info">Shift matched</span>}
                  </span>
                </td>
                <td className="min-w-44 max-w-64 text-muted text-sm">
                  <span className="line-clamp-2" title={entry.note || entry.device_info || ""}>
                    {entry.note || entry.device_info || "—"}
                  </span>
                </td>
              </tr>
            ))}
          </tbody>
        </table>
      </SideScroll>

      <div className="grid gap-3 md:hidden">
        {rows.map(({ entry, name, cameAt, leftAt, duration, distance }) => (
          <article key={entry.id} className="card grid gap-2">
            <p className="flex items-center justify-between gap-2">
              <b>{name}</b>
              <span className={`chip ${leftAt ? "tone-neutral" : "tone-success"}`}>
                {leftAt ? duration : "Active shift"}
              </span>
            </p>
            <p className="text-muted text-sm">
              In: {cameAt}
              {leftAt && (
                <>
                  <br />
                  Out: {leftAt}
                </>
              )}
            </p>
            <p className="flex flex-wrap gap-1.5">
              {entry.is_gps_verified ? (
                <span className="chip tone-success">
                  GPS verified{distance && ` (${distance})`}
                </span>
              ) : (
                <span className="chip tone-warning">
                  {wasOverridden(entry) ? "Manager override" : "Manual / Web"}
                </span>
              )}
              {entry.shift_id && <span className="chip tone-info">Scheduled shift</span>}
            </p>
            {entry.note && (
              <p translate="no" className="text-muted text-sm italic">
                {entry.note}
              </p>
            )}
          </article>
        ))}
      </div>
    </>
  );
}
