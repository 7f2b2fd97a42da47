/*
 * Runs a host against a real PostgreSQL server through a small TCP relay that the test can shut
 * and reopen on the same port. The host starts while the relay is shut, then loses it again
 * together with one of its workers. Pages must still answer with 200 during the outage, and a
 * sign-in must get through to a proper refusal once the relay is back. It is skipped without
 * `TEST_DATABASE_URL`.
 */
import { execFileSync } from "node:child_process";
import { mkdtemp, rm } from "node:fs/promises";
import { get } from "node:http";
import { type AddressInfo, connect, createServer, type Socket } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { openTestBackend } from "../backend/testing";
import { endHost, runHost } from "./testing";

const server = process.env.TEST_DATABASE_URL;
const ONLY_LIVE = { DEMO_SUPABASE_URL: "http://127.0.0.1:1", DEMO_SUPABASE_ANON_KEY: "none" };

/** The way to a database, which can be closed as if the server were down. */
function openWay(url: URL) {
  // Both ends of every connection are kept here, because a server's `close` waits until its
  // connections have ended: without destroying them it would not finish while the host holds one.
  const passing = new Set<Socket>();
  const way = createServer((socket) => {
    const onward = connect(Number(url.port || 5432), url.hostname);
    for (const side of [socket, onward]) {
      // An `error` event without a listener would end the test process, and cut connections are
      // expected here.
      passing.add(side.on("error", () => {}));
      side.on("close", () => passing.delete(side));
    }
    socket.pipe(onward).pipe(socket);
  });
  const open = (port: number) =>
    new Promise<number>((ready) => {
      way.listen(port, "127.0.0.1", () => ready((way.address() as AddressInfo).port));
    });
  const close = () => {
    for (const socket of passing) socket.destroy();
    return new Promise((done) => way.close(done));
  };
  return { open, close };
}

/** The status of an answer that came over a connection of its own. */
const ask = (address: string) =>
  new Promise<number | string>((resolve) => {
    // Without an agent no connection is reused, so the requests are not tied to one worker.
    const request = get(address, { agent: false, timeout: 10_000 }, (answer) => {
      answer.resume();
      resolve(answer.statusCode ?? 0);
    });
    request.on("timeout", () => request.destroy(new Error("no answer")));
    // A failure becomes the message instead of a rejection, so the comparison with 200 shows what
    // went wrong.
    request.on("error", ({ message }) => resolve(message));
  });

test.skipIf(!server)(
  "a database that comes up late or restarts keeps no page from anybody",
  async () => {
    const back = await openTestBackend();
    const folder = await mkdtemp(join(tmpdir(), "restart-"));
    const [row] = await back.sql<{ name: string }>("select current_database() as name");
    const url = Object.assign(new URL(server ?? ""), { pathname: `/${row?.name}` });
    const way = openWay(url);
    // This one never carries anything: it is opened on port 0 and closed again just to learn a
    // free port for the host.
    const other = openWay(url);
    const [wayPort, port] = [await way.open(0), await other.open(0)];
    await Promise.all([way.close(), other.close()]);

    // The address is changed on a copy. The relay reads `url` at each connection, and would
    // connect to itself if that were changed.
    const starting = runHost({
      ...ONLY_LIVE,
      PORT: String(port),
      DATA_DIR: folder,
      LIVE_DATABASE_URL: Object.assign(new URL(url), { hostname: "127.0.0.1", port: wayPort }).href,
    });
    // Nothing listens on the relay's port yet, so the host spends these seconds without its
    // database.
    await new Promise((resolve) => setTimeout(resolve, 5000));
    await way.open(wayPort);
    const host = await starting;

    // One worker ends while the database is down; its successor finds nobody there.
    await way.close();
    const workers = () =>
      String(execFileSync("pgrep", ["-P", `${host.process.pid}`, "-f", "worker.ts"])).match(/\d+/g);
    const [first, ...others] = workers() ?? [];
    process.kill(Number(first), "SIGKILL");
    // With three workers, one is killed and two are left in `others`, so three are awaited again.
    await expect.poll(workers).toHaveLength(others.length + 1);
    await new Promise((resolve) => setTimeout(resolve, 5000));
    const page = `${host.address}/config.js`;
    const pages = await Promise.all(Array.from({ length: 20 }, () => ask(page)));
    expect(pages).toEqual(Array(20).fill(200));

    await way.open(wayPort);
    const signIn = async () => {
      const address = `${host.address}/backend/live/auth/v1/token?grant_type=password`;
      const body = JSON.stringify({ email: "nobody@dizodad.local", password: "unknown" });
      return (await (await fetch(address, { method: "POST", body })).json()).error_code;
    };
    await expect.poll(signIn).toBe("invalid_credentials");
    await endHost(host);
    await way.close();
    await back.close();
    await rm(folder, { recursive: true });
  },
  300_000,
);
