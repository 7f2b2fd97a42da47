import { mkdir, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { openImage } from "../backend/embedded";
import { packImage, takeImage } from "../backend/image";
import { fingerprintOf } from "../database/apply";
import { emptyDatabase } from "../database/empty";
import { readSchema } from "../database/files";
import { migrationsBundle } from "../database/migrations-bundle";
import { READY_MADE, seedDemo } from "../database/seed";
import { demoSnapshot } from "../database/seed/snapshot";
import { compress } from "./compress";
import { building, dist } from "./freshness";

/** The migrations for backups, the databases that new data folders start with, and the demo that runs inside the page. */
await building("data", async () => {
  const schema = readSchema();
  const builtAt = new Date().toISOString();
  const empty = await emptyDatabase();
  await mkdir(join(dist, "empty-database"), { recursive: true });
  await writeFile(join(dist, "empty-database/image.data"), packImage(empty));
  const database = await openImage(empty.files);
  await seedDemo(database, { domain: READY_MADE });

  const snapshot = await demoSnapshot(database, builtAt);
  const about = {
    id: `${fingerprintOf(schema)}-${Date.now().toString(36)}`,
    builtAt,
    defaultGuestQrToken: snapshot.defaultGuestQrToken,
    catalog: empty.about,
  };
  await database.exec("vacuum full");
  await database.exec("analyze");
  const image = packImage(await takeImage(database.engine, about));

  await mkdir(join(dist, "demo-database"), { recursive: true });
  const file = join(dist, "demo-database/image.data");
  await writeFile(file, image);
  await compress(file);
  await writeFile(join(dist, "public-demo-snapshot.v1.json"), JSON.stringify(snapshot));
  await writeFile(
    join(dist, "backup-migrations-bundle.json"),
    JSON.stringify(migrationsBundle(schema, builtAt)),
  );
});
