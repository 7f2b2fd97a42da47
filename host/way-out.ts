import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { unpackImage } from "../backend/image";
import { dist } from "../scripts/freshness";
import { copiesOf } from "./snapshots";

/** What the operator can do when his restaurants' database doesn't open. He has no time to search for it. */
export async function wayOut(dataDir: string, reason: string) {
  const folder = join(dataDir, "live");
  const { files } = unpackImage(await readFile(join(dist, "empty-database/image.data")));
  const engine = new TextDecoder().decode(files.get("/PG_VERSION") ?? undefined).trim();
  const writer = (await readFile(join(folder, "PG_VERSION"), "utf8").catch(() => "")).trim();
  if (/^\d+$/.test(writer) && writer !== engine) {
    return `The live database in ${folder} was written with PostgreSQL ${writer}, and this version reads those of PostgreSQL ${engine}. It stays as it was. Install the version that you had, start it, and save a backup from its console (System → Email, Branding & Database). Then install this one again, move the folder away, and bring the backup back: npm run restore -- FILE`;
  }
  return `The live database in ${folder} can't be opened and stays as it was: ${reason.replace(/\.?$/, ".")} If that lasts, move the folder away, keep it, and bring back the newest copy: ${(await restoringCommand(dataDir)) ?? "npm run restore -- FILE"}`;
}

/** Brings back the newest copy that this server has made by itself. */
export async function restoringCommand(dataDir: string) {
  const newest = (await copiesOf("live", join(dataDir, "backups")).catch(() => [])).at(-1);
  return newest && `npm run restore -- ${newest.path}`;
}
