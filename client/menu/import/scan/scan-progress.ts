/**
 * Keeps the state behind the progress display of a scan and formats its times. The scan opens a
 * step with beginStep, which gives it a stretch of the bar, and reports through say. Between those
 * reports tick moves the bar along that stretch and changes the line. Nothing here starts a timer,
 * so tick must be called repeatedly from outside. All of them pass through reportScanProgress,
 * which merges the report, refreshes the times and hands the result to show.
 */
export const MENU_SCAN_STEPS = [
  { id: "prep", label: "HD Prep" },
  { id: "vision", label: "Read Menu" },
  { id: "research", label: "Research" },
  { id: "structure", label: "Structure" },
] as const;

export type MenuScanProgress = {
  stage: (typeof MENU_SCAN_STEPS)[number]["id"];
  percent: number;
  statusLine: string;
  pagesDone: number;
  totalPages: number;
  dishesFound: number;
  dishesEnriched: number;
  elapsedSec: number;
  /** Null when it is about over. */
  estRemainingSec: number | null;
};

/** A step of the scan: the part of the bar that is its own, and what to say while it lasts. */
type Step = { floor: number; ceiling: number; expectedMs: number; lines: readonly string[] };

/**
 * How long tick leaves a line before the next one. Four lines start at 0, 5.5, 11 and 16.5
 * seconds, and the last one stays.
 */
const LINE_MS = 5500;

/** Quick at first, then ever slower towards the next step's floor, which it never reaches. */
export function easedStepPercent(
  floor: number,
  ceiling: number,
  elapsedMs: number,
  expectedMs: number,
): number {
  // One percent is held back for the real end of the step. A stretch of one percent or less leaves
  // no room, and the bar then rests on the floor.
  const span = Math.max(0, ceiling - 1 - floor);
  if (span === 0 || elapsedMs <= 0) return Math.round(floor);
  // From 15 to 55 with 14000 ms expected, the span is 39 and the divisor 7700. After 7700 ms the
  // fraction is about 0.63, which gives 40.
  const fraction = 1 - Math.exp(-elapsedMs / Math.max(1500, expectedMs * 0.55));
  return Math.min(Math.round(ceiling - 1), Math.round(floor + span * fraction));
}

export function formatScanElapsed(seconds: number): string {
  return `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, "0")}`;
}

export function formatScanEta(seconds: number | null): string {
  if (seconds === null) return "Finalizing with AI…";
  if (seconds < 60) return `Est. ~${Math.max(1, Math.round(seconds))}s left`;
  const rest = Math.round(seconds % 60);
  return `Est. ~${Math.floor(seconds / 60)}m${rest ? ` ${rest}s` : ""} left`;
}

/** A scan takes minutes: this keeps its bar moving between reports, and never backwards. */
export function trackScan(
  totalPages: number,
  show: (progress: MenuScanProgress) => void,
  now: () => number = Date.now,
) {
  const startedAt = now();
  let stepStartedAt = startedAt;
  // A first guess of 24 seconds per page, so two pages give 51. expectToEndIn replaces it once the
  // dishes are counted.
  let estTotalSec = Math.max(18, totalPages * 24 + 3);
  let step: Step = { floor: 0, ceiling: 1, expectedMs: 0, lines: [] };
  let progress: MenuScanProgress = {
    stage: "prep",
    percent: 0,
    statusLine: "",
    pagesDone: 0,
    totalPages,
    dishesFound: 0,
    dishesEnriched: 0,
    elapsedSec: 0,
    estRemainingSec: null,
  };
  const elapsedSec = () => Math.floor((now() - startedAt) / 1000);

  function reportScanProgress(report: Partial<MenuScanProgress>) {
    const left = estTotalSec - elapsedSec();
    // A new object each time, so that show never gets one that changes later. The percent comes
    // after the spread report, so a lower value can't pull the bar back.
    progress = {
      ...progress,
      ...report,
      percent: Math.max(progress.percent, report.percent ?? 0),
      elapsedSec: elapsedSec(),
      estRemainingSec: left > 2 ? left : null,
    };
    show(progress);
  }

  return {
    reportScanProgress,
    beginStep(next: Step, report: Partial<MenuScanProgress>) {
      // The step has to be set before reporting, as the next tick reads it. The report is spread
      // last and so overrides the floor: preparation starts at 4 although its floor is 3.
      step = next;
      stepStartedAt = now();
      reportScanProgress({ percent: next.floor, statusLine: next.lines[0], ...report });
    },
    /** One line that stays until the next step. */
    say(statusLine: string, report: Partial<MenuScanProgress> = {}) {
      // Without replacing the lines, the next tick would bring back one of the step's own lines.
      // The start time stays, so the bar goes on from where it was.
      step = { ...step, lines: [statusLine] };
      reportScanProgress({ statusLine, ...report });
    },
    expectToEndIn(seconds: number) {
      // The estimate counts from the start of the scan, so the time already spent is added.
      estTotalSec = elapsedSec() + seconds;
    },
    tick() {
      const { floor, ceiling, expectedMs, lines } = step;
      const since = now() - stepStartedAt;
      // With no lines, as before the first step, this is undefined and the status line stays as it
      // was.
      const line = lines[Math.min(Math.floor(since / LINE_MS), lines.length - 1)];
      reportScanProgress({
        percent: easedStepPercent(floor, ceiling, since, expectedMs),
        ...(line && { statusLine: line }),
      });
    },
  };
}
export type ScanTracker = ReturnType<typeof trackScan>;
