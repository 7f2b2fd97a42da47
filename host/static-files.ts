import { createHash } from "node:crypto";
import { readFile, stat } from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import { extname, join } from "node:path";
import { promisify } from "node:util";
import { brotliCompress, constants, gzip } from "node:zlib";

const TYPES: Record<string, string> = {
  ".html": "text/html; charset=utf-8",
  ".js": "text/javascript; charset=utf-8",
  ".css": "text/css; charset=utf-8",
  ".json": "application/json; charset=utf-8",
  ".webmanifest": "application/manifest+json; charset=utf-8",
  ".txt": "text/plain; charset=utf-8",
  ".mjs": "text/javascript; charset=utf-8",
  ".sh": "text/plain; charset=utf-8",
  ".ps1": "text/plain; charset=utf-8",
  ".sha256": "text/plain; charset=utf-8",
  ".svg": "image/svg+xml",
  ".png": "image/png",
  ".jpg": "image/jpeg",
  ".webp": "image/webp",
  ".avif": "image/avif",
  ".ico": "image/x-icon",
  ".woff2": "font/woff2",
  ".mp3": "audio/mpeg",
  ".wasm": "application/wasm",
  // Files of the demo's database engine.
  ".data": "application/x-data",
};
/** The rest, such as pictures and the demo's image, is compressed already. */
const COMPRESSIBLE = /^(text\/|application\/(json|manifest|wasm|x-data)|image\/svg)/;

const COMPRESSIONS = {
  br: (bytes: Buffer) =>
    promisify(brotliCompress)(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
  gzip: (bytes: Buffer) => promisify(gzip)(bytes, { level: 9 }),
};

const ENDINGS = { br: ".br", gzip: ".gz", none: "" };

type Compression = keyof typeof COMPRESSIONS | "none";

/** Where the page asks for its settings. They come with it instead, which saves a slow network a wait. */
const ASKS_FOR_SETTINGS = '<script src="/config.js"></script>';

/** Serves the built client. Answers whether there was such a file. */
export function staticFiles(folder: string, configScript: string) {
  const kept = new Map<string, Promise<Buffer>>();
  const page = join(folder, "index.html");
  // No text in it may end the script.
  const settings = `<script>${configScript.replaceAll("<", "\\u003c")}</script>`;
  const settingsTag = createHash("sha256").update(settings).digest("base64url").slice(0, 8);

  /** Compressed once for all who ask later. A new build has new times. */
  function read(file: string, version: number, compression: Compression) {
    const key = `${compression} ${version} ${file}`;
    let bytes = kept.get(key);
    if (!bytes) {
      const compress = async () => {
        const raw =
          file === page
            ? Buffer.from((await readFile(file, "utf8")).replace(ASKS_FOR_SETTINGS, () => settings))
            : await readFile(file);
        return compression === "none" ? raw : COMPRESSIONS[compression](raw);
      };
      // The build has put compressed copies beside the largest files.
      bytes = file === page ? compress() : readFile(file + ENDINGS[compression]).catch(compress);
      kept.set(key, bytes);
      bytes.catch(() => kept.delete(key));
    }
    return bytes;
  }

  return async (path: string, request: IncomingMessage, response: ServerResponse) => {
    const file = join(folder, path);
    const found = await stat(file).catch(() => undefined);
    if (!found?.isFile()) return false;

    const type = TYPES[extname(file)] ?? "application/octet-stream";
    const accepted = String(request.headers["accept-encoding"] ?? "");
    const compression =
      !COMPRESSIBLE.test(type) || found.size < 1000
        ? "none"
        : /\bbr\b/.test(accepted)
          ? "br"
          : /\bgzip\b/.test(accepted)
            ? "gzip"
            : "none";
    const content = file === page ? settingsTag : found.size.toString(36);
    const tag = `"${found.mtimeMs.toString(36)}-${content}-${compression}"`;

    const isKnown = request.headers["if-none-match"] === tag;
    // Read first: a refusal must not go out with headers that let browsers keep it for a year.
    const bytes = isKnown ? undefined : await read(file, found.mtimeMs, compression);

    response.setHeader("content-type", type);
    response.setHeader("vary", "accept-encoding");
    // The console of another address asks which version stands here.
    if (path === "/.deploy-meta.json") response.setHeader("access-control-allow-origin", "*");
    response.setHeader("etag", tag);
    // Built files carry a hash of their content in their name.
    const isHashed = path.startsWith("/assets/");
    response.setHeader(
      "cache-control",
      isHashed ? "public, max-age=31536000, immutable" : "no-cache",
    );
    if (!bytes) {
      response.writeHead(304).end();
      return true;
    }
    if (compression !== "none") response.setHeader("content-encoding", compression);
    response.setHeader("content-length", bytes.length);
    response.end(request.method === "HEAD" ? undefined : bytes);
    return true;
  };
}
