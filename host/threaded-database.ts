import { Worker } from "node:worker_threads";
import {
  type Caller,
  claimsOf,
  type Database,
  longestFor,
  type Result,
  type Text,
} from "../backend/database";
import { type Opened, reopening } from "../backend/reopening";
import type { Answer, Question } from "./database-thread";
import { requireRoomToOpen, watchDisk } from "./disk";

const resolve = (name: string) => JSON.stringify(import.meta.resolve(name));

/**
 * A thread doesn't inherit the loader that takes this program's TypeScript. The engine needs none: loaded before, it is
 * spared a second of rewriting at every start.
 */
const PROGRAM = `(async () => {
  await import(${resolve("@electric-sql/pglite")});
  const loader = await import(${resolve("tsx/esm/api")});
  loader.register();
  await import(${resolve("./database-thread.ts")});
})();`;

/**
 * Whoever held up everybody with a request that took too long has less time for the next, as have those who work with
 * him: an owner has as many accounts as he likes. To stop one costs everybody seconds, too, so it isn't less still.
 */
const LONGEST_AGAIN_MS = 5_000;
const REMEMBERED_MS = 15 * 60_000;

/**
 * The embedded database of a folder, in a thread of its own: pages and the other environment are served while it
 * works, and a request that never comes to an end can be stopped.
 */
export function openThreadedDatabase(folder: string): Promise<Database> {
  const patience = new Patience();
  const disk = watchDisk(folder);
  return reopening(() => startThread(folder, patience, disk));
}

/** How long each may keep the database busy. */
class Patience {
  private losses: { who: string[]; at: number }[] = [];

  limitFor(caller: Caller) {
    if (!this.losses.length) return longestFor(caller);
    this.losses = this.losses.filter(({ at }) => performance.now() - at < REMEMBERED_MS);
    const names = namesOf(caller);
    const hasLost = this.losses.some(({ who }) => who.some((name) => names.includes(name)));
    return Math.min(longestFor(caller), hasLost ? LONGEST_AGAIN_MS : Number.POSITIVE_INFINITY);
  }
  lose(caller: Caller) {
    this.losses.push({ who: namesOf(caller), at: performance.now() });
  }
}

/** Who works for no company is known by his address, as guests are. Behind one router there may be several companies. */
function namesOf(caller: Caller) {
  const { sub, company } = claimsOf(caller);
  const names = [sub, company ?? (caller.sender && `${caller.role} at ${caller.sender}`)];
  return names.filter((name) => name !== undefined);
}

type Disk = ReturnType<typeof watchDisk>;
/** PostgreSQL's code for a write in a transaction that may only read. */
const WRITES_REFUSED = "25006";

type Waiting = { resolve(result: unknown): void; reject(error: unknown): void };

async function startThread(folder: string, patience: Patience, disk: Disk): Promise<Opened> {
  requireRoomToOpen(folder);
  const thread = new Worker(PROGRAM, {
    eval: true,
    workerData: folder,
    // So PostgreSQL notices by itself, and in good order, when something is nested too deeply.
    resourceLimits: { stackSizeMb: 64 },
  });
  const waiting: Waiting[] = [];
  let breakage: unknown;

  async function stop(reason: Error) {
    breakage ??= reason;
    // Until it has ended, it may still be writing.
    await thread.terminate();
    for (const { reject } of waiting.splice(0)) reject(breakage);
  }
  thread.on("error", stop);
  thread.on("exit", () => stop(new Error("The thread of the database has ended")));
  thread.on("message", (answer: Answer) => {
    if ("channel" in answer) return listeners.get(answer.channel)?.(answer.payload);
    if ("error" in answer) {
      const error = Object.assign(new Error(String(answer.error.message)), answer.error);
      return answer.isBroken ? stop(error) : waiting.shift()?.reject(error);
    }
    waiting.shift()?.resolve(answer.result);
  });
  const listeners = new Map<string, (payload: string) => void>();

  const nextAnswer = <T>() =>
    new Promise<T>((resolve, reject) => {
      if (breakage) reject(breakage);
      else waiting.push({ resolve: resolve as Waiting["resolve"], reject });
    });
  function ask<T>(...question: Question) {
    const answer = nextAnswer<T>();
    thread.postMessage(question);
    return answer;
  }
  await nextAnswer();

  return {
    async transaction(work) {
      await ask("query", "begin");
      try {
        const result = await work((sql, params) => ask<Result>("query", sql, params));
        await ask("commit");
        return result;
      } catch (error) {
        if (!breakage) await ask("query", "rollback");
        throw error;
      }
    },
    async run(caller, sql, params) {
      const limit = patience.limitFor(caller);
      const timer = setTimeout(() => {
        patience.lose(caller);
        const reason = new Error(`A request took longer than ${limit / 1000} seconds: ${sql}`);
        // As PostgreSQL itself says it.
        stop(Object.assign(reason, { code: "57014" }));
      }, limit);
      // On a full disk screens go on reading, also by functions of which nobody can tell whether they write.
      const isFull = !caller.readOnly && disk.isFull();
      try {
        return await ask<Text[][]>(
          "run",
          isFull ? { ...caller, readOnly: true } : caller,
          sql,
          params,
        );
      } catch (error) {
        throw isFull && (error as { code?: string }).code === WRITES_REFUSED ? disk.error() : error;
      } finally {
        clearTimeout(timer);
      }
    },
    exec: (script) => ask("exec", script),
    listen(channel, onMessage) {
      listeners.set(channel, onMessage);
      return ask("listen", channel);
    },
    async close() {
      await ask("close");
      await thread.terminate();
    },
    breakage: () => breakage,
  };
}
