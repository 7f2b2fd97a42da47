/*
 * Runs Vitest as a process of its own on five small files in a temporary folder, and compares the
 * last line of its output with the counts that `ClosingLine` should print. The expected failures
 * come from outside the tests, from hooks, a file that can't be parsed and a late timer.
 */
import { spawnSync } from "node:child_process";
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { expect, test } from "vitest";

test("a run whose tests never came to their turn doesn't end as a clean one", () => {
  const folder = mkdtempSync(join(tmpdir(), "closing-line-"));
  const write = (name: string, text: string) => writeFileSync(join(folder, name), text);
  write("sound.test.js", `test("works", () => {}); test.skip("later", () => {})`);
  write("file.test.js", `beforeAll(() => { throw Error("no browser") }); test("a", () => {})`);
  write(
    "group.test.js",
    `describe("g", () => { afterAll(() => { throw Error("left open") }); test("b", () => {}) })`,
  );
  write("unreadable.test.js", "what is this");
  write(
    "late.test.js",
    `test("c", () => { setTimeout(() => { throw Error("late") }) }); test("d", () => new Promise((go) => setTimeout(go, 100)))`,
  );
  const run = spawnSync(
    process.execPath,
    [
      resolve("node_modules/vitest/vitest.mjs"),
      "run",
      "--globals",
      `--root=${folder}`,
      `--reporter=${resolve("scripts/closing-line.ts")}`,
    ],
    { encoding: "utf8", env: { ...process.env, VITEST: undefined } },
  );
  rmSync(folder, { recursive: true });
  // Passed are "works", "b", "c" and "d". The four failures are one file's `beforeAll`, the
  // group's `afterAll`, the unreadable file and the late error; "later" and "a" are skipped.
  expect(run.stdout.trim().split("\n").at(-1), run.stderr).toBe("4 passed, 4 failed, 2 skipped");
});
