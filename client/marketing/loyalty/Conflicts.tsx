/*
 * Warns about programs whose dates overlap with the one being edited, with one box for each
 * conflict and buttons that offer a way out. It changes nothing itself: a click hands the whole
 * conflict to the parent through onEndOther or onStartAfter, and the parent decides what follows.
 */
import { formatVenueDateTime } from "../../core/venue-time";
import type { Conflict } from "./overlap-check";

type Props = {
  conflicts: readonly Conflict[];
  zone: string;
  onEndOther: (conflict: Conflict) => void;
  onStartAfter: (conflict: Conflict) => void;
};

export function Conflicts({ conflicts, zone, onEndOther, onStartAfter }: Props) {
  // Instants are shown in the zone passed in, so they can be compared with the times typed in the
  // form.
  const moment = (instant: string) => formatVenueDateTime(instant, zone);
  return (
    <section className="tone-warning grid grid-cols-1 gap-3 rounded-2xl p-4">
      <h3 className="flex flex-wrap items-center gap-2 font-bold">
        ⚠ Scheduling Conflict Detected ({conflicts.length}{" "}
        {conflicts.length === 1 ? "Overlap" : "Overlaps"})
        <span className="chip tone-danger">Only 1 Program Allowed at Once</span>
      </h3>
      <p className="text-sm">
        At any point in time, only <strong>one</strong> loyalty program can be active in any given
        restaurant. The dates you selected overlap with existing active programs:
      </p>
      {conflicts.map((conflict) => {
        const { restaurant_name: place, conflicting_program_name: name } = conflict;
        // Either end may be missing. Without until the other program reads "Ongoing" and the
        // button to start after it is left out, since there is no end to start after; without end
        // the overlap reads "onwards".
        const { conflicting_valid_until: until, overlap_end: end } = conflict;
        return (
          <div
            key={`${place} ${name} ${conflict.conflicting_valid_from}`}
            className="grid grid-cols-1 gap-2 rounded-xl bg-surface p-3 text-ink text-sm"
          >
            <p>
              <strong>🏪 {place}</strong> Conflicting: {name}
              <br />
              Runs: {moment(conflict.conflicting_valid_from)} → {until ? moment(until) : "Ongoing"}
              <br />
              Overlap from {moment(conflict.overlap_start)}
              {end ? ` to ${moment(end)}` : " onwards"}
            </p>
            <div className="flex flex-wrap gap-2">
              <button type="button" className="btn btn-sm" onClick={() => onEndOther(conflict)}>
                ⚡ 1-Click Fix: End "{name}" when this starts
              </button>
              {until && (
                <button type="button" className="btn btn-sm" onClick={() => onStartAfter(conflict)}>
                  ⚡ 1-Click Fix: Shift this program to start after "{name}"
                </button>
              )}
            </div>
          </div>
        );
      })}
    </section>
  );
}
