import { totalmem } from "node:os";

/** How much memory there is for this program: the computer's, or what its container may take of it. */
export function memory() {
  const limit = process.constrainedMemory?.();
  return limit ? Math.min(limit, totalmem()) : totalmem();
}
