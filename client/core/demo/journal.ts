import type { PGlite } from "@electric-sql/pglite";
import { controlFile, type Files, logFile, readLogPosition } from "../../../backend/image";

/** What the browser keeps of a session, so that a reload finds the demo as it was. */
export type KeptSession = {
  imageId: string;
  jwtSecret: string;
  startedAt: number;
  /** PostgreSQL's own note of where its log has to be read from. */
  control: Uint8Array;
  segmentSize: number;
};

const databaseName = "dizodad.demo";
const dataDir = "/pglite/data";

/**
 * Keeps a session in IndexedDB. The image that the demo starts from is known, so the database's own
 * write-ahead log is all that needs keeping: after a reload, PostgreSQL recovers from it as after a power cut.
 */
export async function openJournal() {
  const opening = indexedDB.open(databaseName, 1);
  opening.onupgradeneeded = () => {
    opening.result.createObjectStore("session");
    opening.result.createObjectStore("log");
  };
  const storage = await done(opening);
  let savedUpTo = 0;

  return {
    async read(): Promise<KeptSession | undefined> {
      return done(storage.transaction("session").objectStore("session").get("session"));
    },

    /** Begins with this database as it is now. */
    async start(engine: PGlite, session: Omit<KeptSession, "control" | "segmentSize">) {
      const { segmentSize } = await readLogPosition(engine);
      savedUpTo = startOfLog(engine, segmentSize);
      const control = engine.Module.FS.readFile(dataDir + controlFile);
      const transaction = storage.transaction(["session", "log"], "readwrite");
      transaction.objectStore("log").clear();
      transaction
        .objectStore("session")
        .put({ ...session, control, segmentSize } satisfies KeptSession, "session");
      await committed(transaction);
    },

    /** Saves what was written since the last time. */
    async save(engine: PGlite) {
      const { lsn, segmentSize } = await readLogPosition(engine);
      if (lsn <= savedUpTo) return;
      const transaction = storage.transaction("log", "readwrite");
      while (savedUpTo < lsn) {
        const start = savedUpTo % segmentSize;
        const length = Math.min(segmentSize - start, lsn - savedUpTo);
        const segment: Uint8Array = engine.Module.FS.readFile(
          `${dataDir}/pg_wal/${logFile(savedUpTo, segmentSize)}`,
        );
        transaction.objectStore("log").put(segment.slice(start, start + length), savedUpTo);
        savedUpTo += length;
      }
      await committed(transaction);
    },

    /** Lays the kept session over the files of the image. */
    async restore({ control, segmentSize }: KeptSession, files: Files) {
      const log = storage.transaction("log").objectStore("log");
      const [positions, parts] = await Promise.all([
        done(log.getAllKeys() as IDBRequest<number[]>),
        done(log.getAll() as IDBRequest<Uint8Array[]>),
      ]);
      files.set(controlFile, control);
      const restored: Files = new Map();
      positions.forEach((position, index) => {
        const path = `/pg_wal/${logFile(position, segmentSize)}`;
        const segment = restored.get(path) ?? new Uint8Array(segmentSize);
        const part = parts[index] as Uint8Array;
        segment.set(part, position % segmentSize);
        restored.set(path, segment);
        savedUpTo = position + part.length;
      });
      for (const [path, segment] of restored) files.set(path, segment);
    },

    async clear() {
      const transaction = storage.transaction(["session", "log"], "readwrite");
      transaction.objectStore("session").clear();
      transaction.objectStore("log").clear();
      await committed(transaction);
    },
  };
}

/** The log reaches back to the opening of the database, so it tells of every change to the image. */
function startOfLog(engine: PGlite, segmentSize: number) {
  const files: string[] = engine.Module.FS.readdir(`${dataDir}/pg_wal`);
  const oldest = files.filter((name) => /^[0-9A-F]{24}$/.test(name)).sort()[0] ?? "";
  const [id = 0, segment = 0] = [oldest.slice(8, 16), oldest.slice(16)].map((hex) =>
    parseInt(hex, 16),
  );
  return id * 2 ** 32 + segment * segmentSize;
}

function done<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

/** Commits at once instead of when the browser gets round to it: the tab may be about to close. */
function committed(transaction: IDBTransaction): Promise<void> {
  transaction.commit();
  return new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error);
  });
}
