import type { Database } from "../backend/database";

export type SqlFile = { name: string; sql: string };
export type Schema = {
  /** Stands in for what a real Supabase host brings along. */
  prelude: string;
  migrations: SqlFile[];
};

/**
 * Brings a database up to date. Every migration can run again on a filled database, and a later one
 * may build on an earlier one's functions: so when anything has changed since the last time, all of
 * them run, in order. Otherwise nothing does.
 */
export async function applyMigrations(database: Database, schema: Schema): Promise<string[]> {
  const fingerprint = fingerprintOf(schema);
  const host = await inspect(database);
  if (host.fingerprint === fingerprint) return [];

  if (!host.is_supabase) await preparePlainServer(database, schema.prelude);
  await database.exec(LEDGER);
  for (const { name, sql } of schema.migrations) {
    // One script is one transaction: a migration is there with its line in the ledger, or not at all.
    await database
      .exec(
        `${LOCK};\n${sql};\ninsert into public._migrations (name) values (${literal(name)}) on conflict do nothing`,
      )
      .catch((error) => {
        throw Object.assign(error, { message: `${name}: ${describe(error, sql)}` });
      });
  }
  await database.exec(
    `comment on table public._migrations is ${literal(fingerprint)}; notify pgrst, 'reload schema'`,
  );
  return schema.migrations.map(({ name }) => name);
}

/**
 * Roles belong to the whole server, where no lock reaches from one database to the next. When two
 * databases make them at the same moment, one fails, and succeeds a moment later.
 */
async function preparePlainServer(database: Database, prelude: string) {
  for (let attempt = 1; ; attempt++) {
    try {
      return await database.exec(`${LOCK};\n${prelude}`);
    } catch (error) {
      const isRace = /pg_authid|pg_auth_members|tuple concurrently updated/.test(String(error));
      if (!isRace || attempt === 10) throw error;
      await new Promise((resolve) => setTimeout(resolve, 20 * attempt));
    }
  }
}

/** Two services that start at once on one database take turns. */
const LOCK = "select pg_advisory_xact_lock(7203941)";

const LEDGER = `${LOCK};
create table if not exists public._migrations (name text primary key, applied_at timestamptz not null default now());
alter table public._migrations enable row level security;
revoke all on public._migrations from anon, authenticated`;

async function inspect(database: Database) {
  const { rows } = await database.transaction((query) =>
    query(`select obj_description(to_regclass('public._migrations')) as fingerprint,
      exists (select from pg_roles where rolname = 'supabase_admin') as is_supabase`),
  );
  return rows[0] as { fingerprint: string | null; is_supabase: boolean };
}

/** Tells one state of the files from another (FNV-1a, twice with different starts). */
export function fingerprintOf({ prelude, migrations }: Schema): string {
  const text = [prelude, ...migrations.map(({ name, sql }) => `${name}\n${sql}`)].join("\n");
  return [0x811c9dc5, 0x01234567]
    .map((start) => {
      let hash = start;
      for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), 0x01000193);
      return (hash >>> 0).toString(16).padStart(8, "0");
    })
    .join("");
}

/** The message with the line of the file that PostgreSQL stumbled over. */
function describe(error: { message: string; position?: string }, sql: string): string {
  const position = Number(error.position ?? 0) - `${LOCK};\n`.length;
  return position > 0
    ? `${error.message} (line ${sql.slice(0, position).split("\n").length})`
    : error.message;
}

function literal(text: string): string {
  return `'${text.replaceAll("'", "''")}'`;
}
