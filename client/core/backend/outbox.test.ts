/*
 * Runs an outbox against a pretend server that can be switched on and off, with fake timers in
 * place of the real pause. Jobs enter through `put`, wait in `stored`, and are checked twice:
 * while nobody answers, and after the server is back.
 */
import { expect, test, vi } from "vitest";
import { createOutbox, type Outbox } from "./outbox";

test("what nobody answered is brought to the server later, and only the last wish of each", async () => {
  vi.useFakeTimers();
  const later = () => vi.advanceTimersByTimeAsync(3000);
  let isOnline = false;
  const arrived: string[] = [];
  // A job left from before a reload: it is read at the start and so goes out ahead of the naan.
  const stored = { jobs: [["soup", "start"]] as [string, string][] };
  const outbox: Outbox<string> = createOutbox({
    async deliver(key, job) {
      if (isOnline) arrived.push(`${key} ${job}`);
      // Tapped again while the last one is under way.
      if (job === "start" && isOnline) outbox.put([[key, "ready"]]);
      return isOnline;
    },
    memory: {
      read: () => stored.jobs,
      write: (jobs) => {
        stored.jobs = jobs;
      },
    },
    // Nothing may jump back before the screens know better.
    onDelivered: async () => expect(outbox.jobs().size).toBeGreaterThan(0),
  });
  outbox.put([["naan", "ready"]]);
  outbox.put([["naan", "served"]]);
  await later();
  expect(stored.jobs).toEqual([
    ["soup", "start"],
    ["naan", "served"],
  ]);

  isOnline = true;
  await later();
  // The `put` during delivery set a timer of its own. It finds nothing left, as `deliverAll` goes
  // round again for "soup ready".
  await later();
  expect(arrived).toEqual(["soup start", "naan served", "soup ready"]);
  expect(stored.jobs).toEqual([]);
  vi.useRealTimers();
});
