import type { Share } from "../shares";

type Limits = Record<string, number>;

/**
 * Counts attempts by key and refuses those beyond a limit. What was counted wears off steadily, a whole limit
 * within the window: whoever mistyped need not wait for its end, and who goes on guessing gains nothing by it.
 * The database counts, so that all hosts before it count together.
 *
 * `isGuess`: nothing is written after a wrong one, so the count itself has to be on the disk before anybody hears whether
 * it was right. Whoever makes the database stop gains nothing by it. Other counts get there with what they let through.
 */
export function createThrottle(
  database: Share,
  name: string,
  windowMinutes: number,
  refusal: (wait: string) => Error,
  isGuess = false,
) {
  /** Answers for how many minutes the fullest key refuses; then nothing was counted. */
  async function count(limits: Limits, attempts: number, mayRefuse = false, share = database) {
    const named = Object.entries(limits).map(([key, limit]) => [`${name} ${key}`, limit]);
    const { rows } = await share.transaction((query) =>
      query(
        `select auth.count_attempts($1::jsonb, $2, $3, $4) as minutes, set_config('synchronous_commit', $5, true)`,
        [
          JSON.stringify(Object.fromEntries(named)),
          attempts,
          windowMinutes,
          mayRefuse,
          isGuess && attempts > 0 ? "on" : "off",
        ],
      ),
    );
    return Number(rows[0]?.minutes);
  }

  return {
    /** Counts without refusing. */
    count: (limits: Limits) => count(limits, 1),
    isFull: async (key: string, limit: number) => (await count({ [key]: limit }, 0, true)) > 0,
    /**
     * Counts an attempt under every key. Call it before the work, so that simultaneous guesses count too. Where anybody
     * can have it counted without end, it happens in his own `share`.
     */
    async attempt(limits: Limits, attempts = 1, share?: Share) {
      const minutes = await count(limits, attempts, true, share);
      if (minutes > 0) throw refusal(describeWait(minutes));
    },
    /** Takes back one attempt, because it turned out to be honest. */
    forgive: (limits: Limits) => count(limits, -1),
  };
}

function describeWait(minutes: number) {
  const whole = Math.ceil(minutes);
  return whole === 1 ? "a minute" : `${whole} minutes`;
}
