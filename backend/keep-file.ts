import { open, rename, writeFile } from "node:fs/promises";
import { dirname } from "node:path";

/** Under its name a file is whole and on the disk, or as it was before: also after a power cut. */
export async function keepFile(path: string, content: string | Uint8Array, mode?: number) {
  await writeFile(`${path}.part`, content, { mode, flush: true });
  await moveFile(`${path}.part`, path);
}

/** Gives a file or a folder the name under which it is looked for. */
export async function moveFile(from: string, to: string) {
  await rename(from, to);
  // Windows does this by itself, and knows no other way.
  const folder = await open(dirname(to)).catch(() => undefined);
  await folder?.sync().finally(() => folder.close());
}
