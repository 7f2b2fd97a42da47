/*
 * Counts in `pg_prepared_statements`, which shows only the connection that asks, what is left
 * after many different statements, and so checks both when a statement gets a name and when it has
 * to go.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { Caller } from "./database";
import { openTestBackend, type TestBackend } from "./testing";

let host: TestBackend;
beforeAll(async () => {
  host = await openTestBackend();
});
afterAll(() => host.close());

const caller = (role: string): Caller => ({ role, claims: "{}", headers: "{}", readOnly: true });

/** What the connection that answers has prepared. */
async function prepared(like: string) {
  const [row] = await host.database.run(
    caller("service_role"),
    "select count(*), coalesce(sum(length(statement)), 0) from pg_prepared_statements where statement like $1",
    [like],
  );
  return row?.map(Number) as [count: number, length: number];
}

test("only what is asked again is kept, and not more of it than a connection has room for", async () => {
  for (let n = 0; n < 50; n++) await host.database.run(caller("anon"), `select '${n} once'`, []);
  expect((await prepared("%once'"))[0]).toBe(0);

  // Long enough to fill a share quickly, yet below the 8,000 characters beyond which nothing is
  // kept.
  const text = "x".repeat(5000);
  for (const role of ["anon", "authenticated"]) {
    for (let n = 0; n < 100; n++) {
      // On a server any connection may answer.
      for (let time = 0; time < 3; time++) {
        await host.database.run(caller(role), `select '${role} ${n} ${text}'`, []);
      }
    }
    // Guests have 32,000 characters, room for six of these texts at some 5,020 each; staff have
    // 160,000, room for about 31. Keeping all hundred would take 500,000.
    const [count, length] = await prepared(`select '${role}%`);
    expect(count).toBeGreaterThan(3);
    expect(length).toBeLessThan(role === "anon" ? 40_000 : 170_000);
  }
});
