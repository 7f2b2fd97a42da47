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

/**
 * The browser's other connections may have died with the first one: it keeps those for questions without cookies apart. And it
 * holds back what its cache might answer once the same question has been.
 */
const BESIDE: RequestInit = { credentials: "omit", cache: "no-store" };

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
 * reads is asked again beside it, a slow server ever more seldom. The first answer counts.
 */
export async function askUntilAnswered(
  server: Server,
  reading: Reading,
  ask: (how: RequestInit) => Promise<Response>,
): Promise<Response> {
  const question = {};
  const tries: AbortController[] = [];
  let answered: AbortController | undefined;
  let lastAt = 0;
  let watch: ReturnType<typeof setInterval> | undefined;

  async function askOnce() {
    const start = performance.now();
    lastAt = start;
    const own = new AbortController();
    const isAgain = tries.push(own) > 1;
    const response = await ask({ signal: own.signal, ...(isAgain && BESIDE) });
    answered ??= own;
    reading.tookMs = performance.now() - start;
    server.tookMs = reading.tookMs;
    server.heardAt = Math.max(server.heardAt, start);
    return response;
  }

  function seemsLost() {
    const patience = 2 ** (tries.length - 1) * patienceFor(reading, server);
    if (performance.now() - lastAt < patience) return false;
    const isTried = server.trial && server.trial !== question;
    return !isTried || server.heardAt >= lastAt + SAME_MOMENT_MS;
  }

  const giveUp = () => {
    for (const one of tries) one.abort(new DOMException("No answer", "TimeoutError"));
  };
  setTimeout(giveUp, PATIENCE_MS);
  try {
    return await new Promise<Response>((resolve, reject) => {
      const put = () => askOnce().then(resolve, reject);
      put();
      watch = setInterval(() => {
        if (!seemsLost()) return;
        server.trial ??= question;
        put();
      }, LOOK_MS);
    });
  } finally {
    clearInterval(watch);
    if (server.trial === question) server.trial = undefined;
    for (const one of tries) if (one !== answered) one.abort();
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
