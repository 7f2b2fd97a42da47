import { readdirSync, readFileSync } from "node:fs";
import type { Database } from "../../backend/database";
import { runTogether } from "../script";

export type SeedOptions = {
  /** One password for all accounts; without one, nobody signs in with a password. */
  password?: string;
  /** The demo's platform administrator has another one: staff who practise share theirs. */
  adminPassword?: string;
  /** What stands behind the @ of the accounts' addresses. */
  domain: string;
};

/** The administrator, and a first restaurant that is ready to trade. */
export const seedLive = (database: Database, options: SeedOptions) =>
  fill(database, "live", options);

/** The demo's restaurants with their people and a believable evening. */
export async function seedDemo(database: Database, options: SeedOptions) {
  return (await moveIn(database, options)) || fill(database, "demo", options);
}

/** The domain of accounts in a demo that was filled ahead, for others to move into. */
export const READY_MADE = "sandbox.invalid";

/** Makes a copy of the ready-made demo this installation's own: the evening is today, and its people can sign in. */
async function moveIn(database: Database, { password, adminPassword, domain }: SeedOptions) {
  if (domain === READY_MADE) return false;
  return database.transaction(async (query) => {
    const { rows } = await query("select from auth.users where email like '%@' || $1 limit 1", [
      READY_MADE,
    ]);
    if (!rows.length) return false;
    await query("select shift_demo_instants((select min(taken_at) from demo_baselines))");
    await query(
      `with account as (
        update auth.users set email = split_part(email, '@', 1) || '@' || $1,
          encrypted_password = case when email like 'demo.admin@%' then admins.hash else everybodys.hash end
        from (select extensions.crypt($2, extensions.gen_salt('bf', 10)) as hash) everybodys,
          (select extensions.crypt($3, extensions.gen_salt('bf', 10)) as hash) admins
        returning id, email
      )
      update auth.identities set identity_data = identity_data || jsonb_build_object('email', account.email)
      from account where user_id = account.id`,
      [domain, password ?? null, adminPassword ?? null],
    );
    return true;
  });
}

/** Runs every SQL file of a folder, in order and all or none, in a database without accounts. Answers whether it did. */
async function fill(database: Database, folder: "live" | "demo", options: SeedOptions) {
  const { rows } = await database.transaction((query) =>
    query("select exists (select from auth.users) as is_filled"),
  );
  if (rows[0]?.is_filled) return false;

  const files = readdirSync(new URL(`${folder}/`, import.meta.url)).filter((name) =>
    name.endsWith(".sql"),
  );
  const parts = [
    { name: "beginning", sql: ONLY_ONCE },
    { name: "options", sql: optionsForSql(options) },
    ...["helpers.sql", ...files.sort().map((name) => `${folder}/${name}`)].map((name) => ({
      name,
      sql: readFileSync(new URL(name, import.meta.url), "utf8"),
    })),
    { name: "end", sql: "drop schema seed cascade;" },
  ];
  return runTogether(database, parts).then(
    () => true,
    (error) => {
      if (error.message.includes(FILLED_MEANWHILE)) return false;
      throw error;
    },
  );
}

/** Several hosts may start at the same moment before one empty database. */
const FILLED_MEANWHILE = "Another host has filled this database";
const ONLY_ONCE = `select pg_advisory_xact_lock(7203942);
do $$ begin
  if exists (select from auth.users) then raise exception '${FILLED_MEANWHILE}'; end if;
end $$;`;

function optionsForSql({ password, adminPassword, domain }: SeedOptions) {
  const text = (value: string) => `'${value.replaceAll("'", "''")}'`;
  const hashOf = (secret?: string) =>
    secret ? `extensions.crypt(${text(secret)}, extensions.gen_salt('bf', 10))` : "''";
  return `select set_config('seed.domain', ${text(domain)}, true), set_config('seed.password_hash', ${hashOf(password)}, true),
    set_config('seed.admin_password_hash', ${hashOf(adminPassword)}, true);`;
}
