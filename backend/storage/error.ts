/*
 * Turns whatever goes wrong in the file service into an answer with a status, a code and a
 * message. The first match in `describeError` decides, and what nothing matches becomes a 500 with
 * a general text.
 */
import { DISK_FULL, isDiskFull } from "../disk-full";
import { Unacceptable } from "../incoming";
import { NoRoom } from "../memory";
import { InvalidToken } from "../tokens";

/** A refusal in the form that storage-js understands. */
export class StorageError extends Error {
  constructor(
    readonly status: 400 | 401 | 403 | 404 | 409 | 413 | 415 | 429 | 500 | 503,
    readonly code: string,
    message: string,
  ) {
    super(message);
  }
}

export function describeError(error: Error & { code?: string }) {
  if (error instanceof StorageError) return error;
  if (error instanceof Unacceptable) {
    return new StorageError(error.status, "InvalidRequest", error.message);
  }
  if (error instanceof NoRoom) return new StorageError(429, "TooManyRequests", error.message);
  if (error instanceof InvalidToken) return new StorageError(401, "InvalidJWT", error.message);
  if (error.code === "PT401") return new StorageError(401, "InvalidJWT", error.message);
  if (error.code === "42501") return new StorageError(403, "Unauthorized", error.message);
  // PostgreSQL's class 22 stands for bad data: 22P02, say, for a malformed number, becomes a 400.
  if (error.code?.startsWith("22")) return new StorageError(400, "InvalidRequest", error.message);
  if (error.code === "23505") {
    return new StorageError(409, "Duplicate", "The resource already exists");
  }
  if (isDiskFull(error)) return new StorageError(503, "Internal", DISK_FULL);
  // The cause isn't told here; `onError` in index.ts logs it, unless the sender has hung up.
  return new StorageError(500, "Internal", "The file service failed. Try again.");
}
