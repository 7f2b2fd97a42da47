import type { AuthError } from "./error";

export type Throttle = ReturnType<typeof createThrottle>;

/** Counts attempts by key, each key's from its first one on, and refuses those beyond a limit. */
export function createThrottle(windowMinutes: number, refusal: (wait: string) => AuthError) {
  const counts = new Map<string, { attempts: number; until: number }>();

  return {
    /** Counts an attempt under every key. Call it before the work, so that simultaneous guesses count too. */
    attempt(limits: Record<string, number>) {
      const now = Date.now();
      if (counts.size > 10_000) {
        for (const [key, { until }] of counts) if (until <= now) counts.delete(key);
      }
      for (const [key, limit] of Object.entries(limits)) {
        const count = counts.get(key);
        if (count && count.until > now && count.attempts >= limit) {
          throw refusal(describeWait(count.until - now));
        }
      }
      for (const key of Object.keys(limits)) {
        const count = counts.get(key);
        if (count && count.until > now) count.attempts++;
        else counts.set(key, { attempts: 1, until: now + windowMinutes * 60_000 });
      }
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
