/*
 * Seeds the demo into a copy of the empty database and writes what comes of it under `dist`: the
 * data's image, the engine's files, a snapshot as JSON and the bundle of migrations. The order
 * counts: the snapshot is read while the database is as seeded, then descriptions, dead rows and
 * statistics are cut down, and only then is the image taken. One `builtAt` goes to snapshot, image
 * and bundle alike.
 */
import { mkdir, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { openImage } from "../backend/embedded";
import { ENGINE_FILES, packImage, readEngineFiles, takeImage } from "../backend/image";
import { fingerprintOf } from "../database/apply";
import { emptyDatabase } from "../database/empty";
import { readSchema } from "../database/files";
import { migrationsBundle } from "../database/migrations-bundle";
import { READY_MADE, seedDemo } from "../database/seed";
import { demoSnapshot } from "../database/seed/snapshot";
import { compress } from "./compress";
import { building, dist } from "./freshness";

/** The migrations for backups, and the demo: for new data folders, and for pages that run it themselves. */
await building("data", async () => {
  const schema = readSchema();
  const builtAt = new Date().toISOString();
  const empty = await emptyDatabase();
  const database = await openImage(empty.files);
  await seedDemo(database, { domain: READY_MADE });

  const snapshot = await demoSnapshot(database, builtAt);
  const about = {
    id: `${fingerprintOf(schema)}-${Date.now().toString(36)}`,
    builtAt,
    defaultGuestQrToken: snapshot.defaultGuestQrToken,
    catalog: empty.about,
  };
  // Every visitor of the demo loads what is in here. Nobody reads what PostgreSQL says about its own functions.
  await database.exec("delete from pg_description");
  // Deleting only marks rows as dead. The full vacuum rewrites the tables without them, which is
  // what makes the files smaller.
  await database.exec("vacuum full");
  // Holds for this session, so it has to come before `analyze`, which then keeps up to 10 common
  // values per column instead of PostgreSQL's usual 100.
  await database.exec("set default_statistics_target = 10");
  await database.exec("analyze");
  const engineFiles = new Map([[ENGINE_FILES, readEngineFiles(database.engine)]]);
  const image = await takeImage(database.engine, about);

  await mkdir(join(dist, "demo-database"), { recursive: true });
  await writeCompressed("demo-database/engine.data", packImage({ about: {}, files: engineFiles }));
  await writeCompressed("demo-database/image.data", packImage(image));
  await writeFile(join(dist, "public-demo-snapshot.v1.json"), JSON.stringify(snapshot));
  await writeFile(
    join(dist, "backup-migrations-bundle.json"),
    JSON.stringify(migrationsBundle(schema, builtAt)),
  );
});

async function writeCompressed(name: string, content: Uint8Array) {
  const file = join(dist, name);
  await writeFile(file, content);
  await compress(file);
}
