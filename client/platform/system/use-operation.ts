/*
 * Runs one long asynchronous task and mirrors its progress in React state. `start` hands the task
 * two tools: `report` merges partial progress into the state, and `checkStop` throws once `stop`
 * was called, so a stop takes effect only where the task asks. A stop and a failure end alike,
 * with a log line, an error text and a toast, and the caller of `start` gets no rejection from the
 * task.
 */
import { useEffect, useRef, useState } from "react";
import { type BackupProgressStats, NO_STATS, type Progress } from "../../../database/backup";
import { showToast } from "../../core/toast";
import { logClockTime } from "./times";

const NOTHING = {
  running: false,
  percent: 0,
  phase: "",
  detail: "",
  stats: NO_STATS as BackupProgressStats,
  log: [] as string[],
  error: "",
};
/**
 * Counts the old lines kept when a new one is added, so the log can reach 251.
 */
const LINES_KEPT = 250;

type Work = {
  /** "Backup" or "Transfer", for the sentence that tells of a failure. */
  name: string;
  stopText: string;
  unknownFailure: string;
  begin: Progress;
  run: (tools: { report: (progress: Progress) => void; checkStop: () => void }) => Promise<void>;
};

/** One long piece of work with its progress, its log and a way to stop it. */
export function useOperation() {
  const [state, setState] = useState(NOTHING);
  const [elapsed, setElapsed] = useState(0);
  // A ref, because the running task must see the change at once and not the value of the render it
  // began in.
  const isStopped = useRef(false);

  useEffect(() => {
    if (!state.running) return;
    setElapsed(0);
    const timer = setInterval(() => setElapsed((seconds) => seconds + 1), 1000);
    return () => clearInterval(timer);
  }, [state.running]);

  function report({ stats, log, ...shown }: Progress) {
    // Figures merge one by one: a report of `rowsProcessed` alone leaves `tablesDone` as it was.
    setState((old) => ({
      ...old,
      ...shown,
      stats: stats ? { ...old.stats, ...stats } : old.stats,
      log: log ? [...old.log.slice(-LINES_KEPT), `[${logClockTime()}] ${log}`] : old.log,
    }));
  }

  async function start({ name, stopText, unknownFailure, begin, run }: Work) {
    // Must be cleared before the work begins, or an earlier stop would end the new run at its
    // first check.
    isStopped.current = false;
    setState((old) => ({ ...old, running: true, error: "", log: [] }));
    report(begin);
    const checkStop = () => {
      if (isStopped.current) throw new Error(stopText);
    };
    try {
      await run({ report, checkStop });
    } catch (failure) {
      const error = (failure as Error).message || unknownFailure;
      report({ log: `✕ ERROR: ${error}` });
      setState((old) => ({ ...old, error }));
      showToast(`${name} failed: ${error}`, "err");
    }
    setState((old) => ({ ...old, running: false }));
  }

  return {
    ...state,
    elapsed,
    start,
    stop: () => {
      isStopped.current = true;
    },
    clearError: () => setState((old) => ({ ...old, error: "" })),
    /** The figures of the last run stay until the next. */
    reset: () => setState((old) => ({ ...old, error: "", log: [], percent: 0 })),
  };
}
export type Operation = ReturnType<typeof useOperation>;
