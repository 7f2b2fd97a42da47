import { execFile, execFileSync } from "node:child_process";
import { once } from "node:events";
import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from "node:fs";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { promisify } from "node:util";
import { afterAll, beforeAll, expect, test } from "vitest";
import { buildPrintBridge } from "../../scripts/build-print-bridge";
import { unusedPort } from "../testing";

const home = mkdtempSync(join(tmpdir(), "home-"));
const site = join(home, "site");
const tools = join(home, "tools");
const folder = join(home, ".local/share/dizodad-print");
const server = createServer((request, response) => {
  const file = join(site, request.url ?? "");
  if (existsSync(file)) response.end(readFileSync(file));
  else response.writeHead(404).end();
});
let port = 0;

beforeAll(async () => {
  await buildPrintBridge(site);
  server.listen(0, "127.0.0.1");
  await once(server, "listening");
  port = await unusedPort();
  // A computer without systemd, whatever this one has.
  mkdirSync(tools);
  const needed =
    "awk bash cat chmod curl grep mkdir mktemp mv node nohup rm sha256sum sleep tr uname";
  for (const tool of needed.split(" ")) {
    const path = execFileSync("which", [tool], { encoding: "utf8" }).trim();
    symlinkSync(path, join(tools, tool));
  }
});
afterAll(() => {
  server.close();
  process.kill(runningNumber());
  rmSync(home, { recursive: true });
});

const runningNumber = () => Number(readFileSync(join(folder, "bridge.pid"), "utf8"));
const install = (more = {}) => {
  const origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  const env = {
    HOME: home,
    PATH: tools,
    DIZODAD_ORIGIN: origin,
    DIZODAD_BRIDGE_PORT: `${port}`,
    ...more,
  };
  return promisify(execFile)("bash", [join(site, "install-print-bridge.sh")], { env });
};
const health = async () => (await fetch(`http://127.0.0.1:${port}/health`)).json();
const isRunning = (number: number) => existsSync(`/proc/${number}`);

test("one line installs a print service that runs, and a second one replaces it", async () => {
  const { stdout } = await install();
  expect(stdout).toContain("is LIVE on http://127.0.0.1:9191");
  await expect.poll(() => health().catch(() => undefined)).toMatchObject({ ok: true });
  const first = runningNumber();
  await install();
  await expect.poll(() => health().catch(() => undefined)).toMatchObject({ ok: true });
  expect(isRunning(first)).toBe(false);
  expect(isRunning(runningNumber())).toBe(true);
});

test("a file that is not the published one changes nothing", async () => {
  const before = { number: runningNumber(), program: readFileSync(join(folder, PROGRAM)) };
  writeFileSync(join(site, PROGRAM), "something else");
  await expect(install()).rejects.toMatchObject({
    stderr: expect.stringContaining("not the published one. Nothing was installed."),
  });
  expect(readFileSync(join(folder, PROGRAM)).equals(before.program)).toBe(true);
  expect(runningNumber()).toBe(before.number);
  expect(isRunning(before.number)).toBe(true);
});

test("an address with commands in it goes into no file", async () => {
  const DIZODAD_ORIGIN = "http://x\nExecStartPre=/bin/false";
  await expect(install({ DIZODAD_ORIGIN })).rejects.toMatchObject({
    stderr: expect.stringContaining("must be an address"),
  });
});

const PROGRAM = "dizodad-print-bridge.mjs";
