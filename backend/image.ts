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

/** A file of its own form: the table of contents as JSON, then all files one after the other. */
export function packImage({ about, files }: Image<unknown>): Uint8Array<ArrayBuffer> {
  const sizes = [...files].map(([path, data]) => [path, data?.length ?? null]);
  const contents = new TextEncoder().encode(JSON.stringify({ about, sizes }));
  const total = [...files.values()].reduce((sum, data) => sum + (data?.length ?? 0), 0);
  const packed = new Uint8Array(4 + contents.length + total);
  new DataView(packed.buffer).setUint32(0, contents.length);
  packed.set(contents, 4);
  let offset = 4 + contents.length;
  for (const data of files.values()) {
    if (!data) continue;
    packed.set(data, offset);
    offset += data.length;
  }
  return packed;
}

export function unpackImage<About>(packed: Uint8Array): Image<About> {
  const length = new DataView(packed.buffer, packed.byteOffset).getUint32(0);
  let offset = 4 + length;
  const { about, sizes } = JSON.parse(new TextDecoder().decode(packed.subarray(4, offset))) as {
    about: About;
    sizes: [path: string, size: number | null][];
  };
  const files: Files = new Map();
  for (const [path, size] of sizes) {
    files.set(path, size === null ? null : packed.subarray(offset, offset + size));
    offset += size ?? 0;
  }
  return { about, files };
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
