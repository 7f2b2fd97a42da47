import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { applyMigrations } from "./apply";
import { readSchema } from "./files";
import { seedLive } from "./seed";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

test("a migration that fails names its line and leaves nothing behind", async () => {
  const schema = readSchema();
  expect(await applyMigrations(back.database, schema)).toEqual([]);

  const sql = "create table half (id int);\n\nselect * from nowhere;";
  schema.migrations.push({ name: "9999_broken.sql", sql });
  await expect(applyMigrations(back.database, schema)).rejects.toThrow(
    '9999_broken.sql: relation "nowhere" does not exist (line 3)',
  );
  expect(await back.sql("select to_regclass('half') as half")).toEqual([{ half: null }]);
  expect(await back.sql("select from _migrations where name like '9999%'")).toEqual([]);
});

test("of two hosts that start before one empty database, one fills it", async () => {
  const fill = () => seedLive(back.database, { domain: "test.local" });
  expect((await Promise.all([fill(), fill()])).sort()).toEqual([false, true]);
});
