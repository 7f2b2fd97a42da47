/*
 * Runs the tidying on a real embedded database that each test opens and closes for itself, and
 * judges it by what PostgreSQL then reports. Row counts in pg_class show that a table was reached,
 * and the sizes of table and log show that room is used again. One test races queries against the
 * work, one makes a table fail, and one repeats heavy changes.
 */
import { expect, test, vi } from "vitest";
import { openEmbedded } from "../backend/embedded";
import { keepSmall, tidy } from "./tidying";

test("while the database is tidied up, those who sell are served", async () => {
  const database = await openEmbedded();
  await database.exec("create table dishes (name text); insert into dishes values ('soup')");
  const tidying = tidy(database).then(() => "tidy");
  for (let order = 0; order < 10; order++) {
    const served = database.exec("select 1").then(() => "served");
    expect(await Promise.race([tidying, served])).toBe("served");
    // A turn of the timers lets the pause between two tables end, so that the next order can meet
    // the cleaning at work.
    await new Promise((resolve) => setTimeout(resolve));
  }
  await tidying;
  // The number is no fresh count but what the cleaning left in pg_class, so 1 shows that it got to
  // this table.
  const { rows } = await database.transaction((query) =>
    query("select reltuples::int as counted from pg_class where relname = 'dishes'"),
  );
  expect(rows).toEqual([{ counted: 1 }]);
  await database.close();
});

test("a table that can't be tidied up keeps no other from it", async () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const database = await openEmbedded();
  // What an index is made of can fail at a row that is there already.
  await database.exec(`create function halve(n int) returns int language sql immutable as 'select 10 / n';
    create table broken (n int); insert into broken values (1); create index on broken (halve(n));
    create or replace function halve(n int) returns int language sql immutable as 'select 10 / (n - 1)';
    create table dishes (name text); insert into dishes values ('soup')`);
  // The index was built while halve(1) was 10 / 1. Analyzing the table now computes 10 / (1 - 1).
  await tidy(database);
  expect(log.mock.calls).toEqual([["Tidying up broken:", "division by zero"]]);
  const [dishes] = await database.exec(
    "select reltuples::int as counted from pg_class where relname = 'dishes'",
  );
  expect(dishes).toEqual({ counted: 1 });
  await database.close();
  log.mockRestore();
});

test("neither log nor table grow with each change of a long record", async () => {
  const database = await openEmbedded();
  const size = async () => {
    const [row] = await database.exec(
      "select pg_table_size('people')::int as room, (select sum(size)::int from pg_ls_waldir()) as log",
    );
    return row as { room: number; log: number };
  };
  await database.exec("create table people (preferences text)");
  await database.exec("insert into people values ('')");
  // 3000 hashes of 32 characters are 96,000 characters, about 48 pieces of two kilobytes if
  // uncompressed. So 150 changes can leave some 7,200 dead rows, past the 5,000 that keepSmall
  // puts up with.
  const change = `update people set preferences = (
    select string_agg(md5(random()::text), '') from generate_series(1, 3000))`;
  const work = async () => {
    for (let n = 0; n < 150; n++) await database.exec(change);
    // It tells of them a second later.
    await database.exec("select pg_stat_force_next_flush()");
    await keepSmall(database, 10_000_000);
  };
  await work();
  // The first round makes the room that dead rows need between two cleanings. Six more have to fit
  // into about the same.
  const before = await size();
  for (let round = 0; round < 6; round++) await work();
  const after = await size();
  expect(after.room).toBeLessThan(before.room * 1.5);
  expect(after.log).toBeLessThan(before.log + 50_000_000);
  await database.close();
});
