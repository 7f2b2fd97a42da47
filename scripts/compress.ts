import { readFile, rename, writeFile } from "node:fs/promises";
import { promisify } from "node:util";
import { brotliCompress, constants, gzip } from "node:zlib";

/** Puts compressed copies beside a file, so that no visitor waits for them. Somebody waits for an `awaited` file itself. */
export async function compress(file: string, { awaited = true } = {}) {
  const bytes = await readFile(file);
  // The highest quality takes ten times as long, for a tenth less. For the largest files that would be a minute.
  const quality = awaited && bytes.length <= 1_000_000 ? 11 : 9;
  const params = { [constants.BROTLI_PARAM_QUALITY]: quality };
  await Promise.all([
    promisify(brotliCompress)(bytes, { params }).then((copy) => put(`${file}.br`, copy)),
    promisify(gzip)(bytes, { level: 9 }).then((copy) => put(`${file}.gz`, copy)),
  ]);
}

/** Whole at once: the host may be serving the file already. */
async function put(path: string, copy: Uint8Array) {
  await writeFile(`${path}.part`, copy, { flush: true });
  await rename(`${path}.part`, path);
}
