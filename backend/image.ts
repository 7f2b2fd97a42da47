import type { PGlite } from "@electric-sql/pglite";
import type { Filesystem } from "@electric-sql/pglite/basefs";

/** An embedded database as it lies in its files, with what its readers want to know about it. */
export type Image<About> = { about: About; files: Files };
export type Files = Map<string, Uint8Array | null>;

const dataDir = "/pglite/data";
/** The one extension, which lies beside the data. */
const extension = "/../lib/postgresql/pgcrypto.so";

/**
 * Closes a database and answers its files: one that was closed properly has nothing to recover when it opens.
 * Left out are the templates for further databases and the log of what the files already hold, which together
 * would be more than half.
 */
export async function takeImage<About>(engine: PGlite, about: About): Promise<Image<About>> {
  // The last records get a log file of their own.
  await engine.exec("checkpoint; select pg_switch_wal()");
  const { FS } = engine.Module;
  const { segmentSize } = await readLogPosition(engine);
  await engine.close();

  const files = readFiles(FS);
  const lastRecord = readLastRecord(files.get(controlFile));
  for (const [path, data] of files) {
    const [, folder, name = "", file] = path.split("/");
    const isTemplate = folder === "base" && /^[14]$/.test(name) && file && file !== "PG_VERSION";
    const isLog = folder === "pg_wal" && data;
    const isOldLog = isLog && name !== logFile(lastRecord, segmentSize);
    if (isTemplate || isOldLog) files.delete(path);
    else if (isLog) data.fill(0, (lastRecord % segmentSize) + 256);
  }
  return { about, files };
}

/** PostgreSQL's own note of where its log has to be read from. */
export const controlFile = "/global/pg_control";

function readLastRecord(control: Uint8Array | null | undefined) {
  if (!control) throw new Error("These are no files of a database");
  return Number(new DataView(control.buffer, control.byteOffset).getBigUint64(32, true));
}

/**
 * A file of its own form: the table of contents as JSON, then what the files hold, one after the other. A database is
 * full of pages that are nearly empty. Of their files only the parts that hold something are kept.
 */
export function packImage({ about, files }: Image<unknown>): Uint8Array<ArrayBuffer> {
  const entries = [...files].map(
    ([path, data]): Entry => [path, data?.length ?? null, ...partsOf(data)],
  );
  const contents = new TextEncoder().encode(JSON.stringify({ about, sizes: entries }));
  const pieces = entries.flatMap(([path, _, ...parts]) => {
    const data = files.get(path);
    if (!data) return [];
    return parts.length ? inPairs(parts, (start, end) => data.subarray(start, end)) : [data];
  });
  const packed = new Uint8Array(
    4 + contents.length + pieces.reduce((sum, { length }) => sum + length, 0),
  );
  new DataView(packed.buffer).setUint32(0, contents.length);
  packed.set(contents, 4);
  let offset = 4 + contents.length;
  for (const piece of pieces) {
    packed.set(piece, offset);
    offset += piece.length;
  }
  return packed;
}

/** A file's name and size, then where each kept part of it starts and ends; without parts it is there as a whole. */
type Entry = [path: string, size: number | null, ...parts: number[]];

export function unpackImage<About>(packed: Uint8Array): Image<About> {
  const length = new DataView(packed.buffer, packed.byteOffset).getUint32(0);
  let offset = 4 + length;
  const { about, sizes } = JSON.parse(new TextDecoder().decode(packed.subarray(4, offset))) as {
    about: About;
    sizes: Entry[];
  };
  const take = (size: number) => {
    offset += size;
    return packed.subarray(offset - size, offset);
  };
  const files: Files = new Map();
  for (const [path, size, ...parts] of sizes) {
    if (size === null) files.set(path, null);
    else if (!parts.length) files.set(path, take(size));
    else {
      const data = new Uint8Array(size);
      inPairs(parts, (start, end) => data.set(take(end - start), start));
      files.set(path, data);
    }
  }
  return { about, files };
}

/** Shorter gaps cost more to tell of than to keep. */
const SHORTEST_GAP = 256;

/** Where the parts of a file start and end between which there are only zeros. A file that is full has none. */
function partsOf(data: Uint8Array | null): number[] {
  if (!data) return [];
  const parts: number[] = [];
  let kept = 0;
  let start = 0;
  while (start < data.length) {
    while (data[start] === 0) start++;
    let end = start;
    for (let next = start; next < data.length && next - end < SHORTEST_GAP; next++) {
      if (data[next] !== 0) end = next + 1;
    }
    if (end === start) break;
    parts.push(start, end);
    kept += end - start;
    start = end;
  }
  if (kept > data.length * 0.8) return [];
  return parts.length ? parts : [0, 0];
}

function inPairs<T>(numbers: number[], use: (start: number, end: number) => T): T[] {
  return Array.from({ length: numbers.length / 2 }, (_, pair) =>
    use(numbers[pair * 2] as number, numbers[pair * 2 + 1] as number),
  );
}

/** Under this name the engine's own files lie in an image of their own. */
export const ENGINE_FILES = "engine";

/** What the engine reads of its own files once a database is there. The rest, most of it, is for creating one. */
const USED_BY_ENGINE =
  /^\/(home|pglite\/(bin|lib\/postgresql\/plpgsql\.so|share\/postgresql\/timezone))/;

/**
 * The engine's own files as it wants them: all in one, at the places that it knows. Where those would lie that a
 * finished database has no use for, there are zeros.
 */
export function readEngineFiles(engine: PGlite): Uint8Array {
  const { FS } = engine.Module;
  let all: Uint8Array | undefined;
  const add = (path: string) => {
    const { node } = FS.lookupPath(path);
    if (FS.isDir(node.mode)) {
      for (const name of FS.readdir(path)) if (!/^\.\.?$/.test(name)) add(`${path}/${name}`);
    } else if (USED_BY_ENGINE.test(path)) {
      const { buffer, byteOffset } = node.contents as Uint8Array;
      all ??= new Uint8Array(buffer.byteLength);
      all.set(node.contents, byteOffset);
    }
  };
  for (const folder of ["/home", "/pglite/bin", "/pglite/lib", "/pglite/share"]) add(folder);
  if (!all) throw new Error("The engine has no files of its own");
  return all;
}

/**
 * Starts a database in memory from these files, which become its own: pass them to one database only. They
 * may still be on their way, the engine gets ready meanwhile. Used again, it takes over what the last engine left.
 */
export function filesystemOf(files: Files | Promise<Files>): Filesystem {
  let engine: PGlite | undefined;
  return {
    async init(pg, emscriptenOpts) {
      if (engine) files = readFiles(engine.Module.FS);
      engine = pg;
      return { emscriptenOpts };
    },
    async initialSyncFs() {
      const { FS } = (engine as PGlite).Module;
      FS.mkdirTree(dataDir);
      for (const [path, data] of await files) {
        if (!data) {
          FS.mkdirTree(dataDir + path);
          continue;
        }
        const file = FS.open(dataDir + path, "w");
        // The last argument lets the file take over the bytes instead of copying them.
        if (data.length) FS.write(file, data, 0, data.length, 0, true);
        FS.close(file);
      }
    },
    async syncToFs() {},
    async closeFs() {},
    async dumpTar() {
      throw new Error("Take an image instead");
    },
  };
}

export type LogPosition = { lsn: number; segmentSize: number };

/** How far the write-ahead log has been written. */
export async function readLogPosition(engine: PGlite): Promise<LogPosition> {
  const { rows } = await engine.query<{ lsn: string; segment: string }>(
    `select pg_current_wal_flush_lsn() - '0/0' as lsn, setting as segment
     from pg_settings where name = 'wal_segment_size'`,
  );
  return { lsn: Number(rows[0]?.lsn), segmentSize: Number(rows[0]?.segment) };
}

/** The name of the log file that holds a position, as PostgreSQL gives it. */
export function logFile(lsn: number, segmentSize: number) {
  const segment = Math.floor(lsn / segmentSize);
  const perId = 2 ** 32 / segmentSize;
  return [1, Math.floor(segment / perId), segment % perId]
    .map((part) => part.toString(16).toUpperCase().padStart(8, "0"))
    .join("");
}

function readFiles(FS: PGlite["Module"]["FS"]): Files {
  return readFolder(FS).set(extension, FS.readFile(dataDir + extension));
}

function readFolder(FS: PGlite["Module"]["FS"], folder = "", files: Files = new Map()) {
  for (const name of FS.readdir(dataDir + folder)) {
    if (name === "." || name === "..") continue;
    const path = `${folder}/${name}`;
    if (FS.isDir(FS.stat(dataDir + path).mode)) {
      files.set(path, null);
      readFolder(FS, path, files);
    } else files.set(path, FS.readFile(dataDir + path));
  }
  return files;
}
