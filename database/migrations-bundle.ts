import type { Schema } from "./apply";
import type { SqlFile } from "./script";

/** What a backup takes the schema from. It ships with the page as `/backup-migrations-bundle.json`. */
export type MigrationsBundle = { generated_at: string; count: number; migrations: SqlFile[] };

/**
 * The migrations as any PostgreSQL takes them. What a Supabase host brings along, the first one lays down where it is
 * missing; each can run again on a filled database.
 */
export function migrationsBundle({ prelude, migrations }: Schema, generatedAt: string) {
  const [first, ...others] = migrations;
  if (!first) throw new Error("There are no migrations");
  const sql = `do $begin$ begin
  if exists (select from pg_roles where rolname = 'supabase_admin') then return; end if;
  execute $prelude$${prelude}$prelude$;
end $begin$;

${first.sql}`;
  // A function may use a column that a later file adds.
  const all = [{ name: first.name, sql }, ...others].map((file) => ({
    name: file.name,
    sql: `set check_function_bodies = off;\n${file.sql}`,
  }));
  return { generated_at: generatedAt, count: all.length, migrations: all };
}
