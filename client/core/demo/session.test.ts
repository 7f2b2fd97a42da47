/*
 * Checks both limits of a demo, its age and its pause, one minute before each and right on it.
 */
import { expect, test } from "vitest";
import { hasEnded } from "./session";

const minutes = 60_000;

test.each([
  { age: 179, pause: 1, ended: false },
  { age: 180, pause: 1, ended: true },
  { age: 60, pause: 19, ended: false },
  { age: 60, pause: 20, ended: true },
])("a demo of $age minutes, left for $pause: ended is $ended", ({ age, pause, ended }) => {
  // One reading of the clock serves all three times, keeping the limits exact.
  const now = Date.now();
  const session = { startedAt: now - age * minutes, seenAt: now - pause * minutes };
  expect(hasEnded(session, now)).toBe(ended);
});
