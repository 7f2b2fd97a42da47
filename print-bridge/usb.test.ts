/*
 * Runs the USB writer against a named pipe in a temporary folder, with real child processes on
 * both ends. The first test reads the pipe and compares bytes, the second leaves it unread and
 * expects failures.
 */
import { execFileSync, spawn } from "node:child_process";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test } from "vitest";
import { writeToDevice } from "./usb";

// A named pipe behaves as a printer's device file does: it blocks the writer while nobody reads.
const folder = mkdtempSync(join(tmpdir(), "usb-printer-"));
const device = join(folder, "lp0");
execFileSync("mkfifo", [device]);
afterAll(() => rmSync(folder, { recursive: true }));

test("two receipts sent at once come out one after the other", async () => {
  const jobs = ["a", "b"].map((letter) => Buffer.alloc(200_000, letter));
  const printed: Buffer[] = [];
  // Named twice, since each job opens and closes the pipe on its own: cat reaches the end of the
  // first, then opens it again for the second.
  const reader = spawn("cat", [device, device]);
  reader.stdout.on("data", (data) => printed.push(data));
  const closed = new Promise((resolve) => reader.on("close", resolve));
  await Promise.all(jobs.map((job) => writeToDevice(device, job)));
  await closed;
  expect(Buffer.concat(printed).equals(Buffer.concat(jobs))).toBe(true);
});

test("a printer that takes nothing fails in time, and so does the job that waits behind it", async () => {
  // Both start their 700 ms now. The first uses them up, so the second is refused without a
  // process being started.
  const results = await Promise.allSettled([
    writeToDevice(device, Buffer.from("first"), 700),
    writeToDevice(device, Buffer.from("second"), 700),
  ]);
  expect(results).toMatchObject([
    { reason: { message: `USB printer ${device} takes no more data. Check paper and cover.` } },
    {
      reason: { message: `USB printer ${device} is busy with another job`, outcomeUnknown: false },
    },
  ]);
});
