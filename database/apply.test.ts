/*
 * Checks `applyMigrations` and `seedLive` on a real test database: rollback, repeated and
 * simultaneous runs, and refusal of a database from another version. The first test is one long
 * sequence in which each step starts from the ledger and fingerprint that the step before left.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { applyMigrations, ForeignDatabase } from "./apply";
import { readSchema } from "./files";
import type { SqlFile } from "./script";
import { seedLive } from "./seed";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

test("an update takes effect as a whole, or says where it failed and leaves everything as it was", async () => {
  const schema = readSchema();
  expect(await applyMigrations(back.database, schema)).toEqual([]);

  const [first, ...others] = schema.migrations as [SqlFile, ...SqlFile[]];
  const next = {
    name: "9999_next.sql",
    sql: "create table next (id int);\n\nselect * from nowhere;",
  };
  // The changed file runs before the failing one, so its table shows whether earlier work is
  // rolled back too.
  const changed = { ...first, sql: `${first.sql}; create table changed (id int);` };
  const update = { ...schema, migrations: [changed, ...others, next] };
  await expect(applyMigrations(back.database, update)).rejects.toThrow(
    '9999_next.sql, line 3: relation "nowhere" does not exist',
  );
  const look = "select to_regclass('changed') as changed, to_regclass('next') as next";
  expect(await back.sql(look)).toEqual([{ changed: null, next: null }]);
  expect(await applyMigrations(back.database, schema)).toEqual([]);

  next.sql = "create table next (id int)";
  // One run waits for the other's lock, finds the fingerprint already there, and is repeated until
  // it returns an empty list.
  await Promise.all([1, 2].map(() => applyMigrations(back.database, update)));
  expect(await back.sql(look)).toEqual([{ changed: "changed", next: "next" }]);
  // What the newer version has put in place stays: the older one keeps off.
  await expect(applyMigrations(back.database, schema)).rejects.toThrow("newer version");

  // 9999_next.sql is still unknown to this schema, but with the first name gone the ledger no
  // longer holds all of its files, which selects the other message.
  await back.sql("delete from _migrations where name = $1", [first.name]);
  const refused = await applyMigrations(back.database, schema).catch((error) => error);
  expect(refused).toBeInstanceOf(ForeignDatabase);
  expect(refused.message).toContain("before the first release");

  // A release without a new file is told by its number.
  await back.sql("delete from _migrations where name = $1", [next.name]);
  await back.sql(
    "create or replace function database_release() returns int language sql as 'select 99'",
  );
  await expect(applyMigrations(back.database, schema)).rejects.toThrow("newer version");
});

test("of two hosts that start before one empty database, one fills it", async () => {
  const fill = () => seedLive(back.database, { domain: "test.local" });
  // `false` sorts before `true`, so the order in which the hosts finish doesn't matter.
  expect((await Promise.all([fill(), fill()])).sort()).toEqual([false, true]);
});
