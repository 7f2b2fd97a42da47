/*
 * Draws the state of a running scan from the progress it is given: percent, time spent and left,
 * the four steps, the current status line and the counts. It keeps no state and runs no timer, so
 * it moves only when its parent passes new progress. Stopping is a request to the parent, and the
 * button stays disabled while isStopping holds.
 */
import { bringIntoView } from "../bring-into-view";
import {
  formatScanElapsed,
  formatScanEta,
  MENU_SCAN_STEPS,
  type MenuScanProgress,
} from "./scan-progress";

type Props = { progress: MenuScanProgress; isStopping: boolean; onStop: () => void };

export function ScanProgressPanel({ progress, isStopping, onStop }: Props) {
  const { stage, percent, statusLine, pagesDone, totalPages, dishesFound, dishesEnriched } =
    progress;
  // The place of the current stage splits the list: earlier steps are done, later ones are muted.
  const current = MENU_SCAN_STEPS.findIndex(({ id }) => id === stage);
  // The ref is an imported function and so the same on every render. React therefore doesn't call
  // it again with each progress update, which would keep scrolling the page.
  return (
    <section
      ref={bringIntoView}
      className="grid gap-3 rounded-2xl border border-line p-4"
      aria-label="Menu scan progress"
    >
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <strong>AI Menu Builder — {percent}%</strong>
        <span className="text-muted text-sm">⏱ {formatScanElapsed(progress.elapsedSec)}</span>
        <span className="chip">{formatScanEta(progress.estRemainingSec)}</span>
        <button type="button" className="btn btn-sm ms-auto" disabled={isStopping} onClick={onStop}>
          {isStopping ? "Stopping…" : "Stop"}
        </button>
      </div>
      <progress
        className="kv-progress"
        max={100}
        value={Math.max(4, percent)}
        aria-label="Menu scan"
      />
      <ol data-meaning="step" className="grid grid-cols-4 gap-1 text-center text-xs sm:text-sm">
        {MENU_SCAN_STEPS.map(({ id, label }, place) => {
          // No step follows the last one, so its place never falls below current. It gets its tick
          // from reaching 100 percent.
          const isDone = place < current || percent === 100;
          return (
            <li
              key={id}
              aria-current={place === current ? "step" : undefined}
              className={place > current ? "text-muted" : "font-semibold"}
            >
              {isDone ? "✓" : place === current ? "⏳" : "○"} {label}
            </li>
          );
        })}
      </ol>
      <p className="truncate text-sm" title={statusLine}>
        {statusLine}
      </p>
      <p className="text-muted text-sm">
        Pages: {pagesDone}/{totalPages} · Dishes: {dishesFound}
        {dishesEnriched > 0 && ` · Researched: ${dishesEnriched}/${dishesFound}`}
      </p>
    </section>
  );
}
