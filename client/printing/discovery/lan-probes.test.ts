/*
 * Checks the browser's subnet scan against a simulated Wi-Fi network, with fake timers and a
 * seeded random source, so that a failing seed can be repeated. Every fake request fails; what
 * tells the hosts apart is how long that takes.
 */
import { afterEach, expect, test, vi } from "vitest";
import { scanSubnetInBrowser } from "./lan-probes";

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

/** The same chances in each run. */
function dice(seed: number) {
  // The seed must not be 0, which would stay 0 for good. Results stay below 1, so the logarithm of
  // 1 - random() further down is finite.
  let state = seed;
  return () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
}

const TABLETS = [30, 31, 32, 33, 34, 35, 36, 37, 38, 39];
const OPEN: Record<number, number[]> = { 20: [631, 80, 443] };

test.each([1, 2, 3, 4, 5, 6])("over Wi-Fi a printer is found among tablets (%i)", async (seed) => {
  vi.useFakeTimers({ toFake: ["setTimeout", "performance"] });
  const random = dice(seed * 7919);
  // Radio and battery make any answer late: mostly by a few milliseconds, now and then by many.
  const way = () => 2 - 4 * Math.log(1 - random()) + (random() < 0.15 ? 20 + 60 * random() : 0);
  const fail = (after: number, name: string) =>
    new Promise((_, reject) => {
      setTimeout(() => reject(Object.assign(new Error(name), { name })), after);
    });
  vi.stubGlobal("window", {});
  vi.stubGlobal("fetch", (address: string) => {
    const { hostname, port } = new URL(address);
    const host = Number(hostname.split(".")[3]);
    if (!OPEN[host] && !TABLETS.includes(host)) return fail(380, "TimeoutError");
    const isOpen = OPEN[host]?.includes(Number(port || 443));
    // A closed port answers after one delay, an open one after three delays and 5 ms more.
    return fail(way() + (isOpen ? way() + way() + 5 : 0), "TypeError");
  });

  const scan = scanSubnetInBrowser({ explicitSubnet: "192.168.7.0/24" });
  let isOver = false;
  scan.finally(() => {
    isOver = true;
  });
  while (!isOver) await vi.advanceTimersByTimeAsync(200);
  const { printers } = await scan;
  const found = printers.map(({ ip_address: address }) => Number(address.split(".")[3]));
  expect(found).toContain(20);
  // Host 20 must be among the results, which leaves room for at most two tablets taken for
  // printers.
  expect(found.length).toBeLessThanOrEqual(3);
});
