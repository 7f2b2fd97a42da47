/*
 * Copies a database into one text, either a SQL script or a JSON archive, handed piece by piece to
 * the caller's `write`. `writeBackup` asks for the manifest first, since it names the tables to
 * visit, then writes the head with the migrations, the accounts, the tables and, in a script,
 * further changes and sequence values. A page of table rows is written before the next is asked
 * for. The archive is put together from fragments of JSON, so it can be parsed only once the last
 * piece is written.
 */
import type { SqlFile } from "./script";

/** What `get_platform_backup_manifest` answers, as far as it is read here. */
export type BackupManifest = {
  pg_version: string;
  db_size_pretty: string;
  tables: { table_name: string; row_count: number }[];
  storage_buckets: unknown[];
  sequences: unknown[];
};
export type BackupFormat = "sql" | "json";
/**
 * `sequences` matters to a script only; an archive gets the same content with it or without it.
 */
export type BackupComponents = Record<"schema" | "auth" | "tables" | "sequences", boolean>;
export type BackupProgressStats = {
  migrationsDone: number;
  migrationsTotal: number;
  tablesDone: number;
  tablesTotal: number;
  rowsProcessed: number;
  authUsersProcessed: number;
};
/** The archive form of a backup, as a whole. */
export type DatabaseBackupFile = {
  format: "dizodad_database_backup_v1";
  source_environment: "live" | "demo";
  exported_at_utc: string;
  manifest: BackupManifest;
  migrations: SqlFile[];
  auth: { users: unknown[]; identities: unknown[] };
  tables: Record<string, unknown[]>;
};
/**
 * A report holds what changed, and `stats` may be partial, so a receiver has to merge it into what
 * it already has.
 */
export type Progress = {
  percent?: number;
  phase?: string;
  detail?: string;
  stats?: Partial<BackupProgressStats>;
  log?: string;
};
export const NO_STATS: BackupProgressStats = {
  migrationsDone: 0,
  migrationsTotal: 0,
  tablesDone: 0,
  tablesTotal: 0,
  rowsProcessed: 0,
  authUsersProcessed: 0,
};

/** Calls a server function of the database that is copied; its error is thrown. */
export type CallSource = <T>(name: string, args?: Record<string, unknown>) => Promise<T>;

type Options = {
  environment: "live" | "demo";
  /** The address of the back end, which the file names. */
  url: string;
  format: BackupFormat;
  components: BackupComponents;
  call: CallSource;
  /**
   * Called only when the schema is wanted. The order of the list is kept, and becomes the order in
   * which the script runs the files.
   */
  loadMigrations: () => Promise<SqlFile[]>;
  /** Takes the file piece by piece. */
  write: (text: string) => unknown;
  report?: (progress: Progress) => void;
  /** How many rows come at once. Fewer keep a database that does one thing at a time free for others. */
  rowsAtOnce?: number;
  /** Throws when somebody has pressed "Stop". */
  checkStop?: () => void;
};

type AuthBatch = { user_count: number; sql: string; users: unknown[]; identities: unknown[] };
type TableBatch = { row_count: number; sql: string | null; rows: unknown[] };

/** The last line of a script, for who restores it to know that nothing is missing. */
export const END = "-- End of Backup";
/** Earlier versions ended with these values, and had neither line. */
export const SEQUENCES = `-- Sequence Values, up to the ${END.slice(3)}`;

const AUTH_PAGE = 500;
const TABLE_PAGE = 1000;

const grouped = (count: number) => count.toLocaleString();
/**
 * Doubles single quotes, so that it's becomes 'it''s'. Backslashes stay as they are, which holds
 * as long as `standard_conforming_strings` is on, as the script's header sets it.
 */
const literal = (text: string) => `'${text.replaceAll("'", "''")}'`;

/** The comment says what state the schema is in. Without it the database's own server goes through all files at its next start. */
export const LEDGER_SQL = `CREATE TABLE IF NOT EXISTS public._migrations (name text PRIMARY KEY, applied_at timestamptz NOT NULL DEFAULT now());
ALTER TABLE public._migrations ENABLE ROW LEVEL SECURITY;
COMMENT ON TABLE public._migrations IS NULL;
`;
export const ledgerEntrySql = (name: string) =>
  `INSERT INTO public._migrations (name) VALUES (${literal(name)}) ON CONFLICT DO NOTHING;`;

export function backupFileName(environment: string, format: BackupFormat, now = new Date()) {
  // Sixteen characters of the ISO form reach to the minute, in UTC. Hyphens replace the T and the
  // colon, which Windows doesn't allow in file names. Two backups of one environment and format
  // within the same minute get the same name.
  const stamp = now.toISOString().slice(0, 16).replace(/[T:]/g, "-");
  return `dizodad-${environment}-backup-${stamp}.${format}`;
}

/** Writes a whole database to a file: a script that rebuilds it, or an archive of its rows. */
export async function writeBackup(options: Options): Promise<void> {
  const { environment, components, format, call, write } = options;
  const { report = () => {}, checkStop = () => {}, rowsAtOnce = TABLE_PAGE } = options;
  const env = environment.toUpperCase();
  const isSql = format === "sql";

  report({ log: `Querying live schema & table manifest on ${env} server…` });
  const manifest = await call<BackupManifest>("get_platform_backup_manifest");
  const tables = components.tables ? manifest.tables : [];
  let migrations: SqlFile[] = [];
  if (components.schema) {
    report({
      phase: "Loading Schema DDL",
      detail: "Fetching ordered SQL migrations bundle…",
    });
    migrations = await options.loadMigrations();
    const last = migrations.at(-1)?.name.slice(0, 4) ?? "";
    report({ log: `Loaded ${migrations.length} SQL schema migrations (0001..${last}).` });
  }
  report({
    stats: {
      ...NO_STATS,
      migrationsDone: migrations.length,
      migrationsTotal: migrations.length,
      tablesTotal: tables.length,
    },
  });

  if (isSql) {
    await write(scriptHeader(options, manifest));
    if (migrations.length) {
      report({ percent: 12, phase: "Bundling Schema DDL (Phase 1/4)" });
      await write(schemaScript(migrations));
      report({
        log: `Bundled ${migrations.length} idempotent schema migrations into SQL stream.`,
      });
    }
  } else {
    const head: Omit<DatabaseBackupFile, "auth" | "tables"> = {
      format: "dizodad_database_backup_v1",
      source_environment: environment,
      exported_at_utc: new Date().toISOString(),
      manifest,
      migrations,
    };
    // The indented text ends with a line break and a brace. Cutting these two characters and
    // adding a comma leaves the object open for `auth` and `tables`.
    await write(`${JSON.stringify(head, null, 2).slice(0, -2)},\n`);
  }

  // Filled for the archive only, where each list has to be complete before it is written, as the
  // pages bring users and identities together. A script writes its pages at once.
  const accounts: DatabaseBackupFile["auth"] = { users: [], identities: [] };
  if (components.auth) {
    checkStop();
    report({ percent: 20, phase: "Exporting Auth Users & Buckets (Phase 2/4)" });
    let total = 0;
    for (let offset = 0; ; offset += AUTH_PAGE) {
      checkStop();
      report({ detail: `Exporting auth.users batch (offset ${offset})…` });
      const page = { p_offset: offset, p_limit: AUTH_PAGE };
      const batch = await call<AuthBatch>("export_platform_auth_batch", page);
      const count = batch.user_count || 0;
      if (!isSql) {
        accounts.users.push(...(batch.users ?? []));
        accounts.identities.push(...(batch.identities ?? []));
      } else if (batch.sql) {
        await write(`-- Auth & Storage Buckets Batch (offset ${offset})\n${batch.sql}\n`);
      }
      // With many files more batches come than the accounts need.
      total += batch.users?.length ?? 0;
      report({ stats: { authUsersProcessed: total } });
      // A page that isn't full is the last. Counts of 500, 500 and 200 end the loop at the third
      // page; after exactly two full pages a third, empty one is needed.
      if (count < AUTH_PAGE) break;
    }
    report({
      log: `Exported ${total} auth user account(s) + ${manifest.storage_buckets.length} storage bucket definition(s).`,
    });
  }
  if (!isSql) await write(`  "auth": ${indented(accounts, 1)},\n  "tables": {`);

  if (tables.length) report({ phase: "Exporting Multi-Tenant Tables (Phase 3/4)" });
  let processed = 0;
  for (const [index, { table_name, row_count }] of tables.entries()) {
    const place = index + 1;
    checkStop();
    // Announced before the table is copied. Of four tables the first shows 22 + 18 = 40 percent
    // and the last 94, which leaves room for the 97 of the sequence phase.
    report({
      percent: 22 + Math.round((place / tables.length) * 72),
      detail: `Table ${place}/${tables.length}: public.${table_name} (${grouped(row_count)} rows)`,
    });
    if (!isSql) await write(`${index ? "," : ""}\n    ${JSON.stringify(table_name)}: [`);
    let isFirstRow = true;
    // Long rows fill their pages sooner, so that only the last answer tells where the table ends.
    for (let offset = 0; row_count > 0; offset += rowsAtOnce) {
      checkStop();
      const page = {
        p_table_name: table_name,
        p_offset: offset,
        p_limit: rowsAtOnce,
        p_form: isSql ? "sql" : "rows",
      };
      const batch = await call<TableBatch>("export_platform_table_batch", page).catch((error) => {
        throw new Error(`Table ${table_name}: ${error.message}`);
      });
      const count = batch.row_count || 0;
      if (isSql && count && batch.sql) {
        await write(
          `-- Table: public.${table_name} (offset ${offset}, ${count} rows)\n${batch.sql}\n`,
        );
      }
      if (!isSql && batch.rows?.length) {
        const rows = batch.rows.map((row) => `\n      ${indented(row, 3)}`).join(",");
        await write(isFirstRow ? rows : `,${rows}`);
        isFirstRow = false;
      }
      processed += count;
      if (count) report({ stats: { rowsProcessed: processed, tablesDone: place } });
      if (count < rowsAtOnce) break;
    }
    if (!isSql) await write(isFirstRow ? "]" : "\n    ]");
    report({
      stats: { tablesDone: place },
      log: row_count ? `✓ Exported public.${table_name} (${grouped(row_count)} rows)` : undefined,
    });
  }
  if (!isSql) await write(tables.length ? "\n  }\n}" : "}\n}");

  if (isSql && components.sequences) {
    report({ phase: "Finalizing Sequence Values (Phase 4/4)", percent: 97 });
    // The request carries no offset: the loop relies on the server function to give something new
    // each time and nothing in the end.
    for (;;) {
      checkStop();
      const changes = await call<string | null>("export_platform_changes_sql", {
        p_limit: rowsAtOnce,
      });
      if (!changes) break;
      await write(changes);
    }
    const sql = await call<string | null>("export_platform_sequences_sql");
    if (sql) await write(`\n${SEQUENCES}\n${sql}\n`);
    report({
      log: `Appended ${manifest.sequences.length} identity/serial sequence reset statement(s).`,
    });
  }
  // Reached only when no step has thrown, so a stopped or failed run leaves a script without this
  // line.
  if (isSql) await write(`${END}\n`);
}

/**
 * JSON escapes line breaks inside strings, so the breaks replaced here are those of the layout,
 * and no value changes. Each level adds two spaces.
 */
const indented = (value: unknown, depth: number) =>
  JSON.stringify(value, null, 2).replaceAll("\n", `\n${"  ".repeat(depth)}`);

/**
 * The settings come before any data, so that the rest is read as UTF-8 and backslashes in plain
 * quoted text stay ordinary characters.
 */
function scriptHeader({ environment, url }: Options, manifest: BackupManifest) {
  const rule = `-- ${"=".repeat(69)}`;
  return `${rule}
-- Dizodad Complete PostgreSQL Backup Archive
-- Source Environment : ${environment.toUpperCase()} (${url})
-- PostgreSQL Version : ${manifest.pg_version}
-- Exported At (UTC)  : ${new Date().toISOString()}
-- Tables in Manifest : ${manifest.tables.length} (${manifest.db_size_pretty})
${rule}

SET client_encoding = 'UTF8';
SET standard_conforming_strings = on;

`;
}

/**
 * The ledger table has to exist before the first entry. An entry follows the statements of its
 * migration, so a script cut short in between doesn't list a file whose statements it lacks.
 */
function schemaScript(migrations: SqlFile[]) {
  const rule = `-- ${"-".repeat(69)}`;
  return [
    `${rule}\n-- PHASE 1: SCHEMA MIGRATIONS (0001 .. ${migrations.at(-1)?.name})\n${rule}\n${LEDGER_SQL}\n`,
    ...migrations.map(
      ({ name, sql }) => `-- >>> Migration: ${name}\n${sql}\n${ledgerEntrySql(name)}\n\n`,
    ),
  ].join("");
}
