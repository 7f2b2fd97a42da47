/*
 * Checks the migrations and the schema they lead to, on one database that is built once and filled
 * with demo data. The first tests look at numbering and at a second run, the others at triggers
 * and constraints. Triggers and number columns are read from PostgreSQL's catalogs, so a new one
 * is covered without being listed here. The demo rows matter: a rerun must leave them alone, and
 * the refused updates need a row to work on.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { applyMigrations } from "./apply";
import { describeDatabase } from "./describe";
import { readSchema } from "./files";
import { seedDemo } from "./seed";

let backend: TestBackend;
beforeAll(async () => {
  backend = await openTestBackend();
  await seedDemo(backend.database, { domain: "test.local" });
});
afterAll(() => backend.close());

test("each migration has a number of its own", () => {
  const numbers = readSchema().migrations.map(({ name }) => name.slice(0, 4));
  expect(new Set(numbers).size).toBe(numbers.length);
});

test("every migration can run again on a filled database and changes nothing", async () => {
  const before = await describeDatabase(backend.database);
  expect(before.rows?.restaurants).toBeTruthy();
  // Once this comment is gone, the run applies migrations again. The check of the length keeps the
  // comparison from passing merely because nothing ran.
  await backend.sql("comment on table _migrations is null");
  const applied = await applyMigrations(backend.database, readSchema());
  expect(applied.length).toBeGreaterThan(0);

  const after = await describeDatabase(backend.database);
  for (const [subject, entries] of Object.entries(before)) {
    expect(after[subject], subject).toEqual(entries);
  }
});

test("what follows when a restaurant changes has one order, and no step has a trigger of its own", async () => {
  // In `tgtype`, bit 2 marks BEFORE and bit 1 a trigger for each row. False sorts ahead of true,
  // so BEFORE comes first, then row triggers ahead of statement triggers. Within a group the name
  // decides, byte by byte, as when PostgreSQL fires them.
  const triggers = await backend.sql<{ name: string }>(
    `select tgname::text as name from pg_trigger where tgrelid = 'restaurants'::regclass and not tgisinternal
    order by tgtype & 2 = 0, tgtype & 1 = 0, tgname collate "C"`,
  );
  // In the order in which they run. A further step is a line in one of the two functions (`restaurants_before_write`).
  expect(triggers.map(({ name }) => name)).toEqual([
    "guard_restaurants",
    "trg_restaurants_before_write",
    "trg_restaurants_touch",
    "years_have_four_digits",
    "trg_restaurants_after_write",
    "watch_platform_people",
    "refuse_crowd",
    "zz_forget_rights",
  ]);
});

test("no column of any table takes a number that nobody can reckon with", async () => {
  // `rule` is the table's check as an expression, or `true` where it has none, so an unguarded
  // table fails below. `free` lists the columns without a declared precision.
  const tables = await backend.sql<{ name: string; rule: string; exact: string[]; free: string[] }>(
    `select c.oid::regclass as name, coalesce(min(pg_get_expr(conbin, conrelid)), 'true') as rule,
      array_agg(attname::text) as exact, coalesce(array_agg(attname::text) filter (where atttypmod < 0), '{}') as free
    from pg_class c join pg_attribute on attrelid = c.oid and attnum > 0 and not attisdropped
    left join pg_constraint on conrelid = c.oid and conname in ('number_ranges', 'sound_values')
    where relnamespace = 'public'::regnamespace and relkind = 'r'
      and format_type(atttypid, null) in ('numeric', 'real', 'double precision') group by c.oid`,
  );
  // A query that finds no tables would let the loop pass without a single check.
  expect(tables.length).toBeGreaterThan(10);
  for (const { name, rule, exact, free } of tables) {
    // Types with a fixed number of digits refuse infinity by themselves.
    const taken = await backend.sql(
      `select given.* from (
        select field, 'NaN' from unnest($1::text[]) field
        union all select field, word from unnest($2::text[]) field, unnest(array['Infinity', '-Infinity', '1e300']) word
      ) given (field, word), lateral (
        select (${rule}) as is_allowed from jsonb_populate_record(null::${name}, jsonb_build_object(given.field, given.word)) ${name}
      ) row where is_allowed is not false`,
      [exact, free],
    );
    expect(taken, name).toEqual([]);
  }
});

// Amounts miss the limit by one cent, as in `excess = amount + 0.01`, which is reckoned from the
// row's own values.
test.each([
  ["orders", "status = 'eaten'"],
  ["orders", "channel = 'fax'"],
  ["orders", "guest_count = 0"],
  ["orders", "loyalty_points_used = -1"],
  ["orders", "delivery_fee = -0.01"],
  ["orders", "coupon_discount = -0.01"],
  ["orders", "tip_total = 'NaN'"],
  ["order_items", "status = 'eaten'"],
  ["order_items", "source = 'fax'"],
  ["order_items", "qty = 0"],
  ["order_items", "line_total = 'NaN'"],
  ["dining_tables", "status = 'eaten'"],
  ["dining_tables", "shape = 'star'"],
  ["dining_tables", "w = 0"],
  ["payments", "status = 'eaten'"],
  ["payments", "method = 'barter'"],
  ["payments", "amount = 0"],
  ["payments", "tip = -0.01"],
  ["payments", "excess = amount + 0.01"],
  ["payments", "refunded = excess + 0.01"],
  ["payments", "returned = amount - excess + 0.01"],
  ["payments", "tip_returned = tip + 0.01"],
  ["payments", "tendered = 'NaN'"],
])("the table %s takes no %s, whoever writes", async (table, change) => {
  // Without a row the update would change nothing and raise no error, so each table needs demo
  // data.
  const row = `(select id from ${table} limit 1)`;
  const refusal = /violates check constraint|at least one guest/;
  await expect(backend.sql(`update ${table} set ${change} where id = ${row}`)).rejects.toThrow(
    refusal,
  );
});
