import { PGlite, type PGliteOptions, protocol, type Transaction } from "@electric-sql/pglite";
import { pgcrypto } from "@electric-sql/pglite/contrib/pgcrypto";
import type { Database, Query, Row, Text } from "./database";
import { engineError } from "./disk-full";
import { breakage, stopAtBreakage } from "./engine-breakage";
import { type Files, filesystemOf } from "./image";
import { PreparedStatements } from "./prepared";
import { type Opened, reopening } from "./reopening";

// Shared memory is cleared at every start, byte by byte: the usual 128 MB take longer than all the rest.
// The system keeps files that are read often in its own cache anyway.
const SMALL_MEMORY = ["-c", "shared_buffers=32MB", "-c", "max_connections=5"];
// An update touches every table in one transaction, which has to remember them all.
const WIDE_TRANSACTIONS = ["-c", "max_locks_per_transaction=2048"];

/**
 * Opens the embedded database: in memory, or in the place that `fs` names. From there it is opened again when
 * its engine fails.
 */
export async function openEmbedded(options: PGliteOptions = {}): Promise<EmbeddedDatabase> {
  let engine: PGlite | undefined;
  const database = await reopening(async () => {
    if (engine && !options.fs) throw new Error("The database is lost: it lay nowhere else");
    engine = await startEngine(options);
    return openedBy(engine);
  });
  return {
    ...database,
    get engine() {
      return engine as PGlite;
    },
  };
}

export async function startEngine(options: PGliteOptions) {
  const [mode = "", ...settings] = options.startParams ?? PGlite.defaultStartParams;
  let lastWords = "";
  const engine = await PGlite.create({
    extensions: { pgcrypto },
    ...options,
    // PostgreSQL says why it can't go on. Of its engine one hears only that.
    onStderr(line) {
      const [, kind, words = ""] = /\b(PANIC|FATAL|DETAIL): +(.*)/.exec(line) ?? [];
      if (kind === "DETAIL") lastWords &&= `${lastWords}: ${words}`;
      else if (kind) lastWords = words;
      return false;
    },
    startParams: [mode, ...SMALL_MEMORY, ...WIDE_TRANSACTIONS, ...settings],
  }).catch((error) => {
    throw lastWords ? engineError(lastWords) : error;
  });
  stopAtBreakage(engine, (error) => (lastWords ? engineError(lastWords) : error));
  return engine;
}

/**
 * For a database in memory that must open in a moment and stay small: it needs no protection against
 * half-written pages, and its log no space ahead.
 */
export const IN_MEMORY: PGliteOptions = {
  startParams: [
    ...PGlite.defaultStartParams,
    ...[
      "shared_buffers=2MB",
      "wal_buffers=64kB",
      "autovacuum_worker_slots=1",
      "max_locks_per_transaction=1024",
      "max_pred_locks_per_transaction=10",
      "serializable_buffers=16",
      "multixact_member_buffers=16",
      "io_max_concurrency=1",
      "max_wal_senders=0",
      "max_replication_slots=0",
      "full_page_writes=off",
      "wal_init_zero=off",
    ].flatMap((setting) => ["-c", setting]),
  ],
};

/**
 * For a new database that is to become an image: small log files keep it small and quick to save from. The engine
 * that creates it would take a hundred megabytes more than it needs.
 */
export const FOR_IMAGE: PGliteOptions = {
  initDbStartParams: ["--wal-segsize=1", "--set", "shared_buffers=1MB"],
};

/**
 * Opens a database in memory from an image. That brings pgcrypto along: made ready ahead of its first use,
 * the extension would take longer than all the rest.
 */
export const openImage = (files: Files | Promise<Files>, options: PGliteOptions = {}) =>
  openEmbedded({ ...IN_MEMORY, ...options, extensions: {}, fs: filesystemOf(files) });

/** `engine` is the one at work now: when it fails, another takes its place. */
export type EmbeddedDatabase = Database & { readonly engine: PGlite };

export function openedBy(engine: PGlite): Opened {
  const prepared = new PreparedStatements(protocol.serialize);

  return {
    transaction: (work) => engine.transaction((transaction) => work(queryOf(transaction))),

    async run(caller, sql, params) {
      const { messages } = await engine
        // Others may be using the engine itself.
        ._runExclusiveTransaction(() =>
          engine.execProtocol(prepared.message(caller, sql, params), {
            syncToFs: !caller.readOnly,
          }),
        )
        .catch((error) => {
          prepared.forget(caller.role, sql);
          throw error;
        });
      // What comes before is the answer to taking on the role.
      const answer = messages.findIndex((message) => message.name === "commandComplete") + 1;
      return messages
        .slice(answer)
        .flatMap((message) =>
          "fields" in message && message.name === "dataRow" ? [message.fields as Text[]] : [],
        );
    },

    async exec(script) {
      try {
        const results = await engine.exec(script);
        return (results.findLast(({ rows }) => rows.length)?.rows ?? []) as Row[];
      } finally {
        // Everybody's next requests would take part in it.
        await engine.exec("rollback").catch(() => undefined);
      }
    },
    listen: (channel, onMessage) => engine.listen(channel, onMessage),
    close: () => engine.close(),
    breakage: () => breakage(engine),
  };
}

function queryOf(transaction: Transaction): Query {
  return async (sql, params) => {
    const { rows, affectedRows } = await transaction.query<Record<string, unknown>>(sql, params);
    return { rows, affectedRows: affectedRows ?? 0 };
  };
}
