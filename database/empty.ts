import { mkdir, readdir, readFile, rm, stat, writeFile } from "node:fs/promises";
import { fileURLToPath } from "node:url";
import { FOR_IMAGE, openEmbedded } from "../backend/embedded";
import { type Image, packImage, takeImage, unpackImage } from "../backend/image";
import { moveFile } from "../backend/keep-file";
import { type CatalogRecord, readCatalogRecord } from "../backend/rest/catalog";
import { applyMigrations, fingerprintOf } from "./apply";
import { readSchema } from "./files";

const folder = new URL("../node_modules/.cache/empty-databases/", import.meta.url);

/**
 * The files of an embedded database with every migration and no rows. Making them takes long and needs much memory,
 * so they are made once for each state of the migrations, and every new database starts as a copy.
 */
export async function emptyDatabase(): Promise<Image<CatalogRecord>> {
  const schema = readSchema();
  const file = new URL(`${fingerprintOf(schema)}.database`, folder);
  const kept = await readFile(file).catch(() => undefined);
  if (kept) return unpackImage(kept);

  const database = await openEmbedded(FOR_IMAGE);
  await applyMigrations(database, schema);
  const image = packImage(await takeImage(database.engine, await readCatalogRecord(database)));
  await mkdir(folder, { recursive: true });
  await removeOldImages();
  // Several may be making it at the same moment: each puts a whole file in place.
  const draft = new URL(`${crypto.randomUUID()}.tmp`, folder);
  await writeFile(draft, image, { flush: true });
  await moveFile(fileURLToPath(draft), fileURLToPath(file));
  return unpackImage(image);
}

/** Images of earlier migrations would pile up. */
async function removeOldImages() {
  const anHourAgo = Date.now() - 3_600_000;
  for (const name of await readdir(folder)) {
    const file = new URL(name, folder);
    const about = await stat(file).catch(() => null);
    if (about && about.mtimeMs < anHourAgo) await rm(file, { force: true });
  }
}
