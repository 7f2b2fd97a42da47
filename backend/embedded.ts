import { PGlite, type PGliteOptions, protocol, type Transaction } from "@electric-sql/pglite";
import { pgcrypto } from "@electric-sql/pglite/contrib/pgcrypto";
import { type Database, ENTER_ROLE, type Query, roleSettings, type Text } from "./database";

const { parse, bind, execute, sync } = protocol.serialize;

/** Opens the embedded database: in memory, or in the place that `dataDir` names. */
export async function openEmbedded(options: PGliteOptions = {}): Promise<EmbeddedDatabase> {
  const engine = await PGlite.create({ ...options, extensions: { pgcrypto } });
  return { ...embeddedDatabase(engine), engine };
}

export type EmbeddedDatabase = Database & { engine: PGlite };

function embeddedDatabase(engine: PGlite): Database {
  return {
    transaction: (work) => engine.transaction((transaction) => work(queryOf(transaction))),

    // The statements travel in one message, which PostgreSQL treats as one transaction.
    run: (caller, sql, params) =>
      engine._runExclusiveTransaction(async () => {
        const { messages } = await engine.execProtocol(
          join([
            parse({ text: ENTER_ROLE }),
            bind({ values: roleSettings(caller) }),
            execute({}),
            parse({ text: sql }),
            bind({ values: params }),
            execute({}),
            sync(),
          ]),
          { syncToFs: !caller.readOnly },
        );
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
