/*
 * Shows how far a long database operation has come: phase, elapsed time, bar, four figures, error
 * and log. OperationProgress adapts an Operation to the panel's props and keeps the log scrolled
 * to its end; BackupProgressPanel draws what it is given and holds no state. The log box is
 * rendered by the panel but scrolled by the adapter, so its ref is made above and handed down.
 */
import { type RefObject, useEffect, useRef } from "react";
import type { BackupProgressStats } from "../../../database/backup";
import { formatElapsed } from "./times";
import type { Operation } from "./use-operation";

/**
 * Plain values in place of an Operation, so the panel doesn't depend on where they come from.
 */
type Props = {
  running: boolean;
  /**
   * Shown as given in the chip; the bar's width is bounded separately.
   */
  progressPct: number;
  /**
   * An empty phase is shown as "Working…", and only a phase that is set is kept from page
   * translation.
   */
  phaseLabel: string;
  detailLabel: string;
  elapsedSec: number;
  stats: BackupProgressStats;
  /**
   * Drawn with the index as key, which suits a list that grows at its end.
   */
  logs: readonly string[];
  /**
   * Owned by the caller, which scrolls the box; null until the box is mounted.
   */
  logBoxRef: RefObject<HTMLDivElement | null>;
  /**
   * An empty string means no error: it hides the alert and leaves the bar its normal colour.
   */
  runError: string;
  onAbort: () => void;
};

/**
 * Takes the whole Operation and renames its fields: percent becomes progressPct, stop becomes
 * onAbort.
 */
export function OperationProgress({ operation }: { operation: Operation }) {
  const logBox = useRef<HTMLDivElement>(null);
  // The effect compares this array by identity, so a new line moves the box only if it comes in a
  // new array; a line pushed into the old one would go unnoticed.
  const { log } = operation;
  // biome-ignore lint/correctness/useExhaustiveDependencies: every new line moves the box
  useEffect(() => {
    // Runs after the new lines are in the page, so scrollHeight already includes them. Before
    // mounting there is no box, and ?. skips the call.
    logBox.current?.scrollTo({ top: logBox.current.scrollHeight });
  }, [log]);
  return (
    <BackupProgressPanel
      running={operation.running}
      progressPct={operation.percent}
      phaseLabel={operation.phase}
      detailLabel={operation.detail}
      elapsedSec={operation.elapsed}
      stats={operation.stats}
      logs={log}
      logBoxRef={logBox}
      runError={operation.error}
      onAbort={operation.stop}
    />
  );
}

/** How far a backup or a transfer has come. */
export function BackupProgressPanel(props: Props) {
  const { running, progressPct, phaseLabel, detailLabel, elapsedSec } = props;
  const { stats, logs, logBoxRef, runError, onAbort } = props;
  // Keeps the bar inside its track: 104 becomes 100 and -3 becomes 0.
  const width = Math.min(100, Math.max(0, progressPct));
  // The error is tested first, so a run that fails at 100 percent is red, not green. The gradient
  // is for a run without error below 100.
  const fill = runError
    ? "bg-(--danger-solid)"
    : progressPct >= 100
      ? "bg-(--success-solid)"
      : "bg-linear-to-r from-indigo-600 to-fuchsia-600";
  // The keys are the captions, and Object.entries keeps their order, so the tiles appear as
  // written here. A run with 3 of 12 tables done shows "3/12".
  const tiles = {
    "SQL Migrations": `${stats.migrationsDone}/${stats.migrationsTotal}`,
    "Auth Accounts": stats.authUsersProcessed.toLocaleString(),
    "Tables Processed": `${stats.tablesDone}/${stats.tablesTotal}`,
    "Rows Streamed": stats.rowsProcessed.toLocaleString(),
  };

  // The pulsing dot and the Stop button exist only during a run, while the bar, figures and log
  // remain afterwards. In the tiles, dt precedes dd in the markup as a description list wants it,
  // and flex-col-reverse puts the figure on top.
  return (
    <section className="grid grid-cols-1 gap-3 rounded-2xl border border-line p-3">
      <div className="flex flex-wrap items-center gap-2">
        {running && (
          <span className="size-2.5 shrink-0 animate-pulse rounded-full bg-(--success-solid)" />
        )}
        <div className="min-w-0 flex-1 basis-40">
          <p className="font-semibold" translate={phaseLabel ? "no" : undefined}>
            {phaseLabel || "Working…"}
          </p>
          <p className="truncate font-mono text-muted text-xs" translate="no">
            {detailLabel}
          </p>
        </div>
        <span className="text-sm tabular-nums">⏱ {formatElapsed(elapsedSec)}</span>
        <span className="chip">{progressPct}%</span>
        {running && (
          <button
            type="button"
            className="btn btn-sm border border-(--danger-solid) text-danger"
            onClick={onAbort}
          >
            Stop
          </button>
        )}
      </div>
      <div
        role="progressbar"
        aria-label={phaseLabel || "Working…"}
        aria-valuenow={progressPct}
        aria-valuemin={0}
        aria-valuemax={100}
        className="h-2.5 overflow-hidden rounded-full bg-sunk"
      >
        <div
          className={`h-full rounded-full transition-[width] duration-300 ${fill}`}
          style={{ width: `${width}%` }}
        />
      </div>
      <dl className="grid grid-cols-2 gap-2 sm:grid-cols-4">
        {Object.entries(tiles).map(([caption, figure]) => (
          <div key={caption} className="flex flex-col-reverse rounded-xl bg-sunk p-2 text-center">
            <dt className="text-muted text-xs">{caption}</dt>
            <dd className="font-bold">{figure}</dd>
          </div>
        ))}
      </dl>
      {runError && (
        <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
          ✕ {runError}
        </p>
      )}
      <div
        ref={logBoxRef}
        className="scroll-y max-h-36 rounded-xl bg-black p-3 font-mono text-white text-xs"
        translate="no"
      >
        {logs.length === 0 && <p>Waiting to start…</p>}
        {logs.map((line, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: lines have no names and may repeat
          <p key={index}>{line}</p>
        ))}
      </div>
    </section>
  );
}
