import { PGlite, type PGliteOptions, protocol, type Transaction } from "@electric-sql/pglite";
import { pgcrypto } from "@electric-sql/pglite/contrib/pgcrypto";
import type { Database, Query, Text } from "./database";
import { breakage, stopAtBreakage } from "./engine-breakage";
import { type Files, filesystemOf } from "./image";
import { PreparedStatements } from "./prepared";
import { createTurns } from "./turns";

// Shared memory is cleared at every start, byte by byte: the usual 128 MB take longer than all the rest.
// The system keeps files that are read often in its own cache anyway.
const SMALL_MEMORY = ["-c", "shared_buffers=32MB", "-c", "max_connections=5"];

/**
 * Opens the embedded database: in memory, or in the place that `fs` names. From there it is opened again when
 * its engine fails.
 */
export async function openEmbedded(options: PGliteOptions = {}): Promise<EmbeddedDatabase> {
  const [mode = "", ...settings] = options.startParams ?? PGlite.defaultStartParams;
  const open = async () => {
    const engine = await PGlite.create({
      extensions: { pgcrypto },
      ...options,
      startParams: [mode, ...SMALL_MEMORY, ...settings],
    });
    stopAtBreakage(engine);
    return engine;
  };
  return embeddedDatabase(await open(), open);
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
      "max_locks_per_transaction=256",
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
 * For a new database that is to become an image: small log files keep it small and quick to save from, and
 * checksums would guard it against a disk that it never lies on.
 */
export const FOR_IMAGE: PGliteOptions = {
  initDbStartParams: ["--wal-segsize=1", "--no-data-checksums"],
};

/**
 * Opens a database in memory from an image. That brings pgcrypto along: made ready ahead of its first use,
 * the extension would take longer than all the rest.
 */
export const openImage = (files: Files | Promise<Files>, options: PGliteOptions = {}) =>
  openEmbedded({ ...IN_MEMORY, ...options, extensions: {}, fs: filesystemOf(files) });

/** `engine` is the one at work now: when it fails, another takes its place. */
export type EmbeddedDatabase = Database & { readonly engine: PGlite };

type Listener = { channel: string; onMessage: (payload: string) => void };

function embeddedDatabase(first: PGlite, open: () => Promise<PGlite>): EmbeddedDatabase {
  let engine = first;
  let prepared = new PreparedStatements(protocol.serialize);
  const listeners = new Set<Listener>();
  const turns = createTurns();

  /** One after the other. Who waits while the engine fails is served by the next one and notices nothing. */
  function inTurn<T>(work: () => Promise<T>): Promise<T> {
    return turns(async () => {
      await reopenIfBroken();
      return work().catch((error) => {
        if (!breakage(engine)) throw error;
        // Whoever comes next shouldn't have to wait for the opening.
        turns(reopenIfBroken).catch((reason) => console.error(reason));
        throw new Error("The connection to the database broke", { cause: error });
      });
    });
  }

  /** As after a power cut, PostgreSQL finds all that was committed in its log. */
  async function reopenIfBroken() {
    if (!breakage(engine)) return;
    console.error("The database failed and is opened again:", breakage(engine));
    engine = await open();
    prepared = new PreparedStatements(protocol.serialize);
    for (const { channel, onMessage } of listeners) {
      await engine.listen(channel, onMessage);
      onMessage("");
    }
  }

  return {
    get engine() {
      return engine;
    },

    transaction: (work) =>
      inTurn(() => engine.transaction((transaction) => work(queryOf(transaction)))),

    run: (caller, sql, params) =>
      inTurn(async () => {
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
      }),

    exec: (script) =>
      inTurn(async () => {
        await engine.exec(script);
      }),

    async listen(channel, onMessage) {
      const listener = { channel, onMessage };
      await inTurn(() => engine.listen(channel, onMessage));
      listeners.add(listener);
      return () =>
        inTurn(async () => {
          listeners.delete(listener);
          await engine.unlisten(channel, onMessage);
        });
    },

    close: () => inTurn(() => engine.close()),
  };
}

function queryOf(transaction: Transaction): Query {
  return async (sql, params) => {
    const { rows, affectedRows } = await transaction.query<Record<string, unknown>>(sql, params);
    return { rows, affectedRows: affectedRows ?? 0 };
  };
}
