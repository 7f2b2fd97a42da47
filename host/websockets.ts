import type { IncomingMessage, Server } from "node:http";
import type { Socket } from "node:net";
import { type WebSocket, WebSocketServer } from "ws";
import type { Backend } from "../backend/app";
import { createDoor, networkOf, senderOf } from "./senders";

const PING_SECONDS = 30;
/** What clients say is short: the longest carries a sign-in, which in a request may be no longer either. */
const LONGEST_MESSAGE = 20 * 1024;
/** News that clients haven't taken yet, for all together. Beyond it whoever has much waiting must connect anew. */
const MOST_UNREAD = 64 * 1024 * 1024;
const MUCH_UNREAD = 64 * 1024;
/** A restaurant with 300 devices, each with three tabs open, may stand behind one address. */
const MOST_PER_ADDRESS = 1000;

/** Leads the pages' change channels to the back end below whose path they knock. */
export function acceptWebSockets(
  server: Server,
  backends: Map<string, Backend>,
  passOn?: (request: IncomingMessage, socket: Socket, head: Buffer) => void,
) {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: LONGEST_MESSAGE });
  const enter = createDoor(MOST_PER_ADDRESS);
  let unread = 0;

  server.on("upgrade", (request, socket, head) => {
    const { url = "" } = request;
    for (const [path, backend] of backends) {
      if (!url.startsWith(`${path}/realtime/v1/websocket`)) continue;
      const leave = enter(networkOf(senderOf(request)));
      // An error that nobody hears would end the process.
      socket.on("error", () => {});
      if (!leave) {
        socket.end("HTTP/1.1 429 Too Many Requests\r\nConnection: close\r\n\r\n");
        return;
      }
      socket.once("close", leave);
      sockets.handleUpgrade(request, socket, head, (client) => {
        endWhenSilent(client);
        // What is said in one breath leaves in one packet.
        const sendTogether = together(socket as Socket);
        let own = 0;
        const count = () => {
          const now = client.readyState === client.OPEN ? client.bufferedAmount : 0;
          unread += now - own;
          own = now;
        };
        client.on("close", count);
        backend.connectRealtime(
          {
            send: (text) => {
              if (unread > MOST_UNREAD && own > MUCH_UNREAD) return client.terminate();
              sendTogether();
              client.send(text, count);
              count();
            },
            close() {
              client.close();
              // Who doesn't hear it would go on talking for half a minute.
              setTimeout(() => client.terminate(), 1000).unref();
            },
            onMessage: (handler) => client.on("message", (data) => handler(String(data))),
            onClose: (handler) => client.on("close", handler),
          },
          new URL(url, "http://host").href,
        );
      });
      return;
    }
    if (passOn) return passOn(request, socket as Socket, head);
    // While developing, Vite has a channel of its own.
    if (request.headers["sec-websocket-protocol"] !== "vite-hmr") socket.destroy();
  });
}

function together(socket: Socket) {
  let isHeld = false;
  return () => {
    if (isHeld) return;
    isHeld = true;
    socket.cork();
    queueMicrotask(() => {
      isHeld = false;
      socket.uncork();
    });
  };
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
