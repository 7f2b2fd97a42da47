/*
 * Stores each file under its version, in a subfolder named after the version's first two digits:
 * `3f…` lies in `3f/`.
 */
import { mkdir, open, rm } from "node:fs/promises";
import { join } from "node:path";
import { Readable } from "node:stream";
import { keepFile } from "../keep-file";
import type { FileStore } from "./files";

/** Keeps files in a folder of the machine. */
export function folderFiles(folder: string): FileStore {
  const pathOf = (version: string) => {
    // Slashes and dots don't match, so no path built here leaves `folder`.
    if (!/^[0-9a-f]{32}$/.test(version)) throw new Error(`"${version}" names no stored file`);
    return join(folder, version.slice(0, 2), version);
  };
  return {
    async write(version, bytes) {
      const path = pathOf(version);
      await mkdir(join(path, ".."), { recursive: true });
      await keepFile(path, bytes);
    },
    async read(version, start, end) {
      // Opened before it is streamed, so that a missing file gives `undefined` here instead of an
      // error in the stream.
      const file = await open(pathOf(version)).catch((error) => {
        if (error.code === "ENOENT") return undefined;
        throw error;
      });
      if (!file) return undefined;
      return Readable.toWeb(file.createReadStream({ start, end })) as ReadableStream<Uint8Array>;
    },
    async remove(versions) {
      await Promise.all(versions.map((version) => rm(pathOf(version), { force: true })));
    },
  };
}
