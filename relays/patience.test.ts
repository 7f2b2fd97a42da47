/*
 * Checks on a fake clock that doneSoon returns what succeeded, logs what failed, and gives up on a
 * promise that never settles.
 */
import { expect, test, vi } from "vitest";
import { doneSoon } from "./patience";

test("one who fails is told of, and one who is silent keeps the others waiting for a moment", async () => {
  vi.useFakeTimers();
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const answers = doneSoon("Reminding a guest", [
    Promise.resolve("sent"),
    Promise.reject(new Error("no such table")),
    new Promise<string>(() => {}),
  ]);
  // Exactly the patience of doneSoon; without it the silent one would hold the test for good.
  await vi.advanceTimersByTimeAsync(5_000);
  expect(await answers).toEqual(["sent"]);
  expect(log.mock.calls).toEqual([["Reminding a guest:", "no such table"]]);
  vi.useRealTimers();
});
