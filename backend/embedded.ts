import { PGlite, type PGliteOptions, protocol, type Transaction } from "@electric-sql/pglite";
import { pgcrypto } from "@electric-sql/pglite/contrib/pgcrypto";
import { type Database, ENTER_ROLE, type Query, roleSettings, type Text } from "./database";
import { PreparedStatements } from "./prepared";

const { parse, bind, execute, close, sync } = protocol.serialize;

// Shared memory is cleared at every start, byte by byte: the usual 128 MB take longer than all the rest.
// The system keeps files that are read often in its own cache anyway.
const SMALL_MEMORY = ["-c", "shared_buffers=32MB", "-c", "max_connections=5"];

/** Opens the embedded database: in memory, or in the place that `dataDir` names. */
export async function openEmbedded(options: PGliteOptions = {}): Promise<EmbeddedDatabase> {
  const { startParams = PGlite.defaultStartParams } = options;
  const engine = await PGlite.create({
    ...options,
    startParams: [...startParams, ...SMALL_MEMORY],
    extensions: { pgcrypto },
  });
  return { ...embeddedDatabase(engine), engine };
}

/**
 * For a database in memory that must open in a moment: most of the time would go into setting up buffers and
 * processes that it never uses, and memory needs no protection against half-written pages.
 */
export const IN_MEMORY: PGliteOptions = {
  startParams: [
    ...PGlite.defaultStartParams,
    ...[
      "shared_buffers=8MB",
      "wal_buffers=512kB",
      "max_connections=10",
      "max_wal_senders=0",
      "max_replication_slots=0",
      "full_page_writes=off",
    ].flatMap((setting) => ["-c", setting]),
  ],
};

export type EmbeddedDatabase = Database & { engine: PGlite };

function embeddedDatabase(engine: PGlite): Database {
  const prepared = new PreparedStatements();

  function statement(role: string, sql: string, values: Text[]): Uint8Array[] {
    const { name, isNew } = prepared.find(role, sql);
    const steps = [bind({ statement: name, values }), execute({})];
    return isNew ? [parse({ name, text: sql }), ...steps] : steps;
  }

  return {
    transaction: (work) => engine.transaction((transaction) => work(queryOf(transaction))),

    // The statements travel in one message, which PostgreSQL treats as one transaction.
    run: (caller, sql, params) =>
      engine._runExclusiveTransaction(async () => {
        const message = join([
          ...prepared.takeOutdated().map((name) => close({ type: "S", name })),
          ...statement("", ENTER_ROLE, roleSettings(caller)),
          ...statement(caller.role, sql, params),
          sync(),
        ]);
        const { messages } = await engine
          .execProtocol(message, { syncToFs: !caller.readOnly })
          .catch((error) => {
            prepared.forget(caller.role, sql);
            throw error;
          });
        const answer = messages.findIndex((message) => message.name === "commandComplete") + 1;
        return messages
          .slice(answer)
          .flatMap((message) =>
            "fields" in message && message.name === "dataRow" ? [message.fields as Text[]] : [],
          );
      }),

    exec: async (script) => {
      await engine.exec(script);
    },
    listen: (channel, onMessage) => engine.listen(channel, onMessage),
    close: () => engine.close(),
  };
}

function queryOf(transaction: Transaction): Query {
  return async (sql, params) => {
    const { rows, affectedRows } = await transaction.query<Record<string, unknown>>(sql, params);
    return { rows, affectedRows: affectedRows ?? 0 };
  };
}

function join(parts: Uint8Array[]): Uint8Array {
  const whole = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
  let offset = 0;
  for (const part of parts) {
    whole.set(part, offset);
    offset += part.length;
  }
  return whole;
}
