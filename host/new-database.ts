import { existsSync } from "node:fs";
import { mkdir, readFile, rm, rmdir, writeFile } from "node:fs/promises";
import { dirname, join } from "node:path";
import { type Files, unpackImage } from "../backend/image";
import { moveFile } from "../backend/keep-file";
import { createQueues } from "../backend/turns";
import { dist } from "../scripts/freshness";
import { type Environment, SettingsError } from "./settings";
import { restoringCommand } from "./way-out";

/** Puts a ready-made database where none is yet. Creating one here would take more memory than a small computer has. */
export async function provideDatabase(folder: string, name: Environment) {
  const has = (file: string) => existsSync(join(folder, file));
  // Somebody was interrupted while he copied or removed it. Of a demo nothing is lost.
  const isHalf = name === "demo" && !has("global/pg_control") && (has("PG_VERSION") || has("base"));
  if (isHalf) await rm(folder, { recursive: true });
  else if (has("PG_VERSION")) return;
  await rmdir(folder).catch(async (error) => {
    if (error.code === "ENOENT") return;
    const sentence = `${folder} holds something else than a database. Move it away.`;
    // It may be one that has lost files: started without them, the restaurant would stand there empty.
    const command = name === "live" && (await restoringCommand(dirname(folder)));
    throw new SettingsError(
      command ? `${sentence} Then bring back the newest copy: ${command}` : sentence,
    );
  });
  const image = join(dist, name === "live" ? "empty-database" : "demo-database", "image.data");
  const { files } = unpackImage(await readFile(image));
  await fillFolder(folder, (draft) => write(files, draft));
}

/** Whole and on the disk, or not at all: a power cut on the way leaves nothing that looks like a database. */
export async function fillFolder(folder: string, fill: (draft: string) => Promise<void>) {
  const draft = `${folder}.new`;
  await rm(draft, { recursive: true, force: true });
  await mkdir(draft, { mode: 0o700 });
  await fill(draft);
  await moveFile(draft, folder);
}

async function write(files: Files, folder: string) {
  // Beside the data lies an extension, which the engine brings along itself.
  const own = [...files].filter(([path]) => !path.startsWith("/.."));
  for (const [path, data] of own) if (!data) await mkdir(folder + path, { recursive: true });
  const inTurn = createQueues(64);
  await Promise.all(
    own.map(
      ([path, data]) =>
        data && inTurn("file", () => writeFile(folder + path, data, { flush: true })),
    ),
  );
}
