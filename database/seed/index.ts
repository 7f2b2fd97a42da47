import { readdirSync, readFileSync } from "node:fs";
import type { Database } from "../../backend/database";
import { runTogether } from "../script";

export type SeedOptions = {
  /** One password for all accounts; without one, nobody signs in with a password. */
  password?: string;
  /** What stands behind the @ of the accounts' addresses. */
  domain: string;
};

/** The administrator, and a first restaurant that is ready to trade. */
export const seedLive = (database: Database, options: SeedOptions) =>
  fill(database, "live", options);

/** The demo's restaurants with their people and a believable evening. */
export const seedDemo = (database: Database, options: SeedOptions) =>
  fill(database, "demo", options);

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

function optionsForSql({ password, domain }: SeedOptions) {
  const text = (value: string) => `'${value.replaceAll("'", "''")}'`;
  const hash = password
    ? `extensions.crypt(${text(password)}, extensions.gen_salt('bf', 10))`
    : "''";
  return `select set_config('seed.domain', ${text(domain)}, true), set_config('seed.password_hash', ${hash}, true);`;
}
