/*
 * Copies the program without its builds and data into a temporary folder, starts a host there with
 * the settings of FRUGAL, and measures the memory of the processes that work in that folder until
 * the first page is served. The peak must lie between two bounds, and the output must advise
 * another Node.js exactly when isGreedy holds.
 */
import { cp, mkdtemp, readdir, readFile, readlink, rm, symlink } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { FRUGAL } from "../scripts/build-stale";
import { root } from "../scripts/freshness";
import { endHost, runHost } from "./testing";

/** These versions need a computer with 2 GB. */
const isGreedy = /^v2[45]\./.test(process.version);
const LEFT_OUT = ["node_modules", "dist", "data", ".git"];

/** What the processes that run in a folder have to themselves, in megabytes. */
async function memoryIn(folder: string) {
  let kilobytes = 0;
  for (const id of await readdir("/proc")) {
    // Entries without a readable working directory, such as files that belong to no process, give
    // an empty string and are passed over.
    if ((await readlink(`/proc/${id}/cwd`).catch(() => "")) !== folder) continue;
    const status = await readFile(`/proc/${id}/status`, "utf8").catch(() => "");
    // A process that ends between the two reads counts as 0.
    kilobytes += Number(/^RssAnon:\s+(\d+)/m.exec(status)?.[1] ?? 0);
  }
  return kilobytes / 1024;
}

// It begins with a database of its own, wherever the others have theirs.
test.skipIf(process.platform !== "linux" || process.env.TEST_DATABASE_URL)(
  "a fresh copy of the program starts on a computer with 1 GB, or says which Node.js it takes",
  async () => {
    const folder = await mkdtemp(join(tmpdir(), "first-start-"));
    const names = (await readdir(root)).filter((name) => !LEFT_OUT.includes(name));
    for (const name of names) await cp(join(root, name), join(folder, name), { recursive: true });
    await symlink(join(root, "node_modules"), join(folder, "node_modules"));

    let most = 0;
    const timer = setInterval(async () => {
      most = Math.max(most, await memoryIn(folder));
    }, 200);
    const host = await runHost({ DATA_DIR: join(folder, "data"), ...FRUGAL }, { folder });
    const page = await (await fetch(host.address)).text();
    clearInterval(timer);
    await endHost(host);
    await rm(folder, { recursive: true });
    expect(page).toContain("<title>");
    // Without this lower bound a search that found no process would pass with 0.
    expect(most).toBeGreaterThan(300);
    // The rest is for the system.
    expect(most).toBeLessThan(isGreedy ? 1600 : 800);
    expect(/^With Node.js .* too little memory to start/m.test(host.said)).toBe(isGreedy);
  },
  600_000,
);
