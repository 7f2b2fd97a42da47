import { readFile, writeFile } from "node:fs/promises";
import { promisify } from "node:util";
import { brotliCompress, constants, gzip } from "node:zlib";

/** Puts compressed copies beside a large file, which would otherwise keep its first visitor waiting. */
export async function compress(file: string) {
  const bytes = await readFile(file);
  // The highest quality would take a minute for a tenth less.
  const fairlySmall = { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } };
  await Promise.all([
    promisify(brotliCompress)(bytes, fairlySmall).then((copy) => writeFile(`${file}.br`, copy)),
    promisify(gzip)(bytes, { level: 9 }).then((copy) => writeFile(`${file}.gz`, copy)),
  ]);
}
