import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { applyMigrations } from "./apply";
import { readSchema } from "./files";
import { seedDemo } from "./seed";

let backend: TestBackend;
beforeAll(async () => {
  backend = await openTestBackend();
  await seedDemo(backend.database, { domain: "test.local" });
});
afterAll(() => backend.close());

test("every migration can run again on a filled database and changes nothing", async () => {
  const before = await describeDatabase();
  expect(before.rows?.restaurants).toBeTruthy();
  await backend.sql("comment on table _migrations is null");
  const applied = await applyMigrations(backend.database, readSchema());
  expect(applied.length).toBeGreaterThan(0);

  const after = await describeDatabase();
  for (const [subject, entries] of Object.entries(before)) {
    expect(after[subject], subject).toEqual(entries);
  }
});

test("no column of any table takes a number that nobody can reckon with", async () => {
  const tables = await backend.sql<{ name: string; rule: string; exact: string[]; free: string[] }>(
    `select c.oid::regclass as name, coalesce(min(pg_get_expr(conbin, conrelid)), 'true') as rule,
      array_agg(attname::text) as exact, coalesce(array_agg(attname::text) filter (where atttypmod < 0), '{}') as free
    from pg_class c join pg_attribute on attrelid = c.oid and attnum > 0 and not attisdropped
    left join pg_constraint on conrelid = c.oid and conname = 'number_ranges'
    where relnamespace = 'public'::regnamespace and relkind = 'r'
      and format_type(atttypid, null) in ('numeric', 'real', 'double precision') group by c.oid`,
  );
  expect(tables.length).toBeGreaterThan(10);
  for (const { name, rule, exact, free } of tables) {
    // Types with a fixed number of digits refuse infinity by themselves.
    const taken = await backend.sql(
      `select given.* from (
        select field, 'NaN' from unnest($1::text[]) field
        union all select field, word from unnest($2::text[]) field, unnest(array['Infinity', '-Infinity', '1e300']) word
      ) given (field, word), lateral (
        select (${rule}) as is_allowed from jsonb_populate_record(null::${name}, jsonb_build_object(given.field, given.word))
      ) row where is_allowed is not false`,
      [exact, free],
    );
    expect(taken, name).toEqual([]);
  }
});

/** All records and definitions, each by its name, the long ones as a fingerprint. */
async function describeDatabase() {
  const ours = "('public'::regnamespace, 'auth'::regnamespace, 'storage'::regnamespace)";
  const definitions = {
    columns: `select attrelid::regclass || '.' || attname, format_type(atttypid, atttypmod) || attnotnull
      || coalesce(pg_get_expr(adbin, adrelid), '') from pg_attribute join pg_class c on c.oid = attrelid
      left join pg_attrdef on adrelid = attrelid and adnum = attnum
      where relnamespace in ${ours} and relkind in ('r', 'v') and attnum > 0 and not attisdropped`,
    constraints: `select conrelid::regclass || '.' || conname, pg_get_constraintdef(oid) from pg_constraint
      where connamespace in ${ours}`,
    indexes: `select indexrelid::regclass::text, pg_get_indexdef(indexrelid) from pg_index
      join pg_class c on c.oid = indrelid where relnamespace in ${ours}`,
    functions: `select oid::regprocedure::text, md5(pg_get_functiondef(oid)) || coalesce(proacl::text, '') from pg_proc
      where pronamespace in ${ours} and prokind = 'f'`,
    triggers: `select tgrelid::regclass || '.' || tgname, pg_get_triggerdef(oid) from pg_trigger where not tgisinternal`,
    rules: `select tablename || '.' || policyname, concat_ws(' ', cmd, roles, qual, with_check) from pg_policies`,
    grants: `select oid::regclass::text, concat_ws(' ', relacl, relrowsecurity, relreplident) from pg_class
      where relnamespace in ${ours} and relkind in ('r', 'v')`,
  };
  const state: Record<string, Record<string, string>> = { rows: {} };
  for (const [subject, sql] of Object.entries(definitions)) {
    const rows = await backend.sql<{ name: string; value: string }>(
      `select name, value from (${sql}) definition (name, value)`,
    );
    state[subject] = Object.fromEntries(rows.map(({ name, value }) => [name, value]));
  }
  const tables = await backend.sql<{ name: string }>(
    `select oid::regclass::text as name from pg_class where relnamespace in ${ours} and relkind = 'r'`,
  );
  for (const { name } of tables) {
    const [row] = await backend.sql<{ value: string }>(
      `select md5(coalesce(string_agg(t::text, '|' order by t::text), '')) as value from ${name} t`,
    );
    Object.assign(state.rows ?? {}, { [name]: row?.value });
  }
  return state;
}
