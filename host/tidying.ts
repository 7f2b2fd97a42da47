import type { Database } from "../backend/database";

/**
 * A server cleans its tables and counts their rows by itself. The embedded database waits to be told: every night, and
 * ten minutes after the start, for computers that sleep at night. Before, people are signing in. Answers how to stop it.
 */
export function keepTidy(database: Database) {
  const stopped = new AbortController();
  const work = () => {
    tidy(database, stopped.signal).catch((error) => console.error("Tidying up:", error));
  };
  const nightly = setInterval(() => new Date().getHours() === 5 && work(), 3_600_000).unref();
  const first = setTimeout(work, 600_000).unref();
  return () => {
    stopped.abort();
    clearInterval(nightly);
    clearTimeout(first);
  };
}

/**
 * The embedded database does one thing at a time, and all tables together take it seconds. So whoever wants to sign in
 * or to sell gets a turn after each of them.
 */
export async function tidy(database: Database, stopped?: AbortSignal) {
  const { rows } = await database.transaction((query) =>
    query(
      "select oid::regclass::text as name from pg_class where relkind = 'r' and relpersistence = 'p'",
    ),
  );
  for (const { name } of rows) {
    if (stopped?.aborted) return;
    const start = performance.now();
    await database.exec(`vacuum (analyze) ${name}`);
    const pause = performance.now() - start;
    await new Promise((resolve) => setTimeout(resolve, pause).unref());
  }
  // Then no guest waits for it, and the next start has little to read in the log.
  if (!stopped?.aborted) await database.exec("checkpoint");
}
