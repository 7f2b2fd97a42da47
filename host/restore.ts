import { createReadStream, existsSync } from "node:fs";
import { rm } from "node:fs/promises";
import { basename, join } from "node:path";
import { createInterface } from "node:readline";
import { createGunzip } from "node:zlib";
import { FOR_IMAGE, openEmbedded } from "../backend/embedded";
import { durableFolder } from "./durable-folder";
import { SettingsError } from "./settings";

/** Where one part of a backup ends and the next begins: each is a script of its own. */
const BEGINNING =
  /^-- (>>> Migration: \S+|Auth & Storage Buckets Batch \(offset \d+\)|Table: public\.\w+ \(offset \d+, \d+ rows\))$/;

/** Makes the database of a data folder from a backup. Answers which one it was. */
export async function restoreDatabase(file: string, dataDir: string) {
  const name = /^dizodad-(live|demo)-backup-.*\.sql(\.gz)?$/.exec(basename(file))?.[1];
  if (name !== "live" && name !== "demo") {
    throw new SettingsError(
      `${file} is no backup script: those are called dizodad-live-backup-….sql.`,
    );
  }
  const folder = join(dataDir, name);
  if (existsSync(folder)) {
    throw new SettingsError(`There is a database in ${folder}. Move it away first, and keep it.`);
  }
  const database = await openEmbedded({ ...FOR_IMAGE, ...durableFolder(folder) });
  try {
    for await (const script of partsOf(file)) await database.exec(script);
    await database.close();
  } catch (error) {
    await database.close().catch(() => undefined);
    // Half a database looks like a whole one.
    await rm(folder, { recursive: true });
    throw error;
  }
  return name;
}

async function* partsOf(file: string) {
  const raw = createReadStream(file);
  const input = file.endsWith(".gz") ? raw.pipe(createGunzip()) : raw;
  raw.on("error", (error) => input.destroy(error));
  let part: string[] = [];
  for await (const line of createInterface({ input, crlfDelay: Number.POSITIVE_INFINITY })) {
    if (BEGINNING.test(line) && part.at(-1) === "") {
      yield part.join("\n");
      part = [];
    }
    part.push(line);
  }
  yield part.join("\n");
}
