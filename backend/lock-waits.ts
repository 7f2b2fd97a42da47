/** PostgreSQL's code for a lock that was waited for in vain. */
export const LOCKED = "55P03";

/** Texts of statements are few, unless somebody makes them up. */
const MOST_REMEMBERED = 500;

/**
 * While a table is locked, everybody who asks for it waits, and soon nobody is left to answer the rest. What has lately
 * waited in vain is likely to do so again: until one of its kind succeeds, such statements together take a quarter of the
 * places, and what comes on top of that is refused at once.
 */
export function createLockWaits(places: number) {
  const most = Math.max(1, Math.floor(places / 4));
  const suspects = new Set<string>();
  let waiting = 0;

  return async <T>(sql: string, work: () => Promise<T>): Promise<T> => {
    const isSuspect = suspects.has(sql);
    if (isSuspect && waiting >= most) {
      throw Object.assign(new Error("Others wait for this lock already"), { code: LOCKED });
    }
    if (isSuspect) waiting++;
    try {
      const result = await work();
      suspects.delete(sql);
      return result;
    } catch (error) {
      if ((error as { code?: string }).code === LOCKED && suspects.size < MOST_REMEMBERED) {
        suspects.add(sql);
      }
      throw error;
    } finally {
      if (isSuspect) waiting--;
    }
  };
}
