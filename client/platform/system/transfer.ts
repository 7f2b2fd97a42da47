/*
 * Checks a target PostgreSQL server and copies a whole environment to it, as SQL that the source
 * hands out and the target runs. `checkTarget` looks first; `transferDatabase` then goes through
 * migrations, the optional truncation, auth pages, table pages, remaining changes and sequences,
 * and ends with row counts that `isVerified` judges by mode. The source is reached through `call`
 * and the target through `run`, one batch at a time. Progress goes out through `report`, and
 * `checkStop` breaks the copy off by throwing between steps.
 */
import {
  type BackupManifest,
  type CallSource,
  LEDGER_SQL,
  ledgerEntrySql,
  NO_STATS,
  type Progress,
} from "../../../database/backup";
import type { SqlFile } from "../../../database/script";

/**
 * `upsert` keeps the target's rows and refuses a server with foreign orders; `clean_mirror`
 * empties the tables first and then expects equal counts.
 */
export type TransferMode = "upsert" | "clean_mirror";
export type TargetPreflightInfo = {
  pg_version: string;
  database_name: string;
  existing_public_tables: number;
  applied_migrations: string[];
  existing_restaurants: number;
  existing_orders: number;
  latency_ms: number;
};
/**
 * `sourceCount` is the manifest's figure from the start of the copy, `targetCount` is counted at
 * its end.
 */
export type TransferVerificationRow = { entity: string; sourceCount: number; targetCount: number };
/** Runs one SQL text on the new server; `wantsRows` says whether its answer is of interest. */
export type RunTargetSql = (
  sql: string,
  wantsRows?: boolean,
) => Promise<{ rows: Record<string, unknown>[]; latencyMs: number }>;

/**
 * The page sizes double as the end test: a page that reports fewer entries than this is taken as
 * the last.
 */
const AUTH_PAGE = 250;
const TABLE_PAGE = 500;
const VERIFIED = [
  "clients",
  "brands",
  "restaurants",
  "profiles",
  "memberships",
  "menu_items",
  "orders",
  "payments",
];

/** A new server may hold nothing yet: each table is looked up by name before it is asked. */
const ifThere = (table: string, query: string, path: string) =>
  `case when to_regclass('public.${table}') is not null
    then xpath('/table/row/${path}/text()', query_to_xml('${query}', false, false, '')) end`;

/**
 * A plain subselect on a missing table would fail the whole statement when it is parsed. Here the
 * inner query is text that `query_to_xml` runs only where the `case` reaches it, and a missing
 * table yields null, which `coalesce` turns into 0 or an empty array. The inner text stands
 * between single quotes, so it cannot hold a bare one itself.
 */
const PREFLIGHT_SQL = `select current_setting('server_version') as pg_version, current_database() as database_name,
  (select count(*)::int from pg_class where relnamespace = to_regnamespace('public') and relkind = 'r') as existing_public_tables,
  coalesce((${ifThere("_migrations", "select name from public._migrations order by name", "name")})::text[], '{}') as applied_migrations,
  coalesce((${ifThere("restaurants", "select count(*) as n from public.restaurants", "n")})[1]::text::int, 0) as existing_restaurants,
  coalesce((${ifThere("orders", "select count(*) as n from public.orders", "n")})[1]::text::int, 0) as existing_orders,
  (${ifThere("database_identity", "select id from public.database_identity", "id")})[1]::text as identity`;

/**
 * One row for each restaurant that has orders; the lateral join drops restaurants without any.
 */
const NEWEST_ORDERS_SQL = `select newest.* from public.restaurants r, lateral (
  select id, restaurant_id from public.orders where restaurant_id = r.id order by order_no desc limit 1) newest`;

/**
 * The array may come as a JavaScript array or in PostgreSQL's text form: `{001_a,"002 b"}` gives
 * `001_a` and `002 b`. Anything else counts as no names.
 */
function readNames(value: unknown): string[] {
  if (Array.isArray(value)) return value.map(String);
  if (typeof value !== "string" || !/^\{.*\}$/s.test(value)) return [];
  return value
    .slice(1, -1)
    .split(",")
    .map((name) => name.replace(/^"|"$/g, ""))
    .filter(Boolean);
}

/** Looks at the new server. `ownIdentities` are the databases that it must not be, under whatever address. */
export async function checkTarget(
  run: RunTargetSql,
  ownIdentities: readonly (string | null)[],
): Promise<TargetPreflightInfo> {
  const { rows, latencyMs } = await run(PREFLIGHT_SQL, true);
  const found = rows[0] ?? {};
  // A server without an identity passes, as a new one has no such table yet. A match throws while
  // the target has only been read.
  if (found.identity && ownIdentities.includes(String(found.identity))) {
    throw new Error("Safety Block: the target is one of this installation's own databases!");
  }
  // An empty answer falls back to these defaults. `useTransfer` compares with `Unknown` to leave
  // the version out of its message, so the two must change together.
  return {
    pg_version: String(found.pg_version ?? "Unknown"),
    database_name: String(found.database_name ?? "postgres"),
    existing_public_tables: Number(found.existing_public_tables ?? 0),
    applied_migrations: readNames(found.applied_migrations),
    existing_restaurants: Number(found.existing_restaurants ?? 0),
    existing_orders: Number(found.existing_orders ?? 0),
    latency_ms: latencyMs,
  };
}

/**
 * An upsert may leave rows that the source lacks, so 120 on the target against 100 passes there
 * but fails for a clean mirror.
 */
export const isVerified = (
  { sourceCount, targetCount }: TransferVerificationRow,
  mode: TransferMode,
) => (mode === "clean_mirror" ? targetCount === sourceCount : targetCount >= sourceCount);

type Options = {
  environment: "live" | "demo";
  mode: TransferMode;
  call: CallSource;
  loadMigrations: () => Promise<SqlFile[]>;
  run: RunTargetSql;
  report: (progress: Progress) => void;
  checkStop: () => void;
};

/**
 * Shared by the auth and the table export, which fill different counts. A batch whose `sql` is
 * null has nothing to run.
 */
type Batch = { user_count?: number; users?: unknown[]; row_count?: number; sql: string | null };

/** Copies a whole environment to a new server. What breaks off can be started again. */
export async function transferDatabase(options: Options): Promise<TransferVerificationRow[]> {
  const { environment, mode, call, run, report, checkStop } = options;
  report({
    percent: 2,
    phase: "Phase 1/4 · Preparing Schema & Manifest",
    detail: "Reading source manifest & SQL migrations…",
    log: `Starting ${environment.toUpperCase()} -> New Server transfer (${mode === "clean_mirror" ? "Clean 1:1 Mirror" : "Safe Upsert"})…`,
  });
  // Both are read before the target is written to, so a failure of either leaves it untouched.
  const [manifest, migrations] = await Promise.all([
    call<BackupManifest>("get_platform_backup_manifest"),
    options.loadMigrations(),
  ]);
  const { tables } = manifest;
  report({
    stats: {
      ...NO_STATS,
      migrationsTotal: migrations.length,
      tablesTotal: tables.length,
    },
  });
  // The migrations must come first: the order check and the truncation below name tables directly,
  // which a bare server does not have.
  await applyMigrations(options, migrations);
  if (mode === "upsert") {
    const { rows } = await run(NEWEST_ORDERS_SQL, true);
    // Any count but zero ends the upsert before a row is copied. The migrations have been applied
    // by then.
    if (await call<number>("count_foreign_orders", { p_newest: rows })) {
      throw new Error(
        "The new server has taken orders of its own since. A copy would replace them.",
      );
    }
  }

  // TRUNCATE without a table name is a syntax error, hence the check for an empty list.
  if (mode === "clean_mirror" && tables.length) {
    checkStop();
    report({
      phase: "Phase 2/4 · Preparing Clean Target Mirror",
      detail: "Truncating existing target operational tables…",
    });
    // Doubling the quotes keeps an odd name inside its identifier: `a"b` becomes `public."a""b"`.
    // CASCADE also empties tables that refer to the listed ones.
    const names = tables.map(({ table_name }) => `public."${table_name.replaceAll('"', '""')}"`);
    await run(`TRUNCATE TABLE ${names.join(", ")} RESTART IDENTITY CASCADE;`);
    report({ log: `✓ Cleared existing rows across ${tables.length} target public tables.` });
  }

  report({ phase: "Phase 2/4 · Syncing Auth Accounts & Buckets" });
  let accounts = 0;
  // Ends at the first short page: 600 accounts take offsets 0, 250 and 500, the last with 100.
  // Exactly 500 take a third, empty page.
  for (let offset = 0; ; offset += AUTH_PAGE) {
    checkStop();
    report({ detail: `Transferring auth.users & storage.buckets (offset ${offset})…` });
    const page = { p_offset: offset, p_limit: AUTH_PAGE };
    const batch = await call<Batch>("export_platform_auth_batch", page);
    // Runs even when the page reports no users, unlike the table loop, since the SQL may still
    // hold something to write.
    if (batch.sql) await run(batch.sql);
    // `user_count` decides whether to go on, while the length of `users` feeds the figure on
    // display. A missing count is 0 and ends the loop.
    const count = batch.user_count ?? 0;
    accounts += batch.users?.length ?? 0;
    report({ stats: { authUsersProcessed: accounts } });
    if (count < AUTH_PAGE) break;
  }
  report({
    percent: 42,
    phase: "Phase 3/4 · Transferring Multi-Tenant Data",
    log: `✓ Transferred ${accounts} auth user(s) & ${manifest.storage_buckets.length} storage bucket(s).`,
  });

  let processed = 0;
  for (const [index, { table_name, row_count }] of tables.entries()) {
    const place = index + 1;
    const rows = row_count.toLocaleString();
    checkStop();
    // Tables take the percentage from 42 to 94: the 5th of 20 gives 42 + 13 = 55.
    report({
      percent: 42 + Math.round((place / tables.length) * 52),
      detail: `Copying ${place}/${tables.length}: public.${table_name} (${rows} rows)`,
    });
    // The manifest's count only decides whether a table is asked at all. The end comes from a
    // short page, so 1200 rows take pages of 500, 500 and 200, and rows added since the manifest
    // can still be reached.
    for (let offset = 0; row_count > 0; offset += TABLE_PAGE) {
      checkStop();
      const page = {
        p_table_name: table_name,
        p_offset: offset,
        p_limit: TABLE_PAGE,
        p_form: "sql",
      };
      // Adds the table's name to an export failure. A stop is thrown outside this catch and keeps
      // its own text.
      const batch = await call<Batch>("export_platform_table_batch", page).catch((error) => {
        throw new Error(`Export ${table_name}: ${error.message}`);
      });
      const count = batch.row_count ?? 0;
      if (count && batch.sql) {
        await run(batch.sql);
        processed += count;
        report({ stats: { rowsProcessed: processed, tablesDone: place } });
      }
      if (count < TABLE_PAGE) break;
    }
    report({
      stats: { tablesDone: place },
      log: row_count ? `✓ Transferred public.${table_name} (${rows} rows)` : undefined,
    });
  }

  report({
    percent: 96,
    phase: "Phase 4/4 · Syncing Sequences & Verifying Integrity",
    detail: "Synchronizing PostgreSQL identity & serial sequences on target…",
  });
  // Asks again until the source answers with nothing, so the source decides how many rounds there
  // are. Each piece is run before the next is asked for, and a stop can come between them.
  for (;;) {
    checkStop();
    const changes = await call<string | null>("export_platform_changes_sql");
    if (!changes) break;
    await run(changes);
  }
  // Comes after the last rows, because inserting rows with given ids does not advance a PostgreSQL
  // sequence.
  const end = await call<string | null>("export_platform_sequences_sql");
  if (end) await run(end);
  report({ percent: 98, detail: "Verifying row counts between Source and New Server…" });
  const counts = VERIFIED.map((table) => `(select count(*) from public.${table}) as ${table}`);
  // All counts come from one statement, so a single missing table fails the whole verification.
  const { rows } = await run(`select ${counts.join(", ")}`, true);
  // A table that the manifest does not list has a source count of 0, which an upsert meets with
  // any target count.
  const verification = VERIFIED.map((table) => ({
    entity: `public.${table}`,
    sourceCount: tables.find(({ table_name }) => table_name === table)?.row_count ?? 0,
    targetCount: Number(rows[0]?.[table] ?? 0),
  }));
  report({
    percent: 100,
    detail: `Transferred ${processed.toLocaleString()} rows across ${tables.length} tables.`,
  });
  return verification;
}

/** All of them, in order, also on a server that knows their names: functions are mended in the files where they stand. */
async function applyMigrations(
  { run, report, checkStop }: Options,
  migrations: readonly SqlFile[],
) {
  await run(LEDGER_SQL);
  report({ log: `Applying ${migrations.length} SQL schema migration(s) to target server…` });
  // Migrations take the percentage from 2 to 32: the 10th of 30 gives 12. With an empty list the
  // body does not run, so nothing is divided by zero.
  for (const [index, { name, sql }] of migrations.entries()) {
    const place = index + 1;
    checkStop();
    report({
      percent: 2 + Math.round((place / migrations.length) * 30),
      phase: "Phase 1/4 · Applying Schema Migrations",
      detail: `Applying ${place}/${migrations.length}: ${name}`,
    });
    await run(sql);
    // Written after the migration itself, so one that throws leaves no entry from this run.
    await run(ledgerEntrySql(name));
    report({
      stats: { migrationsDone: place },
      log: `✓ Applied schema migration ${name}`,
    });
  }
  // The new server's gateway then offers the functions that it has just got.
  await run("notify pgrst, 'reload schema';");
}
