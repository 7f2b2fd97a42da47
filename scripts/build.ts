import { mkdir, readdir, readFile, rm, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { promisify } from "node:util";
import { brotliCompress, constants, gzip } from "node:zlib";
import { build } from "vite";
import { FOR_IMAGE, openEmbedded } from "../backend/embedded";
import { packImage, takeImage } from "../backend/image";
import { readCatalogRecord } from "../backend/rest/catalog";
import { applyMigrations, fingerprintOf } from "../database/apply";
import { readSchema } from "../database/files";
import { seedDemo } from "../database/seed";
import { demoSnapshot } from "../database/seed/snapshot";
import { buildPrintBridge } from "./build-print-bridge";
import { building, dist, root, staleProducts } from "./freshness";

// `npm run build` makes what a web server needs in dist/, and leaves out what has not changed.

const stale = staleProducts();
await Promise.all([
  stale.includes("client") && building("client", buildClient),
  stale.includes("data") && building("data", buildData),
  stale.includes("printBridge") && building("printBridge", () => buildPrintBridge()),
]);

async function buildClient() {
  // Tests start the host too, and their setting would give everybody after them React's slow development version.
  process.env.NODE_ENV = "production";
  await rm(join(dist, "assets"), { recursive: true, force: true });
  await build({ root, logLevel: "error", build: { emptyOutDir: false } });
  const files = await readdir(join(dist, "assets"));
  const engine = files.filter((name) => /\.(wasm|data)$/.test(name));
  await Promise.all(engine.map((name) => compress(join(dist, "assets", name))));
}

/** Puts compressed copies beside a large file, which would otherwise keep its first visitor waiting. */
async function compress(file: string) {
  const bytes = await readFile(file);
  // The highest quality would take a minute for a tenth less.
  const fairlySmall = { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } };
  await Promise.all([
    promisify(brotliCompress)(bytes, fairlySmall).then((copy) => writeFile(`${file}.br`, copy)),
    promisify(gzip)(bytes, { level: 9 }).then((copy) => writeFile(`${file}.gz`, copy)),
  ]);
}

/** The migrations for backups, and the demo that runs inside the page. */
async function buildData() {
  const schema = readSchema();
  const builtAt = new Date().toISOString();
  const database = await openEmbedded(FOR_IMAGE);
  await applyMigrations(database, schema);
  await seedDemo(database, { domain: "sandbox.invalid" });

  const snapshot = await demoSnapshot(database, builtAt);
  const about = {
    id: `${fingerprintOf(schema)}-${Date.now().toString(36)}`,
    builtAt,
    defaultGuestQrToken: snapshot.defaultGuestQrToken,
    catalog: await readCatalogRecord(database),
  };
  await database.exec("vacuum full");
  await database.exec("analyze");
  const image = packImage(await takeImage(database.engine, about));

  await mkdir(join(dist, "demo-database"), { recursive: true });
  const file = join(dist, "demo-database/image.data");
  await writeFile(file, image);
  await compress(file);
  await writeFile(join(dist, "public-demo-snapshot.v1.json"), JSON.stringify(snapshot));
  const { migrations } = schema;
  await writeFile(
    join(dist, "backup-migrations-bundle.json"),
    JSON.stringify({ generated_at: builtAt, count: migrations.length, migrations }),
  );
}
