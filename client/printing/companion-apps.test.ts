/*
 * Runs sendViaQzTray against a real socket server on this machine that plays QZ Tray. Each test
 * says what the server answers to a job, given that job's uid.
 */
import { once } from "node:events";
import type { AddressInfo } from "node:net";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { WebSocket, WebSocketServer } from "ws";
import { sendViaQzTray } from "./companion-apps";

let tray: WebSocketServer;
beforeEach(async () => {
  // The code under test uses the global WebSocket, so the one from ws takes its place.
  vi.stubGlobal("WebSocket", WebSocket);
  // Port 0 lets the system choose a free one, which print reads back.
  tray = new WebSocketServer({ port: 0, host: "127.0.0.1" });
  await once(tray, "listening");
});
afterEach(() => {
  tray.close();
  vi.unstubAllGlobals();
});

function print(answer: (uid: string) => object[]) {
  tray.on("connection", (socket) => {
    socket.on("message", (data) => {
      const { uid } = JSON.parse(String(data));
      for (const message of answer(uid)) socket.send(JSON.stringify(message));
    });
  });
  const { port } = tray.address() as AddressInfo;
  return sendViaQzTray(`ws://127.0.0.1:${port}`, { name: "Counter" }, "QQ==");
}

test("QZ Tray's answer to another job is not taken for ours", async () => {
  // The foreign message comes first and has no error, so taking it for ours would give ok: true.
  const result = await print((uid) => [{ uid: "kv-other" }, { uid, error: "No paper" }]);
  expect(result).toEqual({ ok: false, error: "No paper" });
});

test("when QZ Tray takes the job and falls silent, the outcome is in doubt", async () => {
  // The real timeout of 4 seconds runs out here, within Vitest's default limit of 5.
  const result = await print(() => []);
  expect(result).toEqual({ ok: false, error: "QZ Tray timed out", outcomeUnknown: true });
});
