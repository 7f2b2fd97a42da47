import { mkdir, rm, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { promisify } from "node:util";
import { gzip } from "node:zlib";
import { build } from "vite";
import { openEmbedded } from "../backend/embedded";
import { packImage, takeImage } from "../backend/image";
import { applyMigrations, fingerprintOf } from "../database/apply";
import { readSchema } from "../database/files";
import { seedDemo } from "../database/seed";
import { demoSnapshot } from "../database/seed/snapshot";
import { building, dist, root, staleProducts } from "./freshness";

// `npm run build` makes what a web server needs in dist/, and leaves out what has not changed.

const stale = staleProducts();
await Promise.all([
  stale.includes("client") && building("client", buildClient),
  stale.includes("data") && building("data", buildData),
]);

async function buildClient() {
  await rm(join(dist, "assets"), { recursive: true, force: true });
  await build({ root, logLevel: "error", build: { emptyOutDir: false } });
}

/** The migrations for backups, and the demo that runs inside the page. */
async function buildData() {
  const schema = readSchema();
  const builtAt = new Date().toISOString();
  const database = await openEmbedded();
  await applyMigrations(database, schema);
  await seedDemo(database, { domain: "sandbox.invalid" });

  const snapshot = await demoSnapshot(database, builtAt);
  const about = {
    id: `${fingerprintOf(schema)}-${Date.now().toString(36)}`,
    builtAt,
    defaultGuestQrToken: snapshot.defaultGuestQrToken,
  };
  const image = packImage(await takeImage(database.engine, about));
  await database.close();

  await mkdir(join(dist, "demo-database"), { recursive: true });
  await writeFile(
    join(dist, "demo-database/image.bin"),
    await promisify(gzip)(image, { level: 9 }),
  );
  await writeFile(join(dist, "public-demo-snapshot.v1.json"), JSON.stringify(snapshot));
  const { migrations } = schema;
  await writeFile(
    join(dist, "backup-migrations-bundle.json"),
    JSON.stringify({ generated_at: builtAt, count: migrations.length, migrations }),
  );
}
