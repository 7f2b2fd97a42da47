/*
 * Tests the database in its thread through one instance on a real folder, which both tests share,
 * so rows of the first are still there in the second and names must not repeat. The first test
 * checks that values, error codes and rollbacks survive the way through the thread. The second
 * lets endless requests run into their time limit and checks who gets less time afterwards.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test, vi } from "vitest";
import { openThreadedDatabase } from "./threaded-database";

const folder = await mkdtemp(join(tmpdir(), "database-"));
const database = await openThreadedDatabase(folder);
await database.exec("create table dishes (name text unique, details jsonb); create role anon");
afterAll(async () => {
  await database.close();
  await rm(folder, { recursive: true });
});

const personal = (sub: string) => ({
  role: "postgres",
  claims: JSON.stringify({ sub }),
  headers: "{}",
  readOnly: false,
});
/**
 * The company counts before the sender when losses are remembered, so the address matters only for
 * callers without a company.
 */
const colleague = (sub: string, company: string, sender: string) => ({
  ...personal(sub),
  claims: JSON.stringify({ sub, company }),
  sender,
});
const anna = personal("anna");
const addSql = "insert into dishes values ($1, $2) returning name";

test("transactions, errors and values pass through the thread", async () => {
  await database.transaction(async (query) => {
    const { rows, affectedRows } = await query("insert into dishes values ($1, $2) returning *", [
      "soup",
      { hot: true },
    ]);
    expect([rows, affectedRows]).toEqual([[{ name: "soup", details: { hot: true } }], 1]);
  });
  // The second insert breaks the unique name, so "tea" must vanish with it; the query for names
  // below finds only "soup".
  const twice = database.transaction(async (query) => {
    await query("insert into dishes values ('tea')");
    await query("insert into dishes values ('soup')");
  });
  await expect(twice).rejects.toMatchObject({ code: "23505", message: /dishes_name_key/ });
  // An error that was passed over may not make a transaction look as if it had succeeded.
  const overlooked = database.transaction(async (query) => {
    // The work itself ends normally here, so the rejection has to come from the commit.
    await query("select 1 / 0").catch(() => {});
  });
  await expect(overlooked).rejects.toThrow();
  const names = await database.run(anna, "select name from dishes", []);
  expect(names).toEqual([["soup"]]);

  // Deep enough to break an engine with the usual stack.
  const unclosed = database.run(anna, addSql, ["deep", "[".repeat(200_000)]);
  // PostgreSQL's code for malformed input: the engine refused the text itself and did not break
  // down.
  await expect(unclosed).rejects.toMatchObject({ code: "22P02" });
});

test("a request without end is stopped, sooner among those who have sent one, and those behind it are served", async () => {
  const complaints = vi.spyOn(console, "error").mockImplementation(() => {});
  // Only these two are faked. The thread's messages and performance.now, by which losses are
  // remembered, go on in real time.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const endless = "select count(*)::text from generate_series(1, 1000000000000)";
  const guest = { ...personal(""), role: "anon" };
  // The order counts, since each stopped caller is remembered for the next rows. `time` is also
  // the number of requests stopped so far.
  for (const [time, [caller, seconds]] of (
    [
      [anna, 30],
      [anna, 5],
      [guest, 5],
      // An owner has many accounts, and many places to work from.
      [colleague("eva", "hotel", "10.0.0.1"), 30],
      [colleague("tom", "hotel", "10.0.0.2"), 5],
      // Her neighbours behind the same router have done nothing.
      [colleague("ida", "bar", "10.0.0.2"), 30],
    ] as const
  ).entries()) {
    // The expectation is attached before the clock moves, so the rejection finds a handler.
    const stopped = expect(database.run(caller, endless, [])).rejects.toMatchObject({
      code: "57014",
    });
    // This waits behind the endless request and must still be answered after that one's thread has
    // been ended.
    const other = database.run(personal("ben"), addSql, [`rice ${time}`, null]);
    // One millisecond before the limit, 29,999 for 30 seconds, only the earlier rows may have
    // complained.
    await vi.advanceTimersByTimeAsync(seconds * 1000 - 1);
    expect(complaints).toHaveBeenCalledTimes(time);
    await vi.advanceTimersByTimeAsync(1);
    await stopped;
    expect(await other).toEqual([[`rice ${time}`]]);
  }
  vi.useRealTimers();
  vi.restoreAllMocks();
});
