/*
 * Runs the backup script, the JSON archive and the server-to-server transfer on databases opened
 * for the purpose, then compares what arrived with the source. One seeded backend and one platform
 * admin are opened first and shared by the tests, so rows that one test leaves behind are there
 * for the next. backUp and transfer take an onCall hook that is awaited before an RPC goes out;
 * tests use it to change the source, break the line or count calls in the middle of a copy. rowsOf
 * turns a whole database into text that can be compared, while openEmpty and openTarget make the
 * two kinds of destination.
 */
import type { SupabaseClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, expect, test } from "vitest";
import { createBackend } from "../backend/app";
import { openEmbedded, openImage } from "../backend/embedded";
import { openPostgres } from "../backend/postgres";
import { openTestBackend, type TestBackend } from "../backend/testing";
import {
  checkTarget,
  isVerified,
  type RunTargetSql,
  transferDatabase,
} from "../client/platform/system/transfer";
import { type BackupFormat, type CallSource, LEDGER_SQL, writeBackup } from "./backup";
import { emptyDatabase } from "./empty";
import { readSchema } from "./files";
import { migrationsBundle } from "./migrations-bundle";
import { seedDemo } from "./seed";

/**
 * Bundled once, so that every backup and transfer hands out the same list and the archive's count
 * of migrations can be compared with it.
 */
const { migrations } = migrationsBundle(readSchema(), new Date().toISOString());
const PASSWORD = "only-for-tests";
const ALL = { schema: true, auth: true, tables: true, sequences: true };

let back: TestBackend;
let admin: SupabaseClient;

beforeAll(async () => {
  back = await openTestBackend();
  await seedDemo(back.database, { domain: "test.local", password: PASSWORD });
  admin = await platformAdmin("boss");
});
afterAll(() => back.close());

/**
 * The role is written straight into profiles before the client is handed out. No RPC grants it
 * here, and the export calls in these tests are made through such a client.
 */
async function platformAdmin(name: string) {
  const id = await back.userId(name);
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [id]);
  return back.as(name);
}

/**
 * throwOnError turns an error answer into a rejection. Without it a failed RPC would hand null to
 * the copy as if it were data, and the test of the dead line would have nothing to catch.
 */
const callAs =
  (client: SupabaseClient): CallSource =>
  async (name, args) =>
    (await client.rpc(name, args).throwOnError()).data;

async function backUp(
  format: BackupFormat,
  components = ALL,
  onCall = async (_name: string, _args?: Record<string, unknown>) => {},
) {
  let file = "";
  // admin is read here and not when the module loads, because beforeAll has not yet filled it
  // then.
  const call = callAs(admin);
  await writeBackup({
    environment: "demo",
    url: "http://back.test",
    format,
    components,
    loadMigrations: async () => migrations,
    write: (text) => {
      file += text;
    },
    call: async (name, args) => {
      // Awaited before the real call, so whatever the hook writes is in the database by the time
      // the RPC reads.
      await onCall(name, args);
      return call(name, args);
    },
  });
  return file;
}

/** Every table's rows, as texts. */
async function rowsOf(database: TestBackend["database"]) {
  // The table list comes from the database being read, so a table outside tables_to_copy() is
  // never compared. The list and the rows are read in one transaction.
  return database.transaction(async (query) => {
    const { rows: tables } = await query("select name::text from tables_to_copy() order by name");
    const found: Record<string, string[]> = {};
    for (const { name } of tables) {
      // Casting the whole row to text takes in every column, and sorting by that text makes the
      // result independent of the order in which rows are stored. Two databases with equal content
      // therefore give equal arrays.
      const { rows } = await query(`select t::text as row from "${name}" t order by 1`);
      found[String(name)] = rows.map(({ row }) => String(row));
    }
    return found;
  });
}

/** Nothing but PostgreSQL: on the server of the tests where there is one. */
async function openEmpty(): Promise<TestBackend["database"]> {
  const server = process.env.TEST_DATABASE_URL;
  if (!server) return openEmbedded();
  // The name goes into SQL without quotes, where the hyphens of a UUID would be a syntax error.
  // Its randomness keeps runs on the same server apart.
  const name = `restored_${crypto.randomUUID().replaceAll("-", "")}`;
  // This connection stays open until close, since PostgreSQL can't drop a database from a session
  // that is inside it.
  const admin = await openPostgres(server, { connections: 1 });
  await admin.exec(`create database ${name}`);
  const database = await openPostgres(
    Object.assign(new URL(server), { pathname: `/${name}` }).href,
  );
  return {
    ...database,
    // The order matters: first the connections into the database end, then the other session drops
    // it, and that session closes last. "force" ends whatever is still connected, which would
    // otherwise make the drop fail.
    async close() {
      await database.close();
      await admin.exec(`drop database ${name} with (force)`);
      await admin.close();
    },
  };
}

test("the script of a backup makes an empty database the same place again", async () => {
  const script = await backUp("sql");
  const empty = await openEmpty();
  await empty.exec(script);
  expect(await rowsOf(empty)).toEqual(await rowsOf(back.database));

  // The secret differs from the source's, so no token from there would help. Signing in with the
  // old password works only if the accounts came along with what is needed to check it.
  const restored = createBackend({ database: empty, jwtSecret: "another", issuer: "new" });
  const answer = await restored.fetch(
    new Request("http://new/auth/v1/token?grant_type=password", {
      method: "POST",
      headers: { apikey: restored.tokens.sign({ role: "anon" }) },
      body: JSON.stringify({ email: "demo.owner@test.local", password: PASSWORD }),
    }),
  );
  expect(answer.status).toBe(200);
  // A second time, as somebody does who isn't sure about the first.
  await empty.exec(script);
  expect(await rowsOf(empty)).toEqual(await rowsOf(back.database));
  await empty.close();
});

test("the archive holds every row", async () => {
  const archive = JSON.parse(await backUp("json"));
  // JSON.parse keeps the order in which these keys were written, so this fixes the order of the
  // sections as well as their names. ALL asks for sequences too, yet the archive has no section
  // for them.
  expect(Object.keys(archive)).toEqual([
    "format",
    "source_environment",
    "exported_at_utc",
    "manifest",
    "migrations",
    "auth",
    "tables",
  ]);
  const rows = await rowsOf(back.database);
  for (const [table, found] of Object.entries(rows)) {
    // Only the number of rows is compared; the table's name is passed along so that a failure
    // tells which one is short.
    expect(archive.tables[table], table).toHaveLength(found.length);
  }
  expect(archive.auth.users).toHaveLength(archive.tables.profiles.length);
  expect(archive.migrations).toHaveLength(migrations.length);
});

/** Another server with every migration, and the way to it that the service key opens. */
async function openTarget() {
  // Queries reach this database through the server's HTTP route and not directly, so whatever the
  // route refuses is refused here too. The database itself is returned as well, for rowsOf and for
  // closing.
  const { files } = await emptyDatabase();
  const database = await openImage(files);
  const server = createBackend({ database, jwtSecret: "target", issuer: "new" });
  const key = server.tokens.sign({ role: "service_role" });
  const run: RunTargetSql = async (query) => {
    const answer = await server.fetch(
      new Request("http://new/pg/query", {
        method: "POST",
        headers: { apikey: key, authorization: `Bearer ${key}` },
        body: JSON.stringify({ query }),
      }),
    );
    // The body is parsed before the status is looked at, because a refusal carries its text in the
    // JSON as well. That text becomes the error's message, which several tests match.
    const rows = await answer.json();
    if (!answer.ok) throw new Error(rows.error);
    return { rows, latencyMs: 1 };
  };
  return { database, run };
}

async function transfer(
  run: RunTargetSql,
  mode: "upsert" | "clean_mirror",
  onCall = async (_name: string, _args?: Record<string, unknown>) => {},
) {
  // Comes before every transfer, also a repeated one, so a target that already holds a copy has to
  // pass it again.
  await checkTarget(run, []);
  const call = callAs(admin);
  return transferDatabase({
    environment: "demo",
    mode,
    run,
    loadMigrations: async () => migrations,
    report: () => {},
    checkStop: () => {},
    call: async (name, args) => {
      await onCall(name, args);
      return call(name, args);
    },
  });
}

test("a copy loses nothing while restaurants go on selling, and can be started again", async () => {
  const target = await openTarget();
  const [{ id: place, session } = {}] = await back.sql<{ id: string; session: string }>(
    `select r.id, (select id from cash_sessions where restaurant_id = r.id and status = 'open') as session
    from restaurants r where exists (select from cash_sessions where restaurant_id = r.id and status = 'open') limit 1`,
  );
  // Chosen before the first copy and deleted during the second, so these rows can already be on
  // the target when they vanish from the source.
  const gone = await back.sql<{ id: string }>("select id from order_items order by id limit 400");
  await expect(
    transfer(target.run, "upsert", async (_name, args) => {
      // Breaks the first copy partway. What was written until then stays on the target, and the
      // next transfer has to cope with it.
      if (args?.p_table_name === "memberships") throw new Error("The line is dead");
    }),
  ).rejects.toThrow("The line is dead");

  let isChanged = false;
  await transfer(target.run, "upsert", async (_name, args) => {
    // At offset 0 nothing of the table has been read, so the change waits for a later page. The
    // flag keeps it to one time, as the hook runs again for each further page.
    if (args?.p_table_name !== "order_items" || !args.p_offset || isChanged) return;
    isChanged = true;
    // What is gone from the pages that were read moves none of the others.
    await back.sql("delete from order_items where id = any ($1)", [gone.map(({ id }) => id)]);
    const newcomer = await back.userId("newcomer");
    const [guest] = await back.sql<{ id: string }>(
      "insert into customers (restaurant_id, name) values ($1, 'New') returning id",
      [place],
    );
    // Ties existing orders to a customer who didn't exist when the copy began. If the pages of
    // customers were read before this, the copy must still bring that row, or the orders would
    // point to nobody.
    await back.sql("update orders set customer_id = $1 where restaurant_id = $2", [
      guest?.id,
      place,
    ]);
    await back.sql(
      "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'waiter')",
      [newcomer, place],
    );
  });
  // The drawer is closed and another opened, between two copies.
  await back.sql("update cash_sessions set status = 'closed', closed_at = now() where id = $1", [
    session,
  ]);
  await back.sql("insert into cash_sessions (restaurant_id, opening_float) values ($1, 10)", [
    place,
  ]);
  // The rows that fail verification are compared with an empty list, so a failure prints them
  // instead of a bare false.
  const verification = await transfer(target.run, "upsert");
  expect(verification.filter((row) => !isVerified(row, "upsert"))).toEqual([]);

  const copied = await rowsOf(target.database);
  for (const [table, rows] of Object.entries(await rowsOf(back.database))) {
    // Looks in one direction only: each source row must be on the target, which may hold more. An
    // upsert can leave rows there that were deleted at the source after being copied.
    const there = new Set(copied[table]);
    expect(
      rows.filter((row) => !there.has(row)),
      table,
    ).toEqual([]);
  }
  await target.database.close();
});

test("whoever starts anew reads no table half by the old pages", async () => {
  const page = (p_offset: number) =>
    admin.rpc("export_platform_table_batch", {
      p_table_name: "order_items",
      p_offset,
      p_limit: 1000,
    });
  await admin.rpc("get_platform_backup_manifest").throwOnError();
  await page(0).throwOnError();
  // A second manifest starts another copy, and the pages of the first no longer count. Page 0 was
  // read under the old one, so going on at 1000 would join halves of two different states.
  await admin.rpc("get_platform_backup_manifest").throwOnError();
  expect((await page(1000)).error?.message).toMatch(/started meanwhile/);
  // Only tables from tables_to_copy() are handed out, and this one is not among them, as the test
  // of the keys below lists.
  const { error } = await admin.rpc("export_platform_table_batch", {
    p_table_name: "platform_secrets",
    p_offset: 0,
    p_limit: 1000,
  });
  expect(error?.message).toBe("No copy holds the table platform_secrets");
});

test("long rows are read few at a time, and none is left out", async () => {
  // Both counts see the state before the statement, so the subquery misses the 40 rows being
  // inserted and they are added by hand. With 3 brands before, this gives 40 + 3 = 43.
  const [{ count } = {}] = await back.sql<{ count: number }>(
    `with long as (
      insert into brands (client_id, name)
      select id, 'Long ' || repeat(md5(n::text), 30000) from (select id from clients limit 1) client, generate_series(1, 40) n
      returning 1
    ) select count(*)::integer + (select count(*) from brands)::integer as count from long`,
  );
  await admin.rpc("get_platform_backup_manifest").throwOnError();
  const found = new Set<string>();
  const sizes: number[] = [];
  // The 40 names have about 32 × 30000 = 960,000 characters each, some 38 million together, which
  // is over the limit checked below. The first answer must therefore hold only a part and still
  // report a row_count of 1000, or the loop would end early. The offset counts pages asked for,
  // not rows received.
  for (let p_offset = 0, isLast = false; !isLast; p_offset += 1000) {
    const page = { p_table_name: "brands", p_offset, p_limit: 1000, p_form: "rows" };
    const { data } = await admin.rpc("export_platform_table_batch", page).throwOnError();
    // A set hides repeats, so the comparison with count shows that nothing is missing but not that
    // nothing came twice.
    for (const { id } of data.rows) found.add(id);
    sizes.push(JSON.stringify(data.rows).length);
    isLast = data.row_count < 1000;
  }
  expect(found.size).toBe(count);
  expect(Math.max(...sizes)).toBeLessThan(20_000_000);
  await back.sql("delete from brands where name like 'Long %'");
});

test("rows longer than a page come once, and what is written meanwhile comes in pieces", async () => {
  const write = (name: string, count: number, length: number) =>
    back.sql(
      `insert into brands (client_id, name) select id, $1 || ' ' || n || repeat('x', $3)
      from (select id from clients limit 1) client, generate_series(1, $2) n`,
      [name, count, length],
    );
  const read = async (name: string, args: object) =>
    (await admin.rpc(name, args).throwOnError()).data;
  // What is as young as somebody's open transaction is copied again, and other tests on this server have some.
  const settle = async () => {
    const [{ now } = {}] = await back.sql("select pg_current_xact_id()::text as now");
    const question = "select pg_snapshot_xmin(pg_current_snapshot()) > $1::xid8 as done";
    const areOthersDone = async () => (await back.sql(question, [now]))[0]?.done;
    await expect.poll(areOthersDone, { timeout: 60_000 }).toBe(true);
  };
  // Six rows of 9 million characters make 54 million, so at most two fit into a piece under 20
  // million.
  await write("Huge", 6, 9_000_000);
  await settle();
  await admin.rpc("get_platform_backup_manifest").throwOnError();
  const pieces: string[] = [];
  for (let p_offset = 0; ; p_offset += 250) {
    const page = { p_table_name: "brands", p_offset, p_limit: 250, p_form: "sql" };
    const { row_count, sql } = await read("export_platform_table_batch", page);
    if (sql) pieces.push(sql);
    // Written after the first page, so these rows may turn up in a later page or only among the
    // changes. Both are fine, as the test asks only that they are there.
    if (p_offset === 0) await write("Late", 5, 1_000_000);
    if (row_count < 250) break;
  }
  // Rows lie in a random order. These come after all pages, and would be too much for one piece.
  await write("Last", 20, 1_000_000);
  await settle();
  // Each call hands out the next piece, and an empty answer means that nothing is left. The
  // sequences are read after this loop, when all rows are in.
  for (;;) {
    const changes = await read("export_platform_changes_sql", { p_limit: 250 });
    if (!changes) break;
    pieces.push(changes);
  }
  pieces.push(await read("export_platform_sequences_sql", {}));
  expect(Math.max(...pieces.map((piece) => piece.length))).toBeLessThan(20_000_000);
  const all = pieces.join("");
  // The x ends the number: "Last 1x" is not found in "Last 10xxx", while "Last 1" would be.
  for (const name of ["Huge 1", "Huge 6", "Late 1", "Late 5", "Last 1", "Last 20"])
    expect(all).toContain(`${name}x`);
  // Splitting gives one part more than there are matches, so two parts mean exactly one copy of
  // the row.
  expect(all.split("Huge 3x")).toHaveLength(2);
  await back.sql("delete from brands where name ~ '^(Huge|Late|Last) '");
});

test("the list of thousands of files comes in pieces, however few accounts there are", async () => {
  await back.sql(
    "insert into storage.objects (bucket_id, name) select 'menu-images', 'x/' || n from generate_series(1, 1100) n",
  );
  const target = await openTarget();
  let pieces = 0;
  await transfer(target.run, "upsert", async (name) => {
    if (name === "export_platform_auth_batch") pieces++;
  });
  // Files travel with the accounts in the auth batches. At least three calls are needed here, so
  // the length of the file list, and not just the number of accounts, must decide when the batches
  // end.
  expect(pieces).toBeGreaterThan(2);
  const files = "select count(*)::integer as files from storage.objects where name like 'x/%'";
  expect((await target.run(files)).rows).toEqual([{ files: 1100 }]);
  await target.database.close();
  await back.sql("delete from storage.objects where name like 'x/%'");
});

test("every table has a key by which it can be copied", async () => {
  // Whatever ordinary table tables_to_copy() leaves out must be named below. A new table that
  // can't be copied thus fails this test until somebody decides that it may stay behind.
  const left = await back.sql<{ relname: string }>(
    `select relname from pg_class where relnamespace = 'public'::regnamespace and relkind = 'r'
      and relname not in (select name from tables_to_copy()) order by relname`,
  );
  expect(left.map(({ relname }) => relname)).toEqual([
    "_migrations",
    "database_copies",
    "database_copy_pages",
    "database_identity",
    "guest_tries",
    "kept_menus",
    "platform_secrets",
  ]);
});

test("an account that the new server has under another id is replaced by a mirror, and stops the rest", async () => {
  const target = await openTarget();
  // The address is that of a seeded account, but the random id differs from the source's. An
  // upsert by id would then meet the same e-mail twice.
  await target.run(
    "insert into auth.users (id, email) values (gen_random_uuid(), 'demo.owner@test.local')",
  );
  await expect(transfer(target.run, "upsert")).rejects.toThrow(
    "accounts of its own for demo.owner@test.local",
  );
  const verification = await transfer(target.run, "clean_mirror");
  expect(verification.filter((row) => !isVerified(row, "clean_mirror"))).toEqual([]);
  await target.database.close();
});

test("a copy never replaces orders that the new server has taken by itself", async () => {
  const target = await openTarget();
  await transfer(target.run, "upsert");
  const [{ place } = {}] = await back.sql<{ place: string }>(
    "select restaurant_id as place from orders limit 1",
  );
  const sell = `insert into orders (restaurant_id) values ('${place}') returning order_no, id`;
  const refusal = "The new server has taken orders of its own since";
  await back.sql(sell);
  // The hook overwrites this at each auth batch, so it holds the target's latest sale of the last
  // run.
  let sold: Record<string, unknown>[] = [];
  const copyWhileItSells = () =>
    transfer(target.run, "upsert", async (name) => {
      if (name === "export_platform_auth_batch") sold = (await target.run(sell)).rows;
    });
  await expect(copyWhileItSells()).rejects.toThrow(refusal);
  // Taken after the refused copy. The order sold during it must still be there once, neither
  // replaced nor doubled.
  const before = await rowsOf(target.database);
  expect(before.orders?.filter((row) => row.includes(String(sold[0]?.id)))).toHaveLength(1);

  await back.sql(sell);
  await expect(transfer(target.run, "upsert")).rejects.toThrow(refusal);
  expect(await rowsOf(target.database), "refused before anything is written").toEqual(before);
  const verification = await transfer(target.run, "clean_mirror");
  expect(verification.filter((row) => !isVerified(row, "clean_mirror"))).toEqual([]);

  // Since the mirror the source has sold nothing, so the target's sale meets no rival and the copy
  // goes through. The next sale must get the number right after it, which shows that the copy
  // didn't set the counter back.
  await copyWhileItSells();
  const [next] = (await target.run(sell)).rows;
  expect(Number(next?.order_no)).toBe(Number(sold[0]?.order_no) + 1);
  await target.database.close();
});

test("a server of the first release is told to be updated before anything here changes", async () => {
  const { database, run } = await openTarget();
  const before = await rowsOf(database);
  // What it sends first. Its check has found nothing wrong.
  const first = `CREATE TABLE IF NOT EXISTS public._migrations (name text PRIMARY KEY, applied_at timestamptz NOT NULL DEFAULT now());
ALTER TABLE public._migrations ENABLE ROW LEVEL SECURITY;
`;
  // The refusal rests on the text of the statement alone, since nothing was written before it.
  // LEDGER_SQL, which the present code uses for the same ledger, has to pass on the same route.
  await expect(run(first)).rejects.toThrow("Update the old server first");
  expect(await rowsOf(database)).toEqual(before);
  await run(LEDGER_SQL);
  await database.close();
});
