import { statfsSync } from "node:fs";
import { engineError } from "../backend/disk-full";

const MEGABYTE = 1024 * 1024;
/** With less than this PostgreSQL might not get its log in order again. */
const TO_OPEN = 20 * MEGABYTE;
/** With less than this nothing new is written, so that everything can still be read, and the database opened. */
const TO_WRITE = 50 * MEGABYTE;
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
  let isFull = false;
  return {
    isFull() {
      if (performance.now() - askedAt > ASKED_EVERY_MS) {
        askedAt = performance.now();
        const wasFull = isFull;
        isFull = freeBytes(folder) < TO_WRITE;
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
