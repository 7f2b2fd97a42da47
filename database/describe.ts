/*
 * Reads a database into nested plain objects, so that two states can be compared by subject and
 * name. Catalog queries supply the definitions, and a checksum for each table stands for its rows.
 */
import type { Database } from "../backend/database";

/** All records and definitions, each by its name, the long ones as a fingerprint. */
export async function describeDatabase(database: Database) {
  // Each call is a transaction of its own, so the result is one consistent state only while nobody
  // else writes.
  const read = async <Row>(text: string) =>
    (await database.transaction((query) => query(text))).rows as Row[];
  // Goes into the queries as text; regnamespace makes PostgreSQL fail if one of these schemas is
  // missing.
  const ours = "('public'::regnamespace, 'auth'::regnamespace, 'storage'::regnamespace)";
  // Each query must give exactly two columns, name and value, because the loop below wraps them
  // all alike. Access lists are sorted before they are joined, so the order in which rights were
  // granted makes no difference.
  const definitions = {
    columns: `select attrelid::regclass || '.' || attname, format_type(atttypid, atttypmod) || attnotnull
      || coalesce(pg_get_expr(adbin, adrelid), '') from pg_attribute join pg_class c on c.oid = attrelid
      left join pg_attrdef on adrelid = attrelid and adnum = attnum
      where relnamespace in ${ours} and relkind in ('r', 'v') and attnum > 0 and not attisdropped`,
    constraints: `select conrelid::regclass || '.' || conname, pg_get_constraintdef(oid) from pg_constraint
      where connamespace in ${ours}`,
    indexes: `select indexrelid::regclass::text, pg_get_indexdef(indexrelid) from pg_index
      join pg_class c on c.oid = indrelid where relnamespace in ${ours}`,
    functions: `select oid::regprocedure::text, md5(pg_get_functiondef(oid)) || coalesce((select string_agg(one::text, ' ' order by one::text) from unnest(proacl) one), '') from pg_proc
      where pronamespace in ${ours} and prokind = 'f'`,
    triggers: `select tgrelid::regclass || '.' || tgname, pg_get_triggerdef(oid) from pg_trigger where not tgisinternal`,
    rules: `select tablename || '.' || policyname, concat_ws(' ', cmd, roles, qual, with_check) from pg_policies`,
    grants: `select oid::regclass::text, concat_ws(' ', (select string_agg(one::text, ' ' order by one::text) from unnest(relacl) one), relrowsecurity, relreplident) from pg_class
      where relnamespace in ${ours} and relkind in ('r', 'v')`,
  };
  // The rows entry has to exist before the tables are read, as their checksums are added to it.
  const state: Record<string, Record<string, string>> = { rows: {} };
  for (const [subject, sql] of Object.entries(definitions)) {
    const rows = await read<{ name: string; value: string }>(
      `select name, value from (${sql}) definition (name, value)`,
    );
    // Names serve as keys: if two rows had the same one, the later would replace the earlier.
    state[subject] = Object.fromEntries(rows.map(({ name, value }) => [name, value]));
  }
  const tables = await read<{ name: string }>(
    `select oid::regclass::text as name from pg_class where relnamespace in ${ours} and relkind = 'r'`,
  );
  for (const { name } of tables) {
    // Rows are sorted by their text, so where they lie in the table doesn't matter. An empty table
    // gets the checksum of an empty string instead of null.
    const [row] = await read<{ value: string }>(
      `select md5(coalesce(string_agg(t::text, '|' order by t::text), '')) as value from ${name} t`,
    );
    Object.assign(state.rows ?? {}, { [name]: row?.value });
  }
  return state;
}
