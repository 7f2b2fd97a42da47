import { uptime } from "node:os";

const LOOK_MS = 1_000;
/** Clocks that run a little wrong are set by seconds. */
const LEAST_SECONDS = 600;

/**
 * Tells by how many seconds this computer's clock went forward when somebody set it, or the internet did. How long the
 * computer has been on, its sleep included, knows nothing of that. Answers how to stop it.
 */
export function watchClock(onForward: (seconds: number) => unknown) {
  const startedAt = () => Date.now() / 1000 - uptime();
  let before = startedAt();
  const timer = setInterval(() => {
    const now = startedAt();
    if (now - before > LEAST_SECONDS) onForward(Math.round(now - before));
    before = now;
  }, LOOK_MS).unref();
  return () => clearInterval(timer);
}
