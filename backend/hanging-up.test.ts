/*
 * Checks what becomes of requests whose sender hangs up while they wait: reads drop out before the
 * database sees them, writes are carried out to the last. One back end with one table serves all
 * cases. `askAndHangUp` holds the database's `run` until the line is cut; then either its count or
 * the rows left in `visits` are compared.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "./testing";

let host: TestBackend;
beforeAll(async () => {
  host = await openTestBackend();
  await host.sql("create table visits (place text)");
  await host.sql("grant select, insert on visits to authenticated");
  // The tests tell the two apart by `stable` and `volatile`, not by the method: both are asked by
  // POST, yet only the first may be given up.
  for (const [name, does, kind] of [
    ["count_visits", "select count(*) from visits", "stable"],
    ["visit", "insert into visits values ('function') returning 1::bigint", "volatile"],
  ]) {
    await host.sql(
      `create function ${name}() returns bigint language sql ${kind} as $$ ${does} $$`,
    );
  }
  await host.sql("grant execute on function count_visits, visit to authenticated");
  await host.sql("notify pgrst");
  const client = await host.as("waiter");
  // Nothing tells when the notification has taken effect, so the call is repeated until it
  // succeeds.
  await vi.waitFor(() => client.rpc("count_visits").throwOnError());
});
afterAll(() => host.close());

const token = () => host.backend.tokens.sign({ role: "authenticated" }, 3600);

/** Asks from one place, all at once, and hangs up as the first questions reach the database. Answers how many did. */
async function askAndHangUp(method: string, path: string, body?: string) {
  const line = new AbortController();
  const hungUp = new Promise((resolve) => line.signal.addEventListener("abort", resolve));
  // Taken before the spy is in place, or the held calls would end in the mock again.
  const run = host.database.run;
  const reached = vi.spyOn(host.database, "run").mockImplementation(async (...question) => {
    // Without this wait quick answers would make room for the next questions before the line is
    // cut, and the count would say nothing.
    await hungUp;
    return run(...question);
  });
  const headers = { apikey: token() };
  const ask = () =>
    host.backend.fetch(
      new Request(`http://pos.test${path}`, { method, body, headers, signal: line.signal }),
      { address: "10.0.0.9" },
    );
  const answers = Array.from({ length: 50 }, ask);
  await vi.waitFor(() => expect(reached).toHaveBeenCalled());
  line.abort();
  await Promise.all(answers);
  const { length } = reached.mock.calls;
  reached.mockRestore();
  return length;
}

test.each<[string, string, string?]>([
  ["GET", "/rest/v1/visits"],
  ["HEAD", "/rest/v1/visits"],
  ["GET", "/rest/v1/rpc/count_visits"],
  ["POST", "/rest/v1/rpc/count_visits", "{}"],
  ["POST", "/storage/v1/object/list/menu-images", "{}"],
])("what only reads is given up with its sender's connection: %s %s", async (...request) => {
  expect(await askAndHangUp(...request)).toBeLessThan(20);
});

test("what writes is finished, whoever has hung up", async () => {
  await askAndHangUp("POST", "/rest/v1/visits", '{"place":"table"}');
  await askAndHangUp("POST", "/rest/v1/rpc/visit", "{}");
  // Exactly 50 of each: none was lost with the connection, and none ran twice.
  const visits = await host.sql("select place, count(*)::int from visits group by 1 order by 1");
  expect(visits).toEqual([
    { place: "function", count: 50 },
    { place: "table", count: 50 },
  ]);
});
