import { bytesToHex, randomBytes } from "@noble/hashes/utils.js";
import { type Context, Hono } from "hono";
import { bodyLimit } from "hono/body-limit";
import { readCaller } from "../caller";
import type { Caller } from "../database";
import { LARGEST, readJson } from "../incoming";
import type { Share, Shares } from "../shares";
import type { Tokens } from "../tokens";
import { describeError, StorageError } from "./error";
import { databaseFiles, type FileStore } from "./files";
import {
  type Bucket,
  findBucket,
  findObject,
  findReadable,
  type Listing,
  listObjects,
  removeObjects,
  SERVICE,
  saveObject,
} from "./objects";
import { serveFile } from "./serve";

const DEFAULT_SIZE_LIMIT = 50 * 1024 * 1024;
/** What a form wraps around the file that it carries. */
const FORM_OVERHEAD = 64 * 1024;

type Options = { shares: Shares; tokens: Tokens; files?: FileStore };

/** File buckets, as storage-js asks for them. */
export function storageRoutes({ shares, tokens, files = databaseFiles(shares) }: Options) {
  const app = new Hono();

  app.onError((error, c) => {
    const known = describeError(error);
    if (known.status === 500) console.error("Files:", error);
    const { status, code, message } = known;
    return c.json({ statusCode: String(status), error: code, message }, status);
  });

  // Pictures are for everybody, and most that ask for them have no name.
  const databaseFor = (c: Context): Share => shares.forGuests(c.env?.address);

  const callerOf = (c: Context) => readCaller(tokens, c.req.raw.headers);

  /** Bytes that no object names any more do no harm: failing to remove them must not undo what succeeded. */
  const discard = (versions: string[]) =>
    files.remove(versions).catch((error) => console.error("Files were left behind:", error));

  // Reading ---------------------------------------------------------------------------------------

  app.get("/object/public/:bucket/:name{.+}", async (c) => {
    const object = await findObject(databaseFor(c), c.req.param());
    return serveFile(files, object, c.req.raw, true);
  });

  app.get("/object/sign/:bucket/:name{.+}", async (c) => {
    const { bucket, name } = c.req.param();
    const permit = tokens.read(c.req.query("token") ?? "");
    if (permit.file !== `${bucket}/${name}`) {
      throw new StorageError(400, "InvalidSignature", "The signature belongs to another file");
    }
    return serveFile(
      files,
      await findObject(databaseFor(c), { bucket, name }, SERVICE),
      c.req.raw,
      false,
    );
  });

  const serveToCaller = async (c: Context, place: { bucket: string; name: string }) =>
    serveFile(files, await findObject(databaseFor(c), place, callerOf(c)), c.req.raw, false);
  app.get("/object/authenticated/:bucket/:name{.+}", (c) => serveToCaller(c, c.req.param()));
  app.get("/object/:bucket/:name{.+}", (c) => serveToCaller(c, c.req.param()));

  app.post("/object/list/:bucket", async (c) => {
    const caller = callerOf(c);
    const listing = readListing(await readBody(c));
    return c.json(await listObjects(databaseFor(c), caller, c.req.param("bucket"), listing));
  });

  // Signed addresses ------------------------------------------------------------------------------

  app.post("/object/sign/:bucket/:name{.+}", async (c) => {
    const { bucket, name } = c.req.param();
    const caller = callerOf(c);
    const { expiresIn } = await readBody(c);
    const [signed] = await signAddresses(c, caller, bucket, [name], expiresIn);
    if (!signed?.signedURL) throw new StorageError(404, "not_found", "Object not found");
    return c.json(signed);
  });

  app.post("/object/sign/:bucket", async (c) => {
    const caller = callerOf(c);
    const { expiresIn, paths } = await readBody(c);
    const names = readNames(paths);
    return c.json(await signAddresses(c, caller, c.req.param("bucket"), names, expiresIn));
  });

  /** An address is as good as the right to read the file, until it expires. */
  async function signAddresses(
    c: Context,
    caller: Caller,
    bucket: string,
    names: string[],
    seconds: unknown,
  ) {
    if (!Number.isInteger(seconds) || Number(seconds) < 1) {
      throw new StorageError(400, "InvalidRequest", "expiresIn must be a number of seconds");
    }
    const readable = await findReadable(databaseFor(c), caller, bucket, names);
    return names.map((path) => {
      if (!readable.includes(path)) {
        return {
          path,
          signedURL: null,
          error: "Either the object does not exist or you do not have access to it",
        };
      }
      const file = `${bucket}/${path}`;
      const token = tokens.sign({ file }, Number(seconds));
      return { path, signedURL: `/object/sign/${file}?token=${token}`, error: null };
    });
  }

  // Writing ---------------------------------------------------------------------------------------

  app.on(["POST", "PUT"], "/object/:bucket/:name{.+}", async (c) => {
    const { bucket, name } = c.req.param();
    const caller = callerOf(c);
    const replace = c.req.method === "PUT" || c.req.header("x-upsert") === "true";
    if (!isValidName(name)) throw new StorageError(400, "InvalidKey", `Invalid key: ${name}`);

    const rules = await findBucket(databaseFor(c), bucket);
    const version = bytesToHex(randomBytes(16));
    const enter = (metadata: object, isTrial: boolean) =>
      databaseFor(c).transaction(async (query) => {
        const upload = { version, metadata, replace };
        const replaced = await saveObject(query, caller, { bucket, name }, upload);
        if (isTrial) throw new TrialPassed();
        return replaced;
      });
    // Nobody who may not store a file here gets to send it.
    await enter({}, true).catch((error) => {
      if (!(error instanceof TrialPassed)) throw error;
    });

    const limit = rules.file_size_limit ?? DEFAULT_SIZE_LIMIT;
    const { bytes, ...metadata } = await readUpload(c, limit);
    checkType(rules, metadata.mimetype);
    await files.write(version, bytes);
    try {
      const replaced = await enter(metadata, false);
      if (replaced) await discard([replaced]);
    } catch (error) {
      await discard([version]);
      throw error;
    }
    return c.json({ Id: version, Key: `${bucket}/${name}` });
  });

  app.delete("/object/:bucket", async (c) => {
    const caller = callerOf(c);
    const names = readNames((await readBody(c)).prefixes);
    const removed = await removeObjects(databaseFor(c), caller, c.req.param("bucket"), names);
    await discard(removed.map(({ version }) => version));
    return c.json(removed);
  });

  return app;
}

class TrialPassed extends Error {}

/** What a request says that carries no file. */
async function readBody(c: Context) {
  const body = await readJson(c.req.raw, LARGEST.guest);
  if (typeof body === "object" && body) return body as Record<string, unknown>;
  throw new StorageError(400, "InvalidRequest", "The request must be a JSON object");
}

function readListing(listing: Record<string, unknown>): Listing {
  const { prefix = "", search = "" } = listing;
  if (typeof prefix === "string" && typeof search === "string") {
    return { ...listing, sortBy: listing.sortBy ?? {} };
  }
  throw new StorageError(400, "InvalidRequest", "A folder and what to look for must be texts");
}

function readNames(names: unknown): string[] {
  if (Array.isArray(names) && names.every((name) => typeof name === "string")) return names;
  throw new StorageError(400, "InvalidRequest", "The request must name files");
}

/** The names that Supabase takes, so that a file can move there. */
function isValidName(name: string) {
  return (
    /^[\w/!\-.*'() &$@=;:+,]{1,900}$/.test(name) &&
    name.split("/").every((part) => !["", ".", ".."].includes(part))
  );
}

/** A file comes as the body itself or, from a browser, as the one file of a form. */
async function readUpload(c: Context, limit: number) {
  const tooLarge = () => {
    throw new StorageError(
      413,
      "Payload too large",
      "The object exceeded the maximum allowed size",
    );
  };
  await bodyLimit({ maxSize: limit + FORM_OVERHEAD, onError: tooLarge })(c, async () => {});

  let file: Blob;
  let cacheControl = c.req.header("cache-control") ?? "no-cache";
  if (c.req.header("content-type")?.startsWith("multipart/form-data")) {
    const form = await c.req.formData();
    const sent = [...form.values()].find((value) => value instanceof Blob);
    if (!sent) throw new StorageError(400, "InvalidRequest", "The form carries no file");
    file = sent;
    cacheControl = `max-age=${Number(form.get("cacheControl")) || 0}`;
  } else {
    file = await c.req.blob();
  }
  if (file.size > limit) tooLarge();
  return {
    bytes: new Uint8Array(await file.arrayBuffer()),
    size: file.size,
    mimetype:
      /^[\w.+-]+\/[\w.+-]+(;\s*charset=[\w-]+)?/.exec(file.type)?.[0] ?? "application/octet-stream",
    cacheControl: /^max-age=\d+$/.test(cacheControl) ? cacheControl : "no-cache",
    lastModified: new Date().toISOString(),
  };
}

function checkType({ allowed_mime_types: allowed }: Bucket, type: string) {
  const isAllowed = (pattern: string) =>
    pattern.endsWith("/*") ? type.startsWith(pattern.slice(0, -1)) : type.split(";")[0] === pattern;
  if (allowed && !allowed.some(isAllowed)) {
    throw new StorageError(415, "invalid_mime_type", `mime type ${type} is not supported`);
  }
}
