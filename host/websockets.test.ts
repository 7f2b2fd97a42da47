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
  return new Promise<WebSocket | string>((resolve) => {
    socket.on("open", () => resolve(socket));
    socket.on("error", ({ message }) => resolve(message));
  });
}

test("one address holds a large restaurant's connections, but not everybody's", async () => {
  const staff = await Promise.all(Array.from({ length: 1000 }, () => connect("10.0.0.1")));
  expect(staff.filter((socket) => typeof socket === "string")).toEqual([]);
  expect(await connect("10.0.0.1")).toContain("429");
  expect(await connect("10.0.0.2")).toBeInstanceOf(WebSocket);

  const [first] = staff as WebSocket[];
  first?.close();
  await new Promise((resolve) => first?.once("close", resolve));
  expect(await connect("10.0.0.1")).toBeInstanceOf(WebSocket);
});

test("who doesn't take the news is cut off before they fill the memory, and others hear on", async () => {
  connected.length = 0;
  const deaf = (await connect("10.0.0.3")) as WebSocket;
  const awake = (await connect("10.0.0.3")) as WebSocket;
  deaf.pause();
  const [toDeaf, toAwake] = connected;
  let isOver = false;
  toDeaf?.onClose(() => {
    isOver = true;
  });
  let sent = 0;
  for (; !isOver && sent < 200; sent++) {
    toDeaf?.send("x".repeat(1024 * 1024));
    await new Promise((resolve) => setTimeout(resolve, 1));
  }
  expect(sent).toBeLessThan(100);
  const heard = new Promise((resolve) => awake.once("message", (text) => resolve(String(text))));
  toAwake?.send("news");
  expect(await heard).toBe("news");
  deaf.terminate();
});
