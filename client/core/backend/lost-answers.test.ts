/*
 * Runs lists of a query cache against a simulated server on fake time, and counts what reaches it.
 * Each answer carries the number of its question, so a list's data tells when it was asked.
 * `tellReadings` on the client and `readingsAreKnown` on the cache work only together: without
 * either, a question is sent once and waited for.
 */
import { PostgrestClient } from "@supabase/postgrest-js";
import { environmentManager, QueryClient, QueryObserver } from "@tanstack/react-query";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { readingsAreKnown, tellReadings } from "./lost-answers";
import { wordLostConnection } from "./lost-connection";

// Else this would count as a server, where no list is read again by itself.
environmentManager.setIsServer(() => false);
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const NEVER = Number.POSITIVE_INFINITY;
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

/** A server that needs some seconds for each answer, which then tells how often it was asked. */
function startServer() {
  const server = { needs: 0.1, asked: 0 };
  const ask: typeof fetch = (_, init) =>
    new Promise((answer, refuse) => {
      const number = ++server.asked;
      init?.signal?.addEventListener("abort", () => refuse(init.signal?.reason));
      // The delay is read when the question arrives, so a later change of `needs` leaves earlier
      // questions as they were. An infinite delay can't go to `setTimeout`, which would fire
      // almost at once.
      if (server.needs !== NEVER) {
        setTimeout(() => answer(Response.json(number)), server.needs * 1000);
      }
    });
  const fetch = wordLostConnection(ask);
  return { server, client: new PostgrestClient("http://till.example/rest/v1", { fetch }) };
}

function openLists(client: PostgrestClient, count: number, refetchInterval?: number) {
  const cache = new QueryClient({ defaultOptions: { queries: { behavior: readingsAreKnown } } });
  return Array.from({ length: count }, (_, number) => {
    const list = new QueryObserver(cache, {
      queryKey: ["orders", number],
      // `rpc` has to be called before any `await`: the list counts as being read only while this
      // function runs synchronously.
      queryFn: async () => (await client.rpc("open_orders").throwOnError()).data as number,
      refetchInterval,
    });
    list.subscribe(() => {});
    return () => list.getCurrentResult().data ?? 0;
  });
}

test.each([0, 4.05, 30])(
  "answers that get lost after %d seconds keep nobody from what is new",
  async (after) => {
    const { server, client } = startServer();
    tellReadings(client);
    if (!after) server.needs = NEVER;
    const lists = openLists(client, 7, 4000);
    await pass(after);
    server.needs = NEVER;
    await pass(4);
    server.needs = 0.1;
    const before = server.asked;
    await pass(6);
    // A number above `before` belongs to a question put after the server had recovered.
    for (const shown of lists) expect(shown()).toBeGreaterThan(before);
  },
);

test.each([8, 15])(
  "a server that needs %d seconds isn't asked more often for it",
  async (needs) => {
    // The patient client never learns of readings and so repeats nothing; its count is the measure
    // for the other.
    const asked = async (isFresh: boolean, isPatient: boolean) => {
      const { server, client } = startServer();
      if (!isPatient) tellReadings(client);
      if (isFresh) server.needs = needs;
      openLists(client, 7, 4000);
      await pass(10);
      server.needs = needs;
      await pass(80);
      return server.asked;
    };
    for (const isFresh of [true, false]) {
      // With 15 seconds, one of the seven lists asks again after 4.5 and, its patience doubled to
      // 9, after 13.5: two questions more. The other six hold back while that trial is open.
      expect(await asked(isFresh, false)).toBeLessThanOrEqual((await asked(isFresh, true)) + 2);
    }
  },
);

test.each([6, 50])("what a server needs %d seconds for is there then", async (needs) => {
  const { server, client } = startServer();
  tellReadings(client);
  server.needs = needs;
  const [shown] = openLists(client, 1, 4000);
  // Repeating doesn't call off the first question, so its answer still counts, at 50 seconds as
  // well as at 6.
  await pass(needs + 0.1);
  expect(shown?.()).toBeGreaterThan(0);
});

test("a report takes its time, and what writes is sent once", async () => {
  const { server, client } = startServer();
  tellReadings(client);
  server.needs = 50;
  const [report] = openLists(client, 1);
  // Put outside any list, this has no reading and is never repeated. The report has no interval,
  // so its patience is the full 60 seconds.
  const written = client.rpc("pay_order").then(({ status }) => status);
  await pass(51);
  expect(report?.()).toBeGreaterThan(0);
  expect(await written).toBe(200);
  expect(server.asked).toBe(2);
});
