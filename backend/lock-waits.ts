/** PostgreSQL's code for a lock that was waited for in vain. */
export const LOCKED = "55P03";

/** Texts of statements are few, unless somebody makes them up. */
const MOST_REMEMBERED = 500;
/** What fewer senders have waited for may be a lock on rows of their own. */
const EVERYBODY = 3;

/**
 * While a table is locked, everybody who asks for it waits, and soon nobody is left to answer the rest. What has lately
 * waited in vain is likely to do so again: until one of its kind succeeds, such statements together take a quarter of the
 * places, and what comes on top of that is refused at once. Whoever holds up only himself is the only one refused.
 */
export function createLockWaits(places: number) {
  const most = Math.max(1, Math.floor(places / 4));
  const suspects = new Map<string, Set<string>>();
  let waiting = 0;

  return async <T>(sql: string, sender: string, work: () => Promise<T>): Promise<T> => {
    const losers = suspects.get(sql);
    const isSuspect = losers !== undefined && (losers.size >= EVERYBODY || losers.has(sender));
    if (isSuspect && waiting >= most) {
      throw Object.assign(new Error("Others wait for this lock already"), { code: LOCKED });
    }
    if (isSuspect) waiting++;
    try {
      const result = await work();
      const known = suspects.get(sql);
      if (known && known.size >= EVERYBODY) known.clear();
      known?.delete(sender);
      if (known?.size === 0) suspects.delete(sql);
      return result;
    } catch (error) {
      if ((error as { code?: string }).code === LOCKED && suspects.size < MOST_REMEMBERED) {
        suspects.set(sql, (suspects.get(sql) ?? new Set()).add(sender));
      }
      throw error;
    } finally {
      if (isSuspect) waiting--;
    }
  };
}
