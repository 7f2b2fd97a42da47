/*
 * Tests embedded databases on real engines, in three respects: the log in a folder stays small
 * under repeated rewriting, a database goes on working after one request has failed badly, and the
 * engine has the same major version as the newest release dump. The second test runs once with a
 * folder and once with an image in memory, since both must behave alike.
 */
import { mkdtemp, readdir, readFile, rm, stat } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { gunzipSync } from "node:zlib";
import { afterAll, expect, test, vi } from "vitest";
import { FOR_IMAGE, openEmbedded, openImage } from "../backend/embedded";
import { takeImage } from "../backend/image";
import { durableFolder } from "./durable-folder";

const folder = await mkdtemp(join(tmpdir(), "embedded-"));
afterAll(() => rm(folder, { recursive: true }));

const caller = { role: "postgres", claims: "{}", headers: "{}", readOnly: false };
/**
 * Each entry opens its database only when called, so the cost and any failure belong to the test
 * that uses it. The one in memory starts from the files of an image taken of another engine.
 */
const places = {
  "a folder": () => openEmbedded(durableFolder(folder)),
  "the memory": async () => {
    const { engine } = await openEmbedded(FOR_IMAGE);
    return openImage((await takeImage(engine, {})).files);
  },
};

test("the log of what a folder holds already doesn't pile up", async () => {
  const place = await mkdtemp(join(tmpdir(), "log-"));
  const database = await openEmbedded(durableFolder(place));
  await database.exec(
    "create table dishes as select md5(n::text) as name from generate_series(1, 100000) n",
  );
  // Each round writes all 100,000 rows anew, and the vacuum frees the old ones for reuse. The log
  // grows with every round, though the table holds no more than before.
  for (let i = 0; i < 20; i++) {
    await database.exec("update dishes set name = reverse(name)");
    await database.exec("vacuum dishes");
  }
  await database.close();
  const files = await readdir(join(place, "pg_wal"));
  const sizes = await Promise.all(
    files.map(async (name) => (await stat(join(place, "pg_wal", name))).size),
  );
  await rm(place, { recursive: true });
  // `max_wal_size` is a soft limit that PostgreSQL may pass for a while, so the bound lies above
  // the 128 MB set for the folder.
  expect(sizes.reduce((sum, size) => sum + size, 0) / 1024 ** 2).toBeLessThan(200);
});

test.each(Object.entries(places))("a database in %s outlives its engine", async (_place, open) => {
  const complaints = vi.spyOn(console, "error").mockImplementation(() => {});
  const database = await open();
  await database.exec("create table dishes (name text, details jsonb)");
  const heard: string[] = [];
  await database.listen("kitchen", (payload) => heard.push(payload));

  const add = (name: string, details = "{}") =>
    database.run(caller, "insert into dishes values ($1, $2) returning name", [name, details]);
  // 200,000 nested arrays are far more than the parser of `jsonb` can follow, so this request
  // fails while the engine works on it.
  const deep = `${"[".repeat(200_000)}${"]".repeat(200_000)}`;
  // None is awaited before the next is sent: rice, bread and the transaction are already under way
  // when the poison fails, and must still succeed.
  const requests = [add("soup"), add("poison", deep), add("rice"), add("bread")];
  const inTransaction = database.transaction((query) => query("insert into dishes values ('tea')"));
  const results = await Promise.allSettled([...requests, inTransaction]);
  expect(results.map(({ status }) => status)).toEqual([
    "fulfilled",
    "rejected",
    "fulfilled",
    "fulfilled",
    "fulfilled",
  ]);
  expect(complaints).toHaveBeenCalled();

  const dishes = await database.run(caller, "select name from dishes order by name", []);
  expect(dishes.flat()).toEqual(["bread", "rice", "soup", "tea"]);
  await database.exec("notify kitchen, 'ready'");
  // The test itself sends just "ready". The empty payload before it reaches the listener without
  // any `notify` here, and shows that listening outlasted the failure.
  await expect.poll(() => heard).toEqual(["", "ready"]);
  await database.close();
});

test("the engine is of the PostgreSQL whose folders restaurants have", async () => {
  // Names are sorted as text, and the last one counts as the newest release.
  const releases = (await readdir("database/releases")).sort();
  const last = gunzipSync(await readFile(`database/releases/${releases.at(-1)}`)).toString();
  // Without such a line in the dump `theirs` is undefined, and the comparison below fails instead
  // of passing unnoticed.
  const [, theirs] = /^-- PostgreSQL Version : (\d+)/m.exec(last) ?? [];
  const { engine } = await openEmbedded();
  const { rows } = await engine.query<{ server_version: string }>("show server_version");
  await engine.close();
  // Only the major version decides whether a folder can be opened: "17.4" would be compared as
  // "17".
  expect(
    rows[0]?.server_version.split(".")[0],
    `Another one can't open them: every restaurant without a server of its own would stand still after the update. Build the way first: open the old folder with the engine before (kept under a second name in package.json), bring it up to date there, back it up, restore it beside, and put that in its place.`,
  ).toBe(theirs);
});
