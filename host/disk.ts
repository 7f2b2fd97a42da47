import { statfsSync } from "node:fs";
import type { Database } from "../backend/database";
import { engineError, type HasRoom } from "../backend/disk-full";

const MEGABYTE = 1024 * 1024;
/** With less than this PostgreSQL might not get its log in order again. */
const TO_OPEN = 20 * MEGABYTE;
/** With less than this nothing new is written, so that everything can still be read, and the database opened. */
const TO_WRITE = 50 * MEGABYTE;
/** With less than this, pictures and films are refused: what is left belongs to the orders. */
const TO_UPLOAD = 500 * MEGABYTE;
/** Asking the system takes a moment, too. */
const ASKED_EVERY_MS = 1000;

function freeBytes(folder: string) {
  const { bavail, bsize } = statfsSync(folder);
  return bavail * bsize;
}

const fullDisk = () => engineError("No space left on device");

export function requireRoomToOpen(folder: string) {
  if (freeBytes(folder) < TO_OPEN) throw fullDisk();
}

/** Watches the disk of a folder while a database writes there. */
export function watchDisk(folder: string) {
  let askedAt = Number.NEGATIVE_INFINITY;
  let free = 0;
  let isFull = false;
  return {
    isFull() {
      // Another program can fill what little is left at any moment. A write that finds no room then ends the database.
      if (free < TO_UPLOAD || performance.now() - askedAt > ASKED_EVERY_MS) {
        askedAt = performance.now();
        const wasFull = isFull;
        free = freeBytes(folder);
        isFull = free < TO_WRITE;
        if (isFull && !wasFull) {
          console.error(
            `The disk of ${folder} is full. Until 50 MB are free, nothing new is saved.`,
          );
        }
      }
      return isFull;
    },
    error: fullDisk,
  };
}

/** Whether there is room for more than orders need, on the disks of all these folders. */
export function watchRoom(folders: string[] | Promise<string[]>): HasRoom {
  let watched: string[] = [];
  let askedAt = Number.NEGATIVE_INFINITY;
  let free = Number.POSITIVE_INFINITY;
  Promise.resolve(folders).then((known) => {
    watched = known;
  });
  return (bytes = 0) => {
    if (performance.now() - askedAt > ASKED_EVERY_MS) {
      askedAt = performance.now();
      free = Math.min(...watched.map(freeBytesIfSeen));
    }
    return free - bytes >= TO_UPLOAD;
  };
}

function freeBytesIfSeen(folder: string) {
  try {
    return freeBytes(folder);
  } catch {
    return Number.POSITIVE_INFINITY;
  }
}

/** Where a database server keeps its records, if it runs on this computer and says so. */
export async function foldersOfServer(database: Database): Promise<string[]> {
  try {
    const { rows } = await database.transaction((query) =>
      query(`select current_setting('data_directory') as folder
        where inet_server_addr() is not distinct from inet_client_addr()`),
    );
    return rows.map(({ folder }) => String(folder));
  } catch {
    // Only some of its accounts may know.
    return [];
  }
}
