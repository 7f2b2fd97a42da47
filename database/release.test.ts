/*
 * Loads the dump of each earlier release into a bare database, adds rows that are hard to migrate,
 * applies the current migrations and compares the result with a newly built backend. For each
 * release, findings() is read once before the migrations, and tests hold a later reading against
 * it. They share the updated database and depend on their order: the allergen test leaves the
 * starter dishes without allergens, and the second run of the migrations comes after it.
 */
import { readdirSync, readFileSync } from "node:fs";
import { gunzipSync } from "node:zlib";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import type { Database } from "../backend/database";
import { readCatalog, type ServerFunction } from "../backend/rest/catalog";
import { openBareDatabase, openTestBackend, type TestBackend } from "../backend/testing";
import { STARTER_MENU_PACKS } from "../client/onboarding/starter-menu";
import about from "../package.json";
import { again, applyMigrations } from "./apply";
import { describeDatabase } from "./describe";
import { readSchema } from "./files";

const STARTERS = STARTER_MENU_PACKS.flatMap(({ dishes }) => dishes);
const folder = new URL("releases/", import.meta.url);
/**
 * The folder is the list of releases: a file 1.0.sql.gz becomes "1.0" and gets the whole set of
 * tests below. A file with another ending would be taken for a release as well, and its dump
 * wouldn't be found.
 */
const releases = readdirSync(folder).map((file) => file.replace(".sql.gz", ""));

let fresh: TestBackend;
beforeAll(async () => {
  fresh = await openTestBackend();
});
afterAll(() => fresh.close());

describe.each(releases)("the database of release %s", (release) => {
  let updated: Database;
  let before: Awaited<ReturnType<typeof findings>>;
  beforeAll(async () => {
    const script = gunzipSync(readFileSync(new URL(`${release}.sql.gz`, folder))).toString();
    updated = await openBareDatabase();
    await again(() => updated.exec(script));
    // The demo's guests never want their money back.
    await updated.exec(`insert into refunds (id, restaurant_id, order_id, payment_id, amount, sales, net, reason)
      select gen_random_uuid(), restaurant_id, order_id, id, 1, 1, 1, 'Cold soup' from payments order by id limit 20`);
    // A guest's phone died on the gateway's page just before the update.
    await updated.exec(`with opened as (
        insert into payment_transactions (restaurant_id, order_id, method, provider, amount, total_charged, transaction_ref)
        select restaurant_id, id, 'card', 'stripe', 1, 1, 'LOST' from orders order by id limit 1 returning *)
      insert into gateway_orders (restaurant_id, provider, reference, transaction_id)
      select restaurant_id, 'stripe', unnest(array['cs_lost', id::text]), id from opened`);
    // Two guests pay by their phones: one by a code, for the other the till takes the money.
    await updated.exec(`with bill as (select restaurant_id, id as order_id from orders order by id limit 1),
      asked as (insert into payment_transactions (restaurant_id, order_id, method, amount, total_charged, transaction_ref, status)
        select *, 'upi', 1, 1, 'BY CODE', 'confirmed' from bill returning *),
      paid as (insert into payments (restaurant_id, order_id, method, amount, excess, idempotency_key)
        select restaurant_id, order_id, 'upi', 1, 1, 'collection:' || id from asked returning *)
      insert into payment_transactions (restaurant_id, order_id, method, amount, total_charged, transaction_ref, status, meta)
      select restaurant_id, order_id, 'upi', 1, 1, 'BY TILL', 'expired', jsonb_build_object('payment_id', id) from paid`);
    // After the update "milk" has to read "dairy", "hazelnuts" stays, and "Wheat" and "gluten"
    // become a single "gluten". The new name lets the test find this dish again.
    await updated.exec(`update menu_items
      set allergens = array['milk', 'hazelnuts', 'Wheat', 'gluten'], name = 'Noodles from a file'
      where id = (select id from menu_items order by id limit 1)`);
    // The dollar quotes let apostrophes in the dishes' texts pass without escaping. Allergens are
    // left out here, although the test below expects them. The price of 9 helps it to tell these
    // dishes from others of the same name.
    await updated.exec(`insert into menu_items (restaurant_id, name, description, price)
      select r.id, dish ->> 'name', dish ->> 'description', 9
      from (select id from restaurants order by id limit 1) r,
        jsonb_array_elements($json$${JSON.stringify(STARTERS)}$json$) dish`);
    // Here letters stand in place of words; {a,g} has to end up as dairy and gluten.
    await updated.exec(`insert into menu_items (restaurant_id, name, price, allergens)
      select id, 'Strudel', 5, '{a,g}' from restaurants order by id limit 1`);
    // This has to stay between the last insert and the migrations. Rows added later would be
    // missing from the comparison, and a reading after the update would only be compared with
    // itself.
    before = await findings(updated);
    await applyMigrations(updated, readSchema());
  });
  // If beforeAll fails before the database is open, there is nothing to close.
  afterAll(() => updated?.close());

  test("gets the schema of a new one", async () => {
    // The rows are set aside because the two databases hold different data; only the structure has
    // to be equal.
    const { rows: _, ...schema } = await describeDatabase(fresh.database);
    const { rows, ...found } = await describeDatabase(updated);
    for (const [subject, entries] of Object.entries(schema)) {
      expect(found[subject], subject).toEqual(entries);
    }
    // An update that lost the content would still have the right schema. A missing description
    // counts as 0 and fails here, too.
    expect(Object.keys(rows ?? {}).length).toBeGreaterThan(100);
  });

  test("keeps every order, payment and refund as it was", async () => {
    const after = await findings(updated);
    // Rows are paired by their position, which the order by id in findings() keeps stable.
    // toMatchObject lets a release add columns, but a changed value or another number of rows
    // fails. An empty table would prove nothing, hence the first check.
    for (const [table, rows] of Object.entries(before.money)) {
      expect(rows.length, table).toBeGreaterThan(0);
      expect(after.money[table], table).toMatchObject(rows);
    }
  });

  test("has its gateways asked about payments that were opened before", async () => {
    const { rows } = await updated.transaction((query) =>
      query("select reference from gateway_orders where ask_at is not null"),
    );
    // The fixture gave one transaction two gateway orders, "cs_lost" and one with the
    // transaction's own id as its reference. Only the first may get a time for asking.
    expect(rows).toEqual([{ reference: "cs_lost" }]);
  });

  test("knows whose money a payment was, and what is due on open bills", async () => {
    const read = async (sql: string) => (await updated.transaction((query) => query(sql))).rows;
    const settled = await read(`select t.transaction_ref as asked, p.collection_id = t.id as "isOwn"
      from payment_transactions t join payments p on p.id = t.payment_id where t.transaction_ref like 'BY %' order by 1`);
    // Both transactions lead to the same payment, but it can belong to only one. The fixture set
    // neither link: "BY CODE" is named in the payment's key, "collection:" and its id, while "BY
    // TILL" only mentions the payment in its meta.
    expect(settled).toEqual([
      { asked: "BY CODE", isOwn: true },
      { asked: "BY TILL", isOwn: false },
    ]);
    const due =
      await read(`select distinct still_due = total - received as "isDue", still_due > 0 as "isOpen" from orders
      where status not in ('paid', 'cancelled') and channel = 'dine_in' and total > 0`);
    // Because of the distinct, all open bills together give one row if they agree. A single bill
    // with a wrong or missing amount adds a second row, and no bills at all would give an empty
    // list.
    expect(due).toEqual([{ isDue: true, isOpen: true }]);
  });

  test("hides dishes from guests whom they harm, whatever word a file had for it", async () => {
    const { rows } = await updated.transaction((query) =>
      query(
        "select allergens from menu_items where name in ('Noodles from a file', 'Strudel') order by name",
      ),
    );
    // The guests' pages know what a hazelnut is.
    expect(rows.map(({ allergens }) => allergens)).toEqual([
      ["dairy", "hazelnuts", "gluten"],
      ["dairy", "gluten"],
    ]);
  });

  test("names the allergens of starter dishes, and later of none where somebody took them off", async () => {
    const names = STARTERS.map(({ name }) => name);
    // Reads and empties the allergens in one statement: the joined "before" still shows the row as
    // it was, while "m" is already changed.
    const { rows } = await updated.transaction((query) =>
      query(
        `update menu_items m set allergens = '{}' from menu_items before
        where m.id = before.id and m.price = 9 and m.name = any ($1) returning m.name, before.allergens`,
        [names],
      ),
    );
    // An update returns its rows in no promised order, so they are looked up by name and lined up
    // with the starters.
    const found = new Map(rows.map(({ name, allergens }) => [name, allergens]));
    expect(names.map((name) => found.get(name))).toEqual(
      STARTERS.map(({ allergens }) => allergens),
    );
  });

  test("isn't changed by a second run", async () => {
    const once = await describeDatabase(updated);
    // With the table's comment gone, the migrations have to report work again. If they returned an
    // empty list, the comparison below would pass without a second run.
    await updated.exec("comment on table _migrations is null");
    expect(await applyMigrations(updated, readSchema())).not.toEqual([]);
    const twice = await describeDatabase(updated);
    for (const [subject, entries] of Object.entries(once)) {
      expect(twice[subject], subject).toEqual(entries);
    }
  });

  test("still answers the pages of its time, which tills have open during the update", async () => {
    const { functions } = await findings(updated);
    // Before 1.1 nearly every helper was open, which no page calls.
    const isThere = ({ isOpen }: Named) => isOpen || release === "1.0";
    // Lists the open functions of the old release for which no present one can step in. Names and
    // arguments go into the text, so a failure shows which call would break.
    const gone = before.functions
      .filter(
        (old) => old.isOpen && !functions.some((one) => isThere(one) && takesCallsOf(one, old)),
      )
      .map((old) => `${old.name} (${old.arguments.map(({ name }) => name).join(", ")})`);
    expect(gone).toEqual([]);
  });

  test("is told from those of later releases by a number", async () => {
    const { number } = await findings(updated);
    // While the package's version still begins with the dump's release, both may have the same
    // number. For any earlier release it must have grown.
    if (!about.version.startsWith(release)) expect(number).toBeGreaterThan(before.number);
    else expect(number).toBeGreaterThanOrEqual(before.number);
  });
});

// Runs each function's own definition again once the whole schema is there. With
// check_function_bodies on, Postgres checks the body while creating the function, which can't
// succeed for names that are only added later. The inner handler puts the function's name before
// the error, which might not tell it otherwise.
test("every function finds what it names, also what files behind its own have added", async () => {
  await fresh.sql(`do $$
    declare v_function record;
    begin
      set local check_function_bodies = on;
      for v_function in
        select oid::regprocedure as name, pg_get_functiondef(oid) as definition from pg_proc
        where pronamespace = 'public'::regnamespace and prokind = 'f'
      loop
        begin
          execute v_function.definition;
        exception when others then
          raise exception '%: %', v_function.name, sqlerrm;
        end;
      end loop;
    end $$`);
});

/**
 * Has to work on old and new schemas alike. Whole rows are therefore read as json, without naming
 * columns, and what an old release may lack is looked up first.
 */
async function findings(database: Database) {
  const read = async (sql: string) => (await database.transaction((query) => query(sql))).rows;
  const money: Record<string, unknown[]> = {};
  for (const table of ["orders", "order_items", "payments", "refunds"]) {
    const rows = await read(`select to_jsonb(t) as row from ${table} t order by id`);
    money[table] = rows.map(({ row }) => row);
  }
  // Collects what the roles of the pages may execute. It goes by name alone, so one open overload
  // marks all functions of that name as open.
  const open = await read(`select distinct proname::text as name from pg_proc
    where pronamespace = 'public'::regnamespace
      and (has_function_privilege('anon', oid, 'execute') or has_function_privilege('authenticated', oid, 'execute'))`);
  const names = new Set(open.map(({ name }) => name));
  const { functions } = await readCatalog(database);
  // to_regprocedure gives null for an unknown function instead of failing. The number is asked for
  // in a query of its own, because a statement that names a missing function fails as a whole. A
  // release without it counts as 0.
  const [{ has_number } = {}] = await read(
    "select to_regprocedure('database_release()') is not null as has_number",
  );
  const [{ number } = {}] = has_number ? await read("select database_release() as number") : [];
  return {
    money,
    functions: [...functions.values()]
      .flat()
      .map((one): Named => ({ ...one, isOpen: names.has(one.name) })),
    number: Number(number ?? 0),
  };
}

type Named = ServerFunction & { isOpen: boolean };

/** Whatever a page could send to the old one, the new one takes. */
function takesCallsOf(one: Named, old: Named) {
  // Calls name their arguments, so order doesn't matter. If the old one took (a), a new (a, b)
  // will do only if b has a default. An argument that could be left out before must keep its
  // default, and one that was dropped or has another type breaks old calls.
  const had = new Map(old.arguments.map((argument) => [argument.name, argument]));
  const has = new Map(one.arguments.map((argument) => [argument.name, argument]));
  return (
    one.name === old.name &&
    old.arguments.every(({ name, type }) => has.get(name)?.type === type) &&
    one.arguments.every(({ name, hasDefault }) => hasDefault || had.get(name)?.hasDefault === false)
  );
}
