/*
 * Counts how often lists are really read when news of changes pours in. `openScreens` builds a
 * cache with one watched query per name, lets the first reads finish and hands out the running log
 * of later ones. The tests then call `refreshSoon` at chosen moments of a fake clock and compare
 * the log with the pauses it should keep.
 */
import { notifyManager, QueryClient, QueryObserver } from "@tanstack/react-query";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { Kept } from "../records/kept";
import { refreshSoon } from "./refresh-soon";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** Screens that each show one list, which takes its time to read. */
async function openScreens(readMs: number, ...names: Kept[]) {
  // Within these ten seconds a second observer of the same list finds fresh data and starts no
  // read of its own, which would spoil the count.
  const cache = new QueryClient({ defaultOptions: { queries: { staleTime: 10_000 } } });
  const reads: string[] = [];
  let running = 0;
  let mostAtOnce = 0;
  for (const name of names) {
    new QueryObserver(cache, {
      queryKey: [name, "here"],
      queryFn: async () => {
        reads.push(name);
        mostAtOnce = Math.max(mostAtOnce, ++running);
        await new Promise((resolve) => setTimeout(resolve, readMs));
        running -= 1;
        return reads.length;
      },
    }).subscribe(() => {});
  }
  await vi.advanceTimersByTimeAsync(readMs);
  // The reads of opening are done and don't count. The array is emptied in place because `queryFn`
  // goes on writing to it.
  reads.length = 0;
  return { cache, reads, mostAtOnce: () => mostAtOnce };
}

test("the many changes of one moment are read once, on the screens that they concern", async () => {
  const { cache, reads } = await openScreens(10, "kds", "orders", "menu");
  // Forty changes, 2 ms apart, take 80 ms and so fall into one gathering of 200 ms.
  for (let line = 0; line < 40; line++) {
    refreshSoon(cache, ["kds"], ["orders"]);
    await vi.advanceTimersByTimeAsync(2);
  }
  await vi.advanceTimersByTimeAsync(1000);
  expect(reads).toEqual(["kds", "orders"]);
});

test("whatever changes during a read causes one more after it, never one beside it", async () => {
  const { cache, reads, mostAtOnce } = await openScreens(3000, "kds");
  refreshSoon(cache, ["kds"]);
  await vi.advanceTimersByTimeAsync(300);
  // The read runs from 200 to 3200 ms, and all eight changes fall within it. Each asks for another
  // read once it ends, and those requests share one timer.
  for (let change = 0; change < 8; change++) {
    refreshSoon(cache, ["kds"]);
    await vi.advanceTimersByTimeAsync(300);
  }
  expect(reads).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(20_000);
  expect(reads).toHaveLength(2);
  expect(mostAtOnce()).toBe(1);
});

test.each([
  { device: "a fast device", drawMs: 5, most: 21 },
  { device: "a slow tablet", drawMs: 150, most: 10 },
  { device: "an old phone", drawMs: 2000, most: 5 },
])("the first news is read at once, and in a rush $device has time for taps", async (device) => {
  const { cache, reads } = await openScreens(10, "kds");
  let drawn = 0;
  // Fake time stands still while code runs, so the cost of drawing is added to the clock by hand.
  // 150 ms of drawing asks for 600 ms of rest, and 2000 ms for 8000, which is cut to 1000.
  vi.spyOn(performance, "now").mockImplementation(() => Date.now() + drawn);
  const draw = ({ isFetching }: { isFetching: boolean }) => {
    if (!isFetching) drawn += device.drawMs;
  };
  new QueryObserver(cache, { queryKey: ["kds", "here"] }).subscribe(notifyManager.batchCalls(draw));
  refreshSoon(cache, ["kds"]);
  // 200 ms of gathering and 10 ms of reading.
  await vi.advanceTimersByTimeAsync(210);
  expect(reads).toHaveLength(1);
  for (let time = 0; time < 4000; time += 50) {
    refreshSoon(cache, ["kds"]);
    await vi.advanceTimersByTimeAsync(50);
  }
  // On the fast device gathering alone sets the pace: 4000 / 200 gives 20 reads, and the first
  // makes 21.
  expect(reads.length).toBeLessThanOrEqual(device.most);
  expect(reads.length).toBeGreaterThanOrEqual(4);
  vi.restoreAllMocks();
});

test("a list that nobody looks at waits until it is shown again", async () => {
  const { cache, reads } = await openScreens(10);
  // Data without an observer: invalidating marks it stale, but only watched queries are read again
  // at once.
  cache.setQueryData(["kds", "here"], 1);
  refreshSoon(cache, ["kds"]);
  await vi.advanceTimersByTimeAsync(1000);
  expect(reads).toEqual([]);
  expect(cache.getQueryState(["kds", "here"])?.isInvalidated).toBe(true);
});
