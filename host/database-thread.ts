/*
 * Runs the engine in a worker thread and answers questions that come as messages, each a name from
 * `answers` and its arguments. The engine has to be open before the listener is attached, and the
 * last line then reports that it is ready. Answers carry no mark of their question, so the asker
 * can match them by order alone; notifications come between them in a shape of their own.
 */
import { parentPort, workerData } from "node:worker_threads";
import type { Caller, Result, Text } from "../backend/database";
import { openedBy, startEngine } from "../backend/embedded";
import { createTurns } from "../backend/turns";
import { durableFolder } from "./durable-folder";

// The thread of an embedded database. `threaded-database.ts` starts it and is the only one who asks.

const say = (answer: Answer) => parentPort?.postMessage(answer);

/**
 * The failure is told first, as plain data, and thrown again so that the thread doesn't go on
 * without an engine.
 */
const engine = await startEngine(durableFolder(workerData)).catch((error) => {
  say({ error: describe(error), isBroken: true });
  throw error;
});
const opened = openedBy(engine);
const turns = createTurns();

/** What can be asked. A transaction is a `begin`, what it consists of, and its end. */
const answers = {
  run: (caller: Caller, sql: string, params: Text[]) => opened.run(caller, sql, params),
  exec: (script: string) => opened.exec(script),
  async query(sql: string, params?: unknown[]): Promise<Result> {
    const { rows, affectedRows } = await engine.query<Record<string, unknown>>(sql, params);
    return { rows, affectedRows: affectedRows ?? 0 };
  },
  async commit() {
    // PostgreSQL answers a commit after a failed statement with ROLLBACK and no error. Unless that
    // is turned into one, the caller would take lost changes for saved.
    const [outcome] = await engine.exec("commit");
    if (outcome?.command === "ROLLBACK") throw new Error("An error had ended the transaction");
  },
  listen: (channel: string) => opened.listen(channel, (payload) => say({ channel, payload })),
  close: () => opened.close(),
};

export type Answers = typeof answers;
export type Question = [name: keyof Answers, ...details: unknown[]];
export type Answer =
  | { result: unknown }
  | { error: Record<string, unknown>; isBroken: boolean }
  | { channel: string; payload: string };

/** Between threads an error loses what PostgreSQL has added to it. */
function describe(error: unknown) {
  const { message, code, detail, hint, where, position } = error as Record<string, unknown>;
  return { message, code, detail, hint, where, position };
}

parentPort?.on("message", ([name, ...details]: Question) =>
  turns(async () => {
    try {
      const answer = answers[name] as (...details: unknown[]) => Promise<unknown>;
      const result = await answer(...details);
      say({ result: name === "listen" ? undefined : result });
    } catch (error) {
      // A breakage of the engine takes precedence over the error of the single question, and
      // `isBroken` tells the two cases apart.
      const breakage = opened.breakage();
      say({ error: describe(breakage ?? error), isBroken: Boolean(breakage) });
    }
  }),
);
say({ result: "open" });
