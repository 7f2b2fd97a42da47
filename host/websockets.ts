import type { IncomingMessage, Server } from "node:http";
import type { Socket } from "node:net";
import { type WebSocket, WebSocketServer } from "ws";
import type { Backend } from "../backend/app";
import { createDoor, networkOf, senderOf } from "./senders";

const PING_SECONDS = 30;
/** What clients say is short: the longest carries a sign-in, which in a request may be no longer either. */
const LONGEST_MESSAGE = 20 * 1024;
/** Browsers send each in one piece, which a network may cut into dozens. What is cut finer takes far more memory than it has bytes. */
const MOST_PIECES = { maxFragments: 16, maxBufferedChunks: 100 };
/** What was written last is kept for those who are about to get the same. */
const MOST_WRITTEN = 20;
/** A restaurant with 300 devices, each with three tabs open, may stand behind one address. */
const MOST_PER_ADDRESS = 1000;

/** Leads the pages' change channels to the back end below whose path they knock. */
export function acceptWebSockets(
  server: Server,
  backends: Map<string, Backend>,
  passOn?: (request: IncomingMessage, socket: Socket, head: Buffer) => void,
) {
  const sockets = new WebSocketServer({
    noServer: true,
    maxPayload: LONGEST_MESSAGE,
    ...MOST_PIECES,
  });
  const enter = createDoor(MOST_PER_ADDRESS);
  const written = new Map<string, Buffer>();

  /** A thousand devices hear of one change in the same bytes. */
  function bytesOf(text: string) {
    const known = written.get(text);
    if (known) return known;
    if (written.size === MOST_WRITTEN) written.clear();
    const bytes = Buffer.from(text);
    written.set(text, bytes);
    return bytes;
  }

  server.on("upgrade", (request, socket, head) => {
    const { url = "" } = request;
    for (const [path, backend] of backends) {
      if (!url.startsWith(`${path}/realtime/v1/websocket`)) continue;
      const sender = networkOf(senderOf(request));
      const leave = enter(sender);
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
        let waiting = 0;
        backend.connectRealtime(
          {
            sender,
            send(text, onTaken) {
              sendTogether();
              client.send(bytesOf(text), { binary: false }, onTaken);
            },
            close() {
              client.close();
              // Who doesn't hear it would go on talking for half a minute.
              setTimeout(() => client.terminate(), 1000).unref();
            },
            // Whoever says more than can be answered waits with the rest of it at his own end.
            onMessage: (handler) =>
              client.on("message", async (data) => {
                waiting++;
                client.pause();
                await handler(String(data));
                if (--waiting === 0) client.resume();
              }),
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
    // What he says lies unread while he waits for an answer.
    if (client.isPaused) return;
    if (!isAlive) return client.terminate();
    isAlive = false;
    client.ping();
  }, PING_SECONDS * 1000);
  client.on("close", () => clearInterval(timer));
}
