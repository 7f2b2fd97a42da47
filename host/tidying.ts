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
  let isLooking = false;
  const look = async () => {
    if (isLooking) return;
    isLooking = true;
    await keepSmall(database).catch((error) => console.error("Tidying up:", error));
    isLooking = false;
  };
  const always = setInterval(look, LOOK_MS).unref();
  return () => {
    stopped.abort();
    clearInterval(always);
    clearInterval(nightly);
    clearTimeout(first);
  };
}

const LOOK_MS = 3_000;
/** An ordinary evening writes less than this in an hour. */
const MUCH_WRITTEN = 32_000_000;
/** Of a long text each two kilobytes are a row. */
const MANY_DEAD_ROWS = 5_000;

/**
 * Nor does it notice when much is written before the night: its log would grow until the disk is full, and so would a
 * table whose long records change again and again.
 */
export async function keepSmall(database: Database, muchWritten = MUCH_WRITTEN) {
  const ask = async (sql: string, values: unknown[]) =>
    (await database.transaction((query) => query(sql, values))).rows;
  const [much] = await ask(
    "select from pg_control_checkpoint() where pg_current_wal_lsn() - redo_lsn > $1",
    [muchWritten],
  );
  if (!much) return;
  const crowded = await ask(
    `select oid::regclass::text as name from pg_class
    where relkind in ('r', 't') and pg_stat_get_dead_tuples(oid) > $1 + pg_stat_get_live_tuples(oid) / 5`,
    [MANY_DEAD_ROWS],
  );
  // To give the room back to the disk would take a hundred times as long, and it is needed again at once.
  for (const { name } of crowded) await vacuum(database, "truncate false", name);
  await database.exec("checkpoint");
}

/** A table that can't be cleaned keeps neither the others nor the log from it. */
async function vacuum(database: Database, how: string, table: unknown) {
  await database
    .exec(`vacuum (${how}) ${table}`)
    .catch((error) => console.error(`Tidying up ${table}:`, error.message));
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
    await vacuum(database, "analyze", name);
    const pause = performance.now() - start;
    await new Promise((resolve) => setTimeout(resolve, pause).unref());
  }
  // Then no guest waits for it, and the next start has little to read in the log.
  if (!stopped?.aborted) await database.exec("checkpoint");
}
