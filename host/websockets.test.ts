/*
 * Connects real clients to one HTTP server whose back end does nothing but collect the sockets
 * that it is handed. A test thus holds both ends of a connection: the client that it opened, and
 * the server's side in the shared list. Places are counted by address for the whole run, so each
 * test comes from addresses of its own.
 */
import { createServer } from "node:http";
import { afterAll, expect, test } from "vitest";
import { WebSocket } from "ws";
import type { Backend } from "../backend/app";
import type { Socket } from "../backend/realtime";
import { listen } from "./server";
import { acceptWebSockets } from "./websockets";

const server = createServer();
const connected: Socket[] = [];
const backend = {
  connectRealtime: (socket: Socket) => connected.push(socket),
} as unknown as Backend;
acceptWebSockets(server, new Map([["/live", backend]]));
const port = await listen(server, 0, "127.0.0.1");
afterAll(() => server.closeAllConnections());

/** Connects through a proxy that names the sender. */
function connect(address: string) {
  const headers = { "x-forwarded-for": address };
  const socket = new WebSocket(`ws://127.0.0.1:${port}/live/realtime/v1/websocket`, { headers });
  // A refusal resolves too, with the error's message, so that a thousand attempts can be awaited
  // together and searched for "429".
  return new Promise<WebSocket | string>((resolve) => {
    socket.on("open", () => resolve(socket));
    socket.on("error", ({ message }) => resolve(message));
  });
}

test("one address holds a large restaurant's connections, but not everybody's", async () => {
  // Exactly as many as one address may hold, so the next one is refused.
  const staff = await Promise.all(Array.from({ length: 1000 }, () => connect("10.0.0.1")));
  expect(staff.filter((socket) => typeof socket === "string")).toEqual([]);
  expect(await connect("10.0.0.1")).toContain("429");
  expect(await connect("10.0.0.2")).toBeInstanceOf(WebSocket);

  const [first] = staff as WebSocket[];
  first?.close();
  // The place is given back when the connection has closed, not when closing is asked for.
  await new Promise((resolve) => first?.once("close", resolve));
  expect(await connect("10.0.0.1")).toBeInstanceOf(WebSocket);
});

test("a client that falls silent is no longer waited for", async () => {
  // Emptied, so that the next two entries belong to this test, in the order in which its clients
  // connect.
  connected.length = 0;
  const deaf = (await connect("10.0.0.3")) as WebSocket;
  const awake = (await connect("10.0.0.3")) as WebSocket;
  deaf.pause();
  const [toDeaf, toAwake] = connected;
  let taken = 0;
  // Ten texts of 500,000 bytes and forty of 1,000,000 make 45 MB, more than the buffers on the way
  // take in while nobody reads.
  const news = Array.from({ length: 50 }, (_, n) => `${n}`.repeat(500_000));
  for (const text of news) toDeaf?.send(text, () => taken++);
  const heard = new Promise((resolve) => awake.once("message", (text) => resolve(String(text))));
  toAwake?.send("news", () => {});
  expect(await heard).toBe("news");
  expect(taken).toBeLessThan(50);
  toDeaf?.close();
  // The deaf client doesn't answer the close either. After a second the server cuts it off, and
  // the callbacks still waiting are called.
  await expect.poll(() => taken, { timeout: 3000 }).toBe(50);
});

test("whoever says much waits with it at his own end until he is answered", async () => {
  connected.length = 0;
  const talker = (await connect("10.0.0.4")) as WebSocket;
  const answers: (() => void)[] = [];
  let heard = 0;
  connected[0]?.onMessage(() => {
    heard++;
    return new Promise<void>((resolve) => answers.push(resolve));
  });
  // Each stays below the limit of 20,480 bytes, beyond which the connection would end.
  for (let n = 0; n < 1000; n++) talker.send("x".repeat(15_000));
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(heard).toBeGreaterThan(0);
  // The server stops reading at the first message, but those that had already arrived with it are
  // still handed over.
  expect(heard).toBeLessThan(20);
  const answer = setInterval(() => {
    for (const done of answers.splice(0)) done();
  }, 1);
  await expect.poll(() => heard, { timeout: 20_000 }).toBe(1000);
  clearInterval(answer);
  talker.terminate();
});
