/*
 * Collects the demo's tables, accounts and fixed tokens into one plain object within a single
 * transaction. The database's catalogue says which tables to read and which columns hold instants,
 * and a query for each table is built from that answer, so a new table or column comes along by
 * itself.
 */
import type { Database, Query } from "../../backend/database";

const tokens = {
  defaultGuestQrToken: "demo-local-table-1",
  defaultValetToken: "demo-local-valet",
};

/** The demo as plain data: all that a signed-in person could read, table by table. */
export function demoSnapshot(database: Database, generatedAt: string) {
  return database.transaction(async (query) => {
    // Instants become text in the session's time zone, so this has to run before the tables are
    // read; "local" ends it with the transaction.
    await query("set local timezone to 'UTC'");
    const { rows: personas } = await query(`
      select p.username, p.id as "userId", u.email, p.full_name as "fullName", p.account_type as "accountType"
      from profiles p join auth.users u on u.id = p.id
      where p.username in ('demo.owner', 'demo.manager', 'demo.cashier', 'demo.waiter', 'demo.kitchen',
        'demo.franchisor', 'demo.franchisee', 'demo.seller')
      order by p.username`);
    return {
      schemaVersion: 1,
      snapshotVersion: "1.7.1",
      generatedAt,
      ...tokens,
      personas,
      tables: await readTables(query),
    };
  });
}

async function readTables(query: Query) {
  // relkind 'r' leaves out views. Names outside the array have the position null, which sorts
  // last, so the three named tables come first and the rest follow by name.
  const { rows } = await query(`
    select c.relname as name, (
      select coalesce(jsonb_object_agg(a.attname, format('%I::text', a.attname)), '{}') from pg_attribute a
      where a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped and a.atttypid = 'timestamptz'::regtype
    ) as instants
    from pg_class c
    where c.relnamespace = 'public'::regnamespace and c.relkind = 'r'
      and has_table_privilege('authenticated', c.oid, 'select')
    order by array_position(array['clients', 'brands', 'restaurants'], c.relname::text), c.relname`);

  const tables: Record<string, unknown[]> = {};
  for (const { name, instants } of rows as { name: string; instants: Record<string, string> }[]) {
    // JSON would write instants with a T between date and time, the database's own text has a space.
    const texts = Object.entries(instants).map(([column, text]) => `'${column}', ${text}`);
    // The array turns into text joined by commas, and the right side of || wins, so each instant's
    // text replaces its JSON form. Sorting by the whole row keeps the order repeatable.
    const result = await query(
      `select to_jsonb(t) || jsonb_build_object(${texts}) as record from "${name}" t order by t::text`,
    );
    // An empty table gets no key at all.
    if (result.rows.length > 0) tables[name] = result.rows.map(({ record }) => record);
  }
  return tables;
}
