import { createReadStream, existsSync, statSync } from "node:fs";
import { rm } from "node:fs/promises";
import { basename, join } from "node:path";
import { createGunzip } from "node:zlib";
import { isDiskFull } from "../backend/disk-full";
import { FOR_IMAGE, openEmbedded } from "../backend/embedded";
import { END, SEQUENCES } from "../database/backup";
import { durableFolder } from "./durable-folder";
import { fillFolder } from "./new-database";
import { findForeign, NotOurs } from "./ownership";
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
  if (!statSync(file, { throwIfNoEntry: false })?.isFile())
    throw new SettingsError(`There is no file ${file}.`);
  if (findForeign(file, true)) throw new NotOurs(file, file);
  const folder = join(dataDir, name);
  if (existsSync(folder)) {
    throw new SettingsError(`There is a database in ${folder}. Move it away first, and keep it.`);
  }
  if (!(await hasEnd(file))) {
    throw new SettingsError(
      `${file} is cut off: its end is missing. Nothing was restored. Copy it anew, or take an older backup.`,
    );
  }
  await fillFolder(folder, async (draft) => {
    const database = await openEmbedded({ ...FOR_IMAGE, ...durableFolder(draft) });
    try {
      for await (const script of partsOf(file)) await database.exec(script);
    } catch (error) {
      await database.close().catch(() => undefined);
      await rm(draft, { recursive: true });
      if (isDiskFull(error)) throw error;
      throw new SettingsError(
        `${file} is damaged: ${(error as Error).message.replace(/\.?$/, ".")} Nothing was restored. Copy it anew, or take an older backup.`,
      );
    }
    await database.close();
  });
  return name;
}

async function hasEnd(file: string) {
  let last = "";
  let isOld = true;
  try {
    for await (const line of linesOf(file)) {
      if (line) last = line;
      if (line === SEQUENCES) isOld = false;
    }
  } catch (error) {
    // After a power cut, a copy may have its length and hold nothing but zeros from somewhere on.
    if (/^Z_(BUF|DATA)_ERROR$/.test((error as NodeJS.ErrnoException).code ?? "")) return false;
    throw new SettingsError(`${file} can't be read: ${(error as Error).message}.`);
  }
  return last === END || (isOld && /^select setval\(.*\);$/.test(last));
}

async function* partsOf(file: string) {
  let part: string[] = [];
  let holdsRows = false;
  let isInText = false;
  for await (const line of linesOf(file)) {
    // A guest's note may look like a beginning, too.
    if (!isInText && BEGINNING.test(line) && part.at(-1) === "") {
      yield part.join("\n");
      part = [];
      holdsRows = !line.startsWith("-- >>>");
    }
    part.push(line);
    // Among rows each quote opens or closes a text; those within one are doubled. Functions have other ways as well.
    if (holdsRows && line.split("'").length % 2 === 0) isInText = !isInText;
  }
  yield part.join("\n");
}

/** What ends a line elsewhere, such as a carriage return, belongs to the texts that are stored. */
async function* linesOf(file: string) {
  const raw = createReadStream(file);
  const input = file.endsWith(".gz") ? raw.pipe(createGunzip()) : raw;
  raw.on("error", (error) => input.destroy(error));
  let line = "";
  for await (const piece of input.setEncoding("utf8")) {
    const [end, ...lines] = piece.split("\n");
    line += end;
    for (const next of lines) {
      yield line;
      line = next;
    }
  }
  yield line;
}
