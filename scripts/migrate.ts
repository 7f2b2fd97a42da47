import { openPostgres } from "../backend/postgres";
import { applyMigrations } from "../database/apply";
import { readSchema } from "../database/files";

// `npm run migrate` brings the database that DATABASE_URL names up to date: a Supabase, or any PostgreSQL.

const url = process.env.DATABASE_URL;
if (!url) {
  console.error(
    "Set DATABASE_URL to the address of the database, such as postgresql://user:password@host/name.",
  );
  process.exit(1);
}
try {
  const database = await openPostgres(url, { connections: 1 });
  const applied = await applyMigrations(database, readSchema());
  await database.close();
  console.log(
    applied.length > 0 ? `Applied ${applied.length} migrations.` : "Everything was up to date.",
  );
} catch (error) {
  console.error(
    `The migrations were not applied: ${error instanceof Error ? error.message : error}`,
  );
  process.exit(1);
}
