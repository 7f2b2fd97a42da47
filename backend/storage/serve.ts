import { StorageError } from "./error";
import type { FileStore } from "./files";
import type { StoredObject } from "./objects";

/** Types that a browser shows without running anything in them. */
const HARMLESS = /^(image\/(?!svg)|video\/|audio\/|application\/pdf\b)/;

/** In bytes: such a photo gets no small copy (see `photos_without_small_copy`). */
const SMALL_ENOUGH = 40_000;

/** The answer that carries a file: whole, in part for a video player, or "not modified". */
export async function serveFile(
  files: FileStore,
  object: StoredObject,
  request: Request,
  isPublic: boolean,
) {
  const { size, mimetype, cacheControl, lastModified } = object.metadata;
  const etag = `"${object.version}"`;
  const headers = new Headers({
    "content-type": mimetype,
    etag,
    "last-modified": new Date(lastModified).toUTCString(),
    "cache-control": isPublic ? `public, ${cacheControl}` : "no-store",
    "accept-ranges": "bytes",
    "x-content-type-options": "nosniff",
  });
  // Anybody on the team may upload. What they send must not act as a page of ours, where sign-ins are stored.
  if (!HARMLESS.test(mimetype)) {
    headers.set(
      "content-security-policy",
      "sandbox; default-src 'none'; style-src 'unsafe-inline'",
    );
  }
  const download = new URL(request.url).searchParams.get("download");
  if (download !== null) {
    const name = encodeURIComponent(download || (object.name.split("/").at(-1) ?? ""));
    headers.set("content-disposition", `attachment; filename*=UTF-8''${name}`);
  }

  if (request.headers.get("if-none-match")?.includes(etag)) {
    return new Response(null, { status: 304, headers });
  }
  const range = readRange(request.headers, etag, size);
  if (range === "beyond") {
    headers.set("content-range", `bytes */${size}`);
    return new Response(null, { status: 416, headers });
  }
  const [start, end] = range ?? [0, size - 1];
  headers.set("content-length", String(end - start + 1));
  if (range) headers.set("content-range", `bytes ${start}-${end}/${size}`);

  const hasBody = request.method !== "HEAD" && size > 0;
  const body = hasBody ? await files.read(object.version, start, end) : null;
  if (body === undefined) throw new StorageError(404, "not_found", "Object not found");
  return new Response(body, { status: range ? 206 : 200, headers });
}

/** For lists: a photo's small copy. Where there is none, the photo itself comes, and the browser soon asks again. */
export async function serveSmallCopy(files: FileStore, photo: StoredObject, request: Request) {
  const { small, ...metadata } = photo.metadata;
  if (small) {
    const copy = { ...photo, version: small.version, metadata: small };
    try {
      return await serveFile(files, copy, request, true);
    } catch (error) {
      if (!(error instanceof StorageError && error.status === 404)) throw error;
    }
  }
  const isWorthOne =
    /^image\/(jpeg|png|webp|avif)$/.test(metadata.mimetype) && metadata.size > SMALL_ENOUGH;
  const cacheControl = isWorthOne ? "max-age=3600" : metadata.cacheControl;
  return serveFile(files, { ...photo, metadata: { ...metadata, cacheControl } }, request, true);
}

function readRange(headers: Headers, etag: string, size: number) {
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(headers.get("range") ?? "") ?? [];
  const condition = headers.get("if-range");
  if ((!first && !last) || (condition && condition !== etag)) return undefined;
  const start = first ? Number(first) : Math.max(0, size - Number(last));
  const end = first && last ? Math.min(Number(last), size - 1) : size - 1;
  return start > end ? "beyond" : ([start, end] as const);
}
