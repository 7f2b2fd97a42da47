import type { AuthError } from "./error";

export type Throttle = ReturnType<typeof createThrottle>;

/**
 * Counts attempts by key and refuses those beyond a limit. What was counted wears off steadily, a whole limit
 * within the window: whoever mistyped need not wait for its end, and who goes on guessing gains nothing by it.
 */
export function createThrottle(windowMinutes: number, refusal: (wait: string) => AuthError) {
  const counts = new Map<string, { attempts: number; limit: number; at: number }>();
  const windowMs = windowMinutes * 60_000;

  function countOf(key: string) {
    const count = counts.get(key);
    if (!count) return 0;
    return Math.max(0, count.attempts - ((Date.now() - count.at) * count.limit) / windowMs);
  }

  /** How much of an attempt is beyond the limit. */
  const excess = (key: string, limit: number) => Math.max(0, countOf(key) + 1 - limit);

  /** Counts without refusing. */
  function count(limits: Record<string, number>) {
    if (counts.size > 10_000)
      for (const key of counts.keys()) if (!countOf(key)) counts.delete(key);
    for (const [key, limit] of Object.entries(limits)) {
      counts.set(key, { attempts: Math.min(countOf(key) + 1, limit), limit, at: Date.now() });
    }
  }

  return {
    count,
    isFull: (key: string, limit: number) => excess(key, limit) > 0,
    /** Counts an attempt under every key. Call it before the work, so that simultaneous guesses count too. */
    attempt(limits: Record<string, number>) {
      for (const [key, limit] of Object.entries(limits)) {
        const tooMuch = excess(key, limit);
        if (tooMuch) throw refusal(describeWait((tooMuch * windowMs) / limit));
      }
      count(limits);
    },
    /** Takes back one attempt, because it turned out to be honest. */
    forgive(limits: Record<string, number>) {
      for (const key of Object.keys(limits)) {
        const count = counts.get(key);
        if (count) count.attempts--;
      }
    },
  };
}

function describeWait(milliseconds: number) {
  const minutes = Math.ceil(milliseconds / 60_000);
  return minutes === 1 ? "a minute" : `${minutes} minutes`;
}
