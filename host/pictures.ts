import type { Database } from "../backend/database";
import { createShares } from "../backend/shares";
import { databaseFiles, type FileStore } from "../backend/storage/files";
import type { StoredObject } from "../backend/storage/objects";
import { SettingsError } from "./settings";

/** A database server keeps the uploaded pictures itself; beside the embedded database they lie in a folder. */
export const WAYS = ["to-database", "to-folder"] as const;
export type Way = (typeof WAYS)[number];

/**
 * Brings all pictures that a database server knows of from one place to the other. What is there already stays, so it can
 * run again. Answers how many came, and how many are in neither place.
 */
export async function bringPictures(database: Database, folder: FileStore, way: Way) {
  const list = (sql: string) => database.transaction(async (query) => (await query(sql)).rows);
  const [server] = await list("select to_regclass('storage.blobs') is not null as keeps_pictures");
  if (!server?.keeps_pictures) {
    throw new SettingsError(
      "This database has no place for pictures yet. Start the server with it once, and run this again.",
    );
  }
  const inDatabase = databaseFiles(createShares(database));
  const [from, to] = way === "to-database" ? [folder, inDatabase] : [inDatabase, folder];

  const objects = await list(
    "select version, metadata from storage.objects order by bucket_id, name",
  );
  const files = (objects as StoredObject[]).flatMap(({ version, metadata }) => [
    { version, size: metadata.size },
    ...(metadata.small ? [metadata.small] : []),
  ]);
  const found = { brought: 0, missing: 0 };
  for (const { version, size } of files) {
    if (await read(to, version, 1)) continue;
    const bytes = await read(from, version, size);
    if (bytes) await to.write(version, bytes);
    found[bytes ? "brought" : "missing"] += 1;
  }
  return found;
}

async function read(files: FileStore, version: string, size: number) {
  const bytes = await files.read(version, 0, Math.max(size - 1, 0));
  return bytes && new Uint8Array(await new Response(bytes).arrayBuffer());
}
