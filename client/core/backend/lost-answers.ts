import type { PostgrestClient } from "@supabase/postgrest-js";
import type { Query, QueryOptions } from "@tanstack/react-query";

/** Longer than the server itself takes for anything. */
export const PATIENCE_MS = 60_000;
/** Whoever waits for a new order sees it within ten seconds, even if his page first asks five seconds after it. */
const SHORTEST_MS = 4_500;
const LOOK_MS = 250;
/** What is asked at the same moment is answered in any order. */
const SAME_MOMENT_MS = 1000;
/** A server that has become slow isn't asked again before it takes so many times as long as for its last answer. */
const SLOWER = 4;
/** What is read again so often is small, and answered at once. */
const OFTEN_MS = 20_000;

/** A list that the page keeps, and how long the server thought about it the last time. */
type Reading = { list: Query; tookMs?: number };
export type Question = RequestInit & { reading?: Reading };

const readings = new WeakMap<Query, Reading>();
let current: Reading | undefined;

/** What a server's answers have shown: how long it thinks, and that it has heard all that was asked by then. */
export class Server {
  tookMs = 0;
  heardAt = 0;
  /** Of all questions without an answer one is put again, to find out whether the server is slow or hasn't heard them. */
  trial?: object;
}

/** For the cache of a page: whatever a list asks while it is read is known as its question. */
export const readingsAreKnown: QueryOptions["behavior"] = {
  onFetch(context, list) {
    const read = context.fetchFn;
    context.fetchFn = () => {
      current = readings.get(list) ?? { list };
      readings.set(list, current);
      try {
        return read();
      } finally {
        current = undefined;
      }
    };
  },
};

/** A client takes its `fetch` for each question when that is put, and sends it later. */
export function tellReadings(client: PostgrestClient) {
  const ask = client.fetch ?? fetch;
  Object.defineProperty(client, "fetch", {
    get() {
      const reading = current;
      if (!reading) return ask;
      return (address: string, init: RequestInit) => {
        const question: Question = { ...init, reading };
        return ask(address, question);
      };
    },
  });
}

/**
 * A Wi-Fi can lose an answer without a word, and the list that waits for it would miss all that happens meanwhile. What only
 * reads is asked again, a slow server ever more seldom.
 */
export async function askUntilAnswered(
  server: Server,
  reading: Reading,
  ask: (how: RequestInit) => Promise<Response>,
): Promise<Response> {
  const question = {};
  for (let times = 1; ; times *= 2) {
    const silence = new AbortController();
    const giveUp = () => silence.abort(new DOMException("No answer", "TimeoutError"));
    const start = performance.now();
    const waited = () => performance.now() - start;
    const watch = setInterval(() => {
      if (waited() < times * patienceFor(reading, server)) return;
      const isTried = server.trial && server.trial !== question;
      if (isTried && server.heardAt < start + SAME_MOMENT_MS) return;
      server.trial ??= question;
      giveUp();
    }, LOOK_MS);
    const end = setTimeout(giveUp, PATIENCE_MS);
    try {
      // The browser's other connections may have died with this one. It keeps those for questions without cookies apart.
      const credentials = times > 1 ? "omit" : "same-origin";
      const response = await ask({ signal: silence.signal, credentials });
      reading.tookMs = waited();
      server.tookMs = reading.tookMs;
      server.heardAt = Math.max(server.heardAt, start);
      if (server.trial === question) server.trial = undefined;
      return response;
    } catch (error) {
      clearTimeout(end);
      if (silence.signal.aborted && waited() < PATIENCE_MS) continue;
      if (server.trial === question) server.trial = undefined;
      throw error;
    } finally {
      clearInterval(watch);
    }
  }
}

/** Nobody knows how long the first answer of a report takes. */
function patienceFor({ list, tookMs }: Reading, server: Server) {
  const expectedMs = Math.max(server.tookMs, tookMs ?? (isUrgent(list) ? 0 : PATIENCE_MS));
  return Math.min(Math.max(SHORTEST_MS, SLOWER * expectedMs), PATIENCE_MS);
}

/** What the change feed alone keeps fresh says so itself. */
const isUrgent = (list: Query) =>
  list.meta?.isUrgent ||
  list.observers.some(({ options: { refetchInterval: pause } }) => {
    const ms = typeof pause === "function" ? pause(list) : pause;
    return ms && ms <= OFTEN_MS;
  });
