import type { Server } from "node:http";
import { type WebSocket, WebSocketServer } from "ws";
import type { Backend } from "../backend/app";
import { networkOf, senderOf } from "./server";

const PING_SECONDS = 30;
/** What clients say is short: the longest carries a sign-in. */
const LONGEST_MESSAGE = 64 * 1024;
/** A restaurant with 300 devices, each with three tabs open, may stand behind one address. */
const MOST_PER_ADDRESS = 1000;

/** Leads the pages' change channels to the back end below whose path they knock. */
export function acceptWebSockets(server: Server, backends: Map<string, Backend>) {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: LONGEST_MESSAGE });
  const open = new Map<string, number>();

  server.on("upgrade", (request, socket, head) => {
    const { url = "" } = request;
    for (const [path, backend] of backends) {
      if (!url.startsWith(`${path}/realtime/v1/websocket`)) continue;
      const sender = networkOf(senderOf(request));
      const others = open.get(sender) ?? 0;
      if (others >= MOST_PER_ADDRESS) {
        // A connection that breaks now is nobody's loss, but an error that nobody hears ends the process.
        socket.on("error", () => {});
        socket.end("HTTP/1.1 429 Too Many Requests\r\nConnection: close\r\n\r\n");
        return;
      }
      sockets.handleUpgrade(request, socket, head, (client) => {
        open.set(sender, (open.get(sender) ?? 0) + 1);
        client.on("close", () => {
          const left = (open.get(sender) ?? 1) - 1;
          if (left) open.set(sender, left);
          else open.delete(sender);
        });
        endWhenSilent(client);
        backend.connectRealtime(
          {
            send: (text) => client.send(text),
            close: () => client.close(),
            onMessage: (handler) => client.on("message", (data) => handler(String(data))),
            onClose: (handler) => client.on("close", handler),
          },
          new URL(url, "http://host").href,
        );
      });
      return;
    }
    // While developing, Vite has a channel of its own.
    if (request.headers["sec-websocket-protocol"] !== "vite-hmr") socket.destroy();
  });
}

/** A tablet that lost its network says no goodbye. */
function endWhenSilent(client: WebSocket) {
  let isAlive = true;
  client.on("pong", () => {
    isAlive = true;
  });
  client.on("error", () => client.terminate());
  const timer = setInterval(() => {
    if (!isAlive) return client.terminate();
    isAlive = false;
    client.ping();
  }, PING_SECONDS * 1000);
  client.on("close", () => clearInterval(timer));
}
