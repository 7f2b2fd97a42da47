/*
 * Moves a faked clock while `uptime` stays real, and checks that a single large forward jump is
 * reported and nothing after stopping.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { watchClock } from "./clock";

beforeEach(() => {
  vi.useFakeTimers({ toFake: ["Date", "setInterval", "clearInterval"] });
});
afterEach(() => vi.useRealTimers());

test("tells when the clock was set forward, and by how much", () => {
  const steps: number[] = [];
  const stop = watchClock((seconds) => steps.push(seconds));
  const set = (seconds: number) => {
    vi.setSystemTime(Date.now() + seconds * 1000);
    vi.advanceTimersByTime(1000);
  };
  for (const seconds of [0, 30, 172_800, 0, -172_800, 0]) set(seconds);
  stop();
  set(172_800);
  // The reported jump includes the advanced second, about 172,801; counting in hundreds drops it
  // and gives 1728.
  expect(steps.map((seconds) => Math.round(seconds / 100))).toEqual([1728]);
});
