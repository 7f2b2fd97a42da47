import { bytesToHex, randomBytes } from "@noble/hashes/utils.js";
import { type Context, Hono } from "hono";
import { bodyLimit } from "hono/body-limit";
import { createThrottle } from "../auth/throttle";
import { readCaller } from "../caller";
import { type Caller, claimsOf } from "../database";
import { type HasRoom, LITTLE_ROOM } from "../disk-full";
import { LARGEST, readJson } from "../incoming";
import { createMemory } from "../memory";
import type { Share, Shares } from "../shares";
import type { Tokens } from "../tokens";
import { createQueues } from "../turns";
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
  saveSmallCopy,
  versionsOf,
} from "./objects";
import { MOST_PIXELS, pixelsOf } from "./picture";
import { serveFile, serveSmallCopy } from "./serve";

const DEFAULT_SIZE_LIMIT = 50 * 1024 * 1024;
/** A photo's small copy has 320 pixels on its longest side, and mostly 13 kilobytes. */
const LARGEST_COPY = { bytes: 100_000, pixels: 320 * 320 };
/** What a form wraps around the file that it carries. */
const FORM_OVERHEAD = 64 * 1024;

/**
 * What may be stored within a day, in kilobytes: by one person, for one restaurant and for all of its owner's, who opens sixty
 * in no time; by the guests of each; and by those at one address, who may be a whole hotel or mobile network: whoever uses up
 * their share at one restaurant leaves them that of others.
 */
const MOST_A_DAY = {
  person: 1_000_000,
  restaurant: 2_000_000,
  company: 3_000_000,
  guests: 1_000_000,
  guestsOfCompany: 3_000_000,
  address: 600_000,
  addressAtRestaurant: 200_000,
};
/** Ten thousands of tiny files are a burden too. */
const LEAST_COUNTED = 50;
const MOST_NAMES = 1000;
/** What uploads hold in memory together while they arrive, each of them twice: one film and many photos. */
const UPLOAD_MEMORY = 256 * 1024 * 1024;

type Options = { shares: Shares; tokens: Tokens; files?: FileStore; hasRoom?: HasRoom };

/** File buckets, as storage-js asks for them. */
export function storageRoutes({
  shares,
  tokens,
  files = databaseFiles(shares),
  hasRoom = () => true,
}: Options) {
  const app = new Hono();

  app.onError((error, c) => {
    const known = describeError(error);
    // Whoever hangs up again and again would fill the log.
    if (known.status === 500 && !c.req.raw.signal.aborted) console.error("Files:", error);
    const { status, code, message } = known;
    return c.json({ statusCode: String(status), error: code, message }, status);
  });

  // Pictures are for everybody, and most that ask for them have no name.
  const addressOf = (c: Context) => String(c.env?.address);
  const databaseFor = (c: Context): Share => shares.forGuests(addressOf(c));
  /** For requests that only read: they end with their sender's connection. */
  const readingFor = (c: Context): Share => shares.forGuests(addressOf(c), c.req.raw.signal);

  const uploads = createThrottle(shares.forAccounts, "upload", 24 * 60, (wait) => {
    const message = `Too much was stored today. Please wait ${wait} and try again.`;
    return new StorageError(429, "TooManyRequests", message);
  });
  const memory = createMemory(UPLOAD_MEMORY, 0.8);
  const ofPerson = createQueues(3);

  const callerOf = (c: Context) => readCaller(tokens, c.req.raw.headers);

  /** Bytes that no object names any more do no harm: failing to remove them must not undo what succeeded. */
  const discard = (versions: string[]) =>
    files.remove(versions).catch((error) => console.error("Files were left behind:", error));

  // Reading ---------------------------------------------------------------------------------------

  app.get("/object/public/:bucket/:name{.+}", async (c) => {
    const object = await findObject(readingFor(c), c.req.param());
    if (c.req.query("small") === undefined) return serveFile(files, object, c.req.raw, true);
    return serveSmallCopy(files, object, c.req.raw);
  });

  app.get("/object/sign/:bucket/:name{.+}", async (c) => {
    const { bucket, name } = c.req.param();
    const permit = tokens.read(c.req.query("token") ?? "");
    if (permit.file !== `${bucket}/${name}`) {
      throw new StorageError(400, "InvalidSignature", "The signature belongs to another file");
    }
    return serveFile(
      files,
      await findObject(readingFor(c), { bucket, name }, SERVICE),
      c.req.raw,
      false,
    );
  });

  const serveToCaller = async (c: Context, place: { bucket: string; name: string }) =>
    serveFile(files, await findObject(readingFor(c), place, callerOf(c)), c.req.raw, false);
  app.get("/object/authenticated/:bucket/:name{.+}", (c) => serveToCaller(c, c.req.param()));
  app.get("/object/:bucket/:name{.+}", (c) => serveToCaller(c, c.req.param()));

  app.post("/object/list/:bucket", async (c) => {
    const caller = callerOf(c);
    const listing = readListing(await readBody(c));
    return c.json(await listObjects(readingFor(c), caller, c.req.param("bucket"), listing));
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
    const readable = await findReadable(readingFor(c), caller, bucket, names);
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

    const [folder = ""] = name.split("/");
    const rules = await findBucket(databaseFor(c), bucket, folder);
    const version = bytesToHex(randomBytes(16));
    // The version of the photo whose small copy this is.
    const photo = c.req.query("small");
    const enter = (metadata: object, isTrial: boolean) =>
      databaseFor(c).transaction(async (query) => {
        const place = { bucket, name };
        const replaced =
          photo !== undefined
            ? await saveSmallCopy(query, caller, place, photo, { ...metadata, version })
            : await saveObject(query, caller, place, { version, metadata, replace });
        if (isTrial) throw new TrialPassed();
        return replaced;
      });
    // Nobody who may not store a file here gets to send it.
    await enter({}, true).catch((error) => {
      if (!(error instanceof TrialPassed)) throw error;
    });

    const limit =
      photo !== undefined ? LARGEST_COPY.bytes : (rules.file_size_limit ?? DEFAULT_SIZE_LIMIT);
    const largest = limit + FORM_OVERHEAD;
    const announced = Number(c.req.header("content-length") ?? largest);
    if (announced > largest) throw tooLarge();
    requireRoom(0);
    const { sub, company } = claimsOf(caller);
    const person = sub ?? addressOf(c);
    // Files lie in the folder of their restaurant, and some in that of their author.
    const owner = { folder, company: rules.company ?? company ?? folder };
    await ofPerson(person, async () => {
      // An owner has many accounts and many restaurants, and they share what is theirs.
      const holding = memory.hold([`address ${addressOf(c)}`, `company ${owner.company}`]);
      try {
        holding.take(2 * announced);
        const { bytes, ...metadata } = await readUpload(c, limit);
        checkType(rules, metadata.mimetype);
        const pixels = checkPicture(bytes, photo !== undefined ? LARGEST_COPY.pixels : MOST_PIXELS);
        requireRoom(metadata.size);
        await countUpload(c, sub, owner, metadata.size);
        await files.write(version, bytes);
        const replaced = await enter({ ...metadata, pixels }, false).catch(async (error) => {
          await discard([version]);
          throw error;
        });
        if (replaced.length > 0) await discard(replaced);
      } finally {
        holding.free();
      }
    });
    return c.json({ Id: version, Key: `${bucket}/${name}` });
  });

  function requireRoom(bytes: number) {
    if (!hasRoom(bytes)) throw new StorageError(503, "Internal", LITTLE_ROOM);
  }

  function countUpload(
    c: Context,
    person: string | undefined,
    { folder: restaurant, company }: { folder: string; company: string },
    size: number,
  ) {
    const limits: Record<string, number> = person
      ? {
          [`person ${person}`]: MOST_A_DAY.person,
          [`restaurant ${restaurant}`]: MOST_A_DAY.restaurant,
          [`company ${company}`]: MOST_A_DAY.company,
        }
      : {
          [`guests ${restaurant}`]: MOST_A_DAY.guests,
          [`guests of ${company}`]: MOST_A_DAY.guestsOfCompany,
          [`address ${addressOf(c)}`]: MOST_A_DAY.address,
          [`address ${addressOf(c)} at ${restaurant}`]: MOST_A_DAY.addressAtRestaurant,
        };
    const kilobytes = Math.max(LEAST_COUNTED, Math.ceil(size / 1000));
    return uploads.attempt(limits, kilobytes, databaseFor(c));
  }

  app.delete("/object/:bucket", async (c) => {
    const caller = callerOf(c);
    const names = readNames((await readBody(c)).prefixes);
    const removed = await removeObjects(databaseFor(c), caller, c.req.param("bucket"), names);
    await discard(removed.flatMap(versionsOf));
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
  if (Array.isArray(names) && names.every((name) => typeof name === "string")) {
    // Each gets a signature, or loses its bytes.
    if (names.length <= MOST_NAMES) return names;
    throw new StorageError(413, "Payload too large", `Name at most ${MOST_NAMES} files at once`);
  }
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
  const refuse = () => {
    throw tooLarge();
  };
  await bodyLimit({ maxSize: limit + FORM_OVERHEAD, onError: refuse })(c, async () => {});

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
  if (file.size > limit) throw tooLarge();
  return {
    bytes: new Uint8Array(await file.arrayBuffer()),
    size: file.size,
    mimetype:
      /^[\w.+-]+\/[\w.+-]+(;\s*charset=[\w-]+)?/.exec(file.type)?.[0] ?? "application/octet-stream",
    cacheControl: /^max-age=\d+$/.test(cacheControl) ? cacheControl : "no-cache",
    lastModified: new Date().toISOString(),
  };
}

const tooLarge = () =>
  new StorageError(413, "Payload too large", "The object exceeded the maximum allowed size");

function checkPicture(bytes: Uint8Array, most: number) {
  const pixels = pixelsOf(bytes);
  if (pixels === undefined || pixels <= most) return pixels;
  const message = "This picture has too many pixels to be shown. Make it smaller first.";
  throw new StorageError(413, "Payload too large", message);
}

function checkType({ allowed_mime_types: allowed }: Bucket, type: string) {
  const isAllowed = (pattern: string) =>
    pattern.endsWith("/*") ? type.startsWith(pattern.slice(0, -1)) : type.split(";")[0] === pattern;
  if (allowed && !allowed.some(isAllowed)) {
    throw new StorageError(415, "invalid_mime_type", `mime type ${type} is not supported`);
  }
}
