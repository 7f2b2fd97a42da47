import type { Database } from "../backend/database";
import { runTogether, type SqlFile } from "./script";

export type Schema = {
  /** Stands in for what a real Supabase host brings along. */
  prelude: string;
  migrations: SqlFile[];
};

/** Older databases have these files in their ledger. What they made stands in others by now. */
const FOLDED = [
  "0022_service_journeys.sql",
  "0089_older_databases.sql",
  "0092_kept_sums.sql",
  "0093_lists.sql",
  "0095_bills.sql",
  "0097_stock_and_invoices.sql",
  "0104_lines_of_their_own.sql",
  "0105_found_money.sql",
  "0107_booking_vouchers.sql",
  "0109_days_to_keep.sql",
  "0110_pieces_of_a_copy.sql",
  "0115_payment_checks.sql",
  "0116_portions.sql",
];

/** What the schema answers when a program older than the database wants to change it (`database_release`). */
const IS_OLDER = "DZ001";

/** This database belongs to another version, which knows what this one doesn't. */
export class ForeignDatabase extends Error {}

/** The database's user may not do what the first start needs. Its message says what somebody else can prepare for it. */
export class SmallRole extends Error {}

const NEWER = "A newer version of this program has worked with it. Install that one again.";

/**
 * Brings a database up to date, wholly or not at all. Every migration can run again on a filled database, and a
 * later one may build on an earlier one's functions: so when anything has changed since the last time, all of
 * them run, in order. Otherwise nothing does.
 */
export async function applyMigrations(database: Database, schema: Schema): Promise<string[]> {
  const fingerprint = fingerprintOf(schema);
  const names = schema.migrations.map(({ name }) => name);
  return again(async () => {
    const state = await inspect(database);
    if (state.fingerprint === fingerprint) return [];
    if (!state.isSupabase) await requireRights(database, !state.fingerprint);
    const unknown = state.applied.find((name) => !names.includes(name) && !FOLDED.includes(name));
    // An older version would put its own functions in place of those that the records need by now.
    if (unknown) {
      // A release keeps every file of those before it.
      const isNewer = names.every((name) => state.applied.includes(name));
      throw new ForeignDatabase(
        isNewer
          ? NEWER
          : "It was made before the first release, whose records can't be taken over. Begin with a new data folder, or go on with the version that you had.",
      );
    }
    await runTogether(database, scriptOf(schema, fingerprint, state.isSupabase)).catch((error) => {
      throw error.code === IS_OLDER ? new ForeignDatabase(NEWER) : error;
    });
    return names;
  });
}

/** Only a superuser can make a role that passes row rules, and with it all that others find ready. */
async function requireRights(database: Database, isNew: boolean) {
  const { rows } = await database.transaction((query) =>
    query(
      `select quote_ident(current_user) as me, array(
        select format(case when r.oid is null then 'create role %1$s nologin noinherit' || bypass || '; grant %1$s to %2$I;'
          when bypass <> '' and not r.rolbypassrls then 'alter role %1$s bypassrls; grant %1$s to %2$I;'
          else 'grant %1$s to %2$I;' end, name, current_user)
        from (values ('anon', ''), ('authenticated', ''), ('service_role', ' bypassrls')) needed (name, bypass)
        left join pg_roles r on r.rolname = name
        where r.oid is null or bypass <> '' and not r.rolbypassrls or not exists (
          select from pg_auth_members join pg_roles own on own.oid = member where roleid = r.oid and own.rolname = current_user)
        union all
        select format('grant set on parameter session_replication_role to %I;', current_user)
        where $1 and not has_parameter_privilege('session_replication_role', 'set')
        union all
        select format('grant create on database %I to %I;', current_database(), current_user)
        where $1 and not has_database_privilege(current_database(), 'create')
        union all
        select format('grant all on schema public to %I;', current_user)
        where $1 and not has_schema_privilege('public', 'create')
      ) as missing
      from pg_roles where rolname = current_user and not rolsuper`,
      [isNew],
    ),
  );
  const { me, missing } = (rows[0] ?? { missing: [] }) as { me?: string; missing: string[] };
  if (!missing.length) return;
  throw new SmallRole(
    `The database's user ${me} may not prepare it. Name a superuser for the first start, or let one run this in the same database before:\n${missing.join("\n")}`,
  );
}

/** Repeats what fails by an error that goes away by itself. */
export async function again<T>(work: () => Promise<T>): Promise<T> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await work();
    } catch (error) {
      if (attempt === 10 || !isPassing(error as Error & { code?: string })) throw error;
      await new Promise((resolve) => setTimeout(resolve, 50 * attempt));
    }
  }
}

function scriptOf({ prelude, migrations }: Schema, fingerprint: string, isSupabase: boolean) {
  const names = [...migrations.map(({ name }) => name), ...FOLDED];
  return [
    { name: "beginning", sql: takeTurns(fingerprint) },
    ...(isSupabase ? [] : [{ name: "prelude.sql", sql: prelude }]),
    { name: "ledger", sql: LEDGER },
    ...migrations,
    {
      name: "end",
      // With the folded names, or 1.0 would take a newer database for one from before its time.
      sql: `;insert into public._migrations (name) values ${names.map((name) => `(${literal(name)})`)}
        on conflict do nothing;
      comment on table public._migrations is ${literal(fingerprint)};
      notify pgrst, 'reload schema'`,
    },
  ];
}

const DONE_MEANWHILE = "Another service has brought this database up to date";

/** Two services that start at once on one database take turns; the second finds the work done. */
const takeTurns = (fingerprint: string) => `select pg_advisory_xact_lock(7203941);
select set_config('check_function_bodies', 'off', true);
do $$ begin
  if obj_description(to_regclass('public._migrations')) = ${literal(fingerprint)} then
    raise exception '${DONE_MEANWHILE}';
  end if;
end $$;`;

/**
 * Errors that go away by themselves. Roles belong to the whole server, where no lock reaches from one database to the
 * next: when two databases make them at the same moment, one fails. And a service that is still at work may have
 * locked the same tables in another order.
 */
function isPassing({ message, code }: Error & { code?: string }) {
  return (
    code === "40P01" ||
    /pg_authid|pg_auth_members|tuple concurrently updated/.test(message) ||
    message.includes(DONE_MEANWHILE)
  );
}

const LEDGER = `
create table if not exists public._migrations (name text primary key, applied_at timestamptz not null default now());
alter table public._migrations enable row level security;
revoke all on public._migrations from anon, authenticated;`;

async function inspect(database: Database) {
  return database.transaction(async (query) => {
    const { rows } =
      await query(`select obj_description(to_regclass('public._migrations')) as fingerprint,
      to_regclass('public._migrations') is not null as has_ledger,
      exists (select from pg_roles where rolname = 'supabase_admin') as is_supabase`);
    const [state] = rows;
    const ledger = state?.has_ledger
      ? await query("select name from public._migrations")
      : undefined;
    return {
      fingerprint: state?.fingerprint,
      isSupabase: Boolean(state?.is_supabase),
      applied: (ledger?.rows ?? []).map(({ name }) => String(name)).sort(),
    };
  });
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

function literal(text: string): string {
  return `'${text.replaceAll("'", "''")}'`;
}
