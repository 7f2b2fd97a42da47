/*
 * Checks what callers of `openPostgres` see when connections break, deadlock, wait for locks, run
 * out of time or are cancelled, on a real server named by TEST_DATABASE_URL; without it each test
 * is skipped. Pool sizes carry the tests: with one connection, successive calls must share it, so
 * whatever one leaves behind meets the next. A second database, where there is one, kills
 * connections or holds locks from outside the pool under test. Tables, functions and schemas stay
 * on the server between runs, so they are dropped in `finally`.
 */
import { expect, test } from "vitest";
import { runAsking } from "./outside";
import { openPostgres } from "./postgres";

const server = process.env.TEST_DATABASE_URL ?? "";
const owner = { role: "none", claims: "{}", headers: "{}", readOnly: false };

test.skipIf(!server)("a connection that breaks takes only its own request along", async () => {
  const database = await openPostgres(server, { connections: 2 });
  const admin = await openPostgres(server, { connections: 1 });
  const heard: string[] = [];
  await database.listen("heal", (payload) => heard.push(payload));
  const waiting = database.run(owner, "select pg_sleep(61)", []).catch((error) => error.code);

  // Answers one row for each connection ended, so `[["t"]]` means exactly one was found, and `[]`
  // none. The query is compared as a parameter and its own process left out, so the admin never
  // ends itself.
  const end = (query: string) =>
    admin.run(
      owner,
      `with found as materialized (
        select pid from pg_stat_activity where query = $1 and pid <> pg_backend_pid()
      ) select pg_terminate_backend(pid) from found`,
      [query],
    );
  // The sleep may not have reached the server yet, hence the polling.
  await expect.poll(() => end("select pg_sleep(61)")).toEqual([["t"]]);
  // No polling here: `listen` has been awaited, and an idle connection still shows its last query.
  expect(await end('listen "heal"')).toEqual([["t"]]);

  expect(await waiting).toBe("57P01");
  expect(await database.run(owner, "select 1", [])).toEqual([["1"]]);
  // A notification sent while the listener is away is lost, so each poll sends another. `heard`
  // also gets an empty payload once the listener is back.
  const notify = async () => {
    await admin.exec("notify heal, 'again'");
    return heard;
  };
  await expect.poll(notify, { timeout: 5000 }).toContain("again");
  await Promise.all([database.close(), admin.close()]);
});

test.skipIf(!server)(
  "a listener survives a break as it begins, and ends with the database",
  async () => {
    const database = await openPostgres(server, { connections: 1 });
    const admin = await openPostgres(server, { connections: 1 });
    const heard: string[] = [];
    const hear = (payload: string) => heard.push(payload);
    await database.listen("before", hear);
    // Not awaited yet, so that the break falls among the three `listen` calls below; one that
    // fails tries again after 100 ms.
    const breaks = admin.exec(`select pg_terminate_backend(pid) from pg_stat_activity
    where query = 'listen "before"' and pid <> pg_backend_pid()`);
    await Promise.all(["a", "b", "c"].map((channel) => database.listen(channel, hear)));
    await breaks;
    const notify = async () => {
      await admin.exec("notify a, 'a'; notify b, 'b'; notify c, 'c'");
      // Polling repeats payloads and a break adds an empty one; the set and the join remove both,
      // which leaves "abc" once all three channels work.
      return [...new Set(heard)].sort().join("");
    };
    await expect.poll(notify, { timeout: 5000 }).toBe("abc");

    // If closing breaks this call, it has to return instead of trying again for ever, or the
    // `await` below would never end.
    const late = database.listen("late", hear);
    await database.close();
    await late;
    await admin.close();
  },
);

test.skipIf(!server)("requests have their time, migrations take theirs", async () => {
  const database = await openPostgres(server, { connections: 1 });
  const limit = "select current_setting('statement_timeout') as limit";
  // `exec` lifts the time limit for its script. On the only connection, the next line would show 0
  // if it weren't reset.
  await database.exec("select 1");
  expect(await database.run(owner, limit, [])).toEqual([["30s"]]);
  const { rows } = await database.transaction((query) => query(limit));
  expect(rows).toEqual([{ limit: "0" }]);
  expect(await database.run(owner, limit, [])).toEqual([["30s"]]);

  // Twenty seconds fit into the 30 seen above, so 57014 means that a shorter limit holds for this
  // role.
  const guest = { ...owner, role: "anon" };
  const slow = database.run(guest, "select pg_sleep(20)", []);
  await expect(slow).rejects.toMatchObject({ code: "57014" });
  await database.close();
});

test.skipIf(!server)("of two requests that wait for each other both succeed", async () => {
  const database = await openPostgres(server, { connections: 2 });
  // The pause lets both calls lock their first row before either wants the other's, which makes
  // the deadlock certain enough to test.
  await database.exec(`
    create table crossing (id integer primary key, passed integer default 0);
    insert into crossing values (1), (2);
    create function cross_over(a integer, b integer) returns void language plpgsql as $$
    begin
      update crossing set passed = passed + 1 where id = a;
      perform pg_sleep(0.3);
      update crossing set passed = passed + 1 where id = b;
    end $$`);
  try {
    const nobody = () => Promise.reject(new Error("Nothing is asked here"));
    const cross = (way: string[]) =>
      runAsking(database, owner, "select cross_over($1, $2)", way, nobody);
    await Promise.all([cross(["1", "2"]), cross(["2", "1"])]);
    // Two calls add 1 to two rows each, which makes 4. Had the attempt that was rolled back left
    // its first update, it would be 5.
    expect(await database.run(owner, "select sum(passed) from crossing", [])).toEqual([["4"]]);
  } finally {
    await database.exec("drop function cross_over; drop table crossing");
    await database.close();
  }
});

test.skipIf(!server)("while a table is locked, who asks for others is served", async () => {
  const database = await openPostgres(server, { connections: 8 });
  const other = await openPostgres(server, { connections: 1 });
  await database.exec("create table locked (id integer); create table free (id integer)");
  try {
    const reader = { ...owner, readOnly: true };
    const read = (table: string) =>
      database.run(reader, `select id from ${table}`, []).catch(({ code }) => code);
    const waits: number[] = [];
    await other.transaction(async (query) => {
      await query("lock table locked");
      for (let round = 0; round < 8; round++) {
        // Twenty readers for eight places: if all of them waited out the lock, the read of `free`
        // would have to wait for a place too.
        const refused = Promise.all(Array.from({ length: 20 }, () => read("locked")));
        const start = performance.now();
        expect(await read("free")).toEqual([]);
        waits.push(performance.now() - start);
        expect(new Set(await refused)).toEqual(new Set(["55P03"]));
      }
    });
    // Only the first ones can't know.
    expect(waits.filter((wait) => wait > 500).length).toBeLessThan(3);
    expect(await read("locked")).toEqual([]);
  } finally {
    await database.exec("drop table locked, free");
    await Promise.all([database.close(), other.close()]);
  }
});

test.skipIf(!server)("a sign-in that couldn't be looked up once can be the next time", async () => {
  const database = await openPostgres(server, { connections: 1 });
  const other = await openPostgres(server, { connections: 1 });
  const session = crypto.randomUUID();
  await database.exec(`create schema auth;
    create table auth.users (id uuid, banned_until timestamptz);
    create table auth.sessions (id uuid, user_id uuid, refreshes integer default 0);
    create function auth.refuse_session() returns text language sql as $$ select 'none' $$;
    create function auth.take_session(uuid) returns boolean language sql as 'select false';
    insert into auth.users values ('${session}');
    insert into auth.sessions values ('${session}', '${session}')`);
  const ask = () =>
    database.run({ ...owner, session }, "select 1", []).catch(({ code }: { code: string }) => code);
  try {
    expect(await ask()).toEqual([["1"]]);
    await other.transaction(async (query) => {
      await query("lock table auth.sessions");
      // `select 1` touches no table, so it is the lookup of the session that runs into the lock.
      expect(await ask()).toBe("55P03");
    });
    // The second request gave its statements names, but after the error the server skipped the
    // rest of the message. Unless those names are forgotten, this one would use a statement that
    // was never prepared.
    expect(await ask()).toEqual([["1"]]);
  } finally {
    await database.exec("drop schema auth cascade");
    await Promise.all([database.close(), other.close()]);
  }
});

test.skipIf(!server)("who hangs up ends his own statement, and never the next one", async () => {
  const database = await openPostgres(server, { connections: 1 });
  const line = new AbortController();
  const endless = database.run(owner, "select pg_sleep(60)", [], line.signal);
  setTimeout(() => line.abort(), 50);
  await expect(endless).rejects.toMatchObject({ code: "57014" });

  // At every moment of a short one, and just after it.
  for (let round = 0; round < 300; round++) {
    const line = new AbortController();
    const short = database.run(owner, "select pg_sleep(0.002)", [], line.signal);
    // Delays go from 0 to 5.8 ms in steps of 0.2, round 7 waiting 1.4, so they fall before, within
    // and after the sleep of 2 ms.
    setTimeout(() => line.abort(), (round % 30) / 5);
    // Queued for the same connection, it would be hit by a cancellation that arrives late. `run`
    // therefore keeps the connection until the cancelling line has closed.
    const next = database.run(owner, "select pg_sleep(0.002), $1", [String(round)]);
    await short.catch(({ code }) => expect(code).toBe("57014"));
    expect(await next).toEqual([["", String(round)]]);
  }
  await database.close();
});
