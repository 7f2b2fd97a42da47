/*
 * Shows one person's clock-ins for a chosen month, as a table on wide screens and as cards on
 * narrow ones. The month starts at the venue's current one, and each change of it goes to
 * useMyAttendance as an argument. Dates and times pass through one formatter bound to the venue's
 * time zone, and duration turns the two moments of an entry into hours.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import type { Restaurant } from "../../core/session/app-context";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { SideScroll } from "../../core/ui/SideScroll";
import { useMediaQuery } from "../../core/ui/use-media-query";
import { formatVenueDateTime, venueBusinessDate } from "../../core/venue-time";
import { useMyAttendance } from "./queries";

type Props = { restaurant: Restaurant; userId: string };
/**
 * Taken from the hook's own result, so the type follows the query. NonNullable removes the
 * undefined of a read that has not finished.
 */
type Entry = NonNullable<ReturnType<typeof useMyAttendance>["data"]>[number];

export function MyAttendance({ restaurant, userId }: Props) {
  const { timezone } = restaurant;
  // The venue's date decides, since the device may already be in another month. Cutting
  // "2026-06-10" to 7 characters gives "2026-06", the form a month input works with. The function
  // form keeps this from being worked out again on each render.
  const [month, setMonth] = useState(() => venueBusinessDate(timezone).slice(0, 7));
  const { data: entries, error, refetch } = useMyAttendance(restaurant, userId, month);
  // Picks one of the two layouts in code, so the entries are rendered once and not twice with one
  // copy hidden by CSS.
  const isWide = useMediaQuery("(min-width: 48rem)");
  // With the venue's zone a shift reads the same on a device that is set to another one.
  const at = (moment: string, pattern: string) => formatVenueDateTime(moment, timezone, pattern);

  // The order of the cases matters: an error first, then a missing list, then an empty one, so
  // that "no records" is said only once a read has answered. Clearing the month input gives an
  // empty string, which is ignored, so the last month stays chosen.
  return (
    <section className="grid gap-4">
      <header className="flex flex-wrap items-end justify-between gap-3">
        <div className="min-w-0 flex-[1_1_16rem]">
          <h2 className="kv-section-title">My Attendance & Punch-In History</h2>
          <p className="text-muted text-sm">
            Verified shift clock-in and clock-out times for your account.
          </p>
        </div>
        <Field
          label="Month"
          type="month"
          value={month}
          onChange={({ target }) => target.value && setMonth(target.value)}
        />
      </header>
      {error ? (
        <ErrorState error={error} onRetry={refetch} />
      ) : !entries ? (
        <LoadingRows />
      ) : entries.length === 0 ? (
        <EmptyState icon="🕘" title={`No clock-in records found for ${month}.`} />
      ) : isWide ? (
        <SideScroll label="My Attendance & Punch-In History" className="card p-0">
          <table className="w-full text-start">
            <thead className="border-line border-b text-muted text-sm">
              <tr>
                {["Date", "Clock In", "Clock Out", "Duration", "Notes"].map((title) => (
                  <th key={title} className="px-4 py-2 text-start">
                    {title}
                  </th>
                ))}
              </tr>
            </thead>
            <tbody className="divide-y divide-line">
              {entries.map((entry) => (
                <tr key={entry.id}>
                  <td className="px-4 py-2.5 font-bold">{at(entry.clock_in, "yyyy-MM-dd")}</td>
                  <td className="px-4 py-2.5">{at(entry.clock_in, "HH:mm:ss")}</td>
                  <td className="px-4 py-2.5">
                    {entry.clock_out ? (
                      at(entry.clock_out, "HH:mm:ss")
                    ) : (
                      <span className="chip tone-success">Clocked in now</span>
                    )}
                  </td>
                  <td className="px-4 py-2.5">{duration(entry)}</td>
                  <td translate="no" className="px-4 py-2.5 text-muted">
                    {entry.note || "—"}
                  </td>
                </tr>
              ))}
            </tbody>
          </table>
        </SideScroll>
      ) : (
        <ul className="grid gap-2">
          {entries.map((entry) => (
            <li key={entry.id} className="card grid gap-1">
              <p className="flex justify-between gap-3">
                <strong>{at(entry.clock_in, "yyyy-MM-dd")}</strong>
                <span className={`chip ${entry.clock_out ? "" : "tone-success"}`}>
                  {duration(entry)}
                </span>
              </p>
              <p className="flex justify-between gap-3">
                <span>In: {at(entry.clock_in, "HH:mm")}</span>
                <span>
                  {entry.clock_out ? `Out: ${at(entry.clock_out, "HH:mm")}` : "On the clock"}
                </span>
              </p>
              {entry.note && (
                <em translate="no" className="text-muted text-sm">
                  {entry.note}
                </em>
              )}
            </li>
          ))}
        </ul>
      )}
    </section>
  );
}

/**
 * Works on the two moments themselves, so no time zone is needed. A shift from 09:00 to 17:30 is
 * 30,600,000 ms, divided by 3,600,000 is 8.5, and is shown as "8.50 hrs".
 */
function duration({ clock_in, clock_out }: Entry): string {
  // An open shift has no end to subtract from, and would otherwise come out as NaN.
  if (!clock_out) return "Active shift";
  return `${((Date.parse(clock_out) - Date.parse(clock_in)) / 3_600_000).toFixed(2)} hrs`;
}
