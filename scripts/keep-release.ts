import { writeFileSync } from "node:fs";
import { gzipSync } from "node:zlib";
import { openTestBackend } from "../backend/testing";
import { writeBackup } from "../database/backup";
import { readSchema } from "../database/files";
import { migrationsBundle } from "../database/migrations-bundle";
import { seedDemo } from "../database/seed";

// `npx tsx scripts/keep-release.ts 1.0` keeps the database of a release, filled with the demo's records. From then on
// the tests bring it up to date with every change.

const [version] = process.argv.slice(2);
if (!version) throw new Error("Name the release: npx tsx scripts/keep-release.ts 1.0");

const back = await openTestBackend();
await seedDemo(back.database, { domain: "release.invalid" });
const operator = await back.userId("operator");
await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [operator]);
const client = await back.as("operator");
const pieces: string[] = [];
await writeBackup({
  environment: "demo",
  url: `release ${version}`,
  format: "sql",
  components: { schema: true, auth: true, tables: true, sequences: true },
  loadMigrations: async () => migrationsBundle(readSchema(), new Date().toISOString()).migrations,
  write: (text) => pieces.push(text),
  call: async (name, args) => (await client.rpc(name, args).throwOnError()).data,
});
const file = new URL(`../database/releases/${version}.sql.gz`, import.meta.url);
writeFileSync(file, gzipSync(pieces.join(""), { level: 9 }));
await back.close();
