import { readFile, writeFile } from "node:fs/promises";
import { promisify } from "node:util";
import { brotliCompress, constants, gzip } from "node:zlib";

/** Puts compressed copies beside a file that would otherwise keep its first visitor waiting. */
export async function compress(file: string) {
  const bytes = await readFile(file);
  // For the largest files the highest quality would take a minute, for a tenth less.
  const quality = bytes.length > 1_000_000 ? 9 : 11;
  const params = { [constants.BROTLI_PARAM_QUALITY]: quality };
  await Promise.all([
    promisify(brotliCompress)(bytes, { params }).then((copy) => writeFile(`${file}.br`, copy)),
    promisify(gzip)(bytes, { level: 9 }).then((copy) => writeFile(`${file}.gz`, copy)),
  ]);
}
