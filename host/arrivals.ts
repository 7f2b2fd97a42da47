import type { IncomingMessage, Server, ServerResponse } from "node:http";
import type { Socket } from "node:net";

/** In bytes. What a till says fits into one. */
const PIECE = 4 * 1024;
/** In bytes. Browsers ask for nothing more before they have their answer. */
const MOST_AHEAD = 128 * 1024;
/** So long one sender is read from before others have their turn. */
const TURN_MS = 5;
/** What a request sets off besides, which isn't measured. */
const BESIDES_MS = 0.2;

type Sender = { used: number; waiting: Set<Line> };
type Line = { goOn(): void };

/**
 * Reads what arrives in small pieces, and from each sender for a few milliseconds at a time. A kilobyte can hold fifty requests, or
 * a body in 170 parts: whatever one sends on all his connections, others wait for one of his turns.
 */
export function readInTurns(server: Server, senderOf: (socket: Socket) => unknown) {
  const senders = new Map<unknown, Sender>();

  function enter(name: unknown) {
    const sender = senders.get(name) ?? { used: 0, waiting: new Set() };
    if (senders.size === 0) setImmediate(nextTurn);
    senders.set(name, sender);
    return sender;
  }

  function nextTurn() {
    for (const [name, sender] of senders) {
      if (!sender.used && !sender.waiting.size) senders.delete(name);
      sender.used = 0;
      // Who isn't served this time comes first the next.
      for (const line of sender.waiting) {
        if (sender.used >= TURN_MS) break;
        sender.waiting.delete(line);
        line.goOn();
      }
    }
    if (senders.size) setImmediate(nextTurn);
  }

  const lines = new WeakMap<Socket, ReturnType<typeof sliceWhatArrives>>();

  server.on("connection", (socket: Socket) => {
    lines.set(socket, sliceWhatArrives(socket, senderOf(socket), enter));
  });
  server.on("request", (request: IncomingMessage, response: ServerResponse) => {
    if (request.headers["transfer-encoding"]) joinParts(request);
    lines.get(request.socket)?.(request, response);
  });
}

/** Whoever asks for more before he has his answer waits with it. */
function sliceWhatArrives(socket: Socket, name: unknown, enter: (name: unknown) => Sender) {
  const { push, _read: read } = socket;
  let unread: Buffer | undefined;
  let hasEnded = false;
  let asked: IncomingMessage | undefined;

  const line = { goOn };
  const wait = () => {
    enter(name).waiting.add(line);
  };

  function goOn() {
    const sender = enter(name);
    while (unread && !socket.destroyed) {
      if (asked?.complete) {
        if (!hasEnded) return listen(unread);
        unread = undefined;
        break;
      }
      // It goes on when the reader does.
      if (!socket.readableFlowing || socket.readableLength) return;
      if (sender.used >= TURN_MS) return wait();
      const piece = unread.subarray(0, PIECE);
      unread = unread.length > PIECE ? unread.subarray(PIECE) : undefined;
      const start = performance.now();
      push.call(socket, piece);
      sender.used += performance.now() - start + BESIDES_MS;
    }
    if (hasEnded && !unread) push.call(socket, null);
  }

  /** Who waits for an answer may hang up, and what he has asked for is given up then. */
  function listen({ length }: Buffer) {
    if (length > MOST_AHEAD) socket.destroy();
    else read.call(socket, PIECE);
  }

  socket.push = (data: Buffer | null) => {
    if (data) unread = unread ? Buffer.concat([unread, data]) : data;
    else hasEnded = true;
    goOn();
    return !unread || Boolean(asked?.complete);
  };
  socket._read = (size) => {
    if (unread) wait();
    else read.call(socket, size);
  };
  socket.on("resume", () => {
    if (unread) wait();
  });
  // Else the parser takes what arrives past the stream.
  socket.on("data", ignore).off("data", ignore);

  /** What comes behind it waits until it is answered. */
  return (request: IncomingMessage, response: ServerResponse) => {
    asked = request;
    response.once("close", () => {
      if (asked === request) asked = undefined;
      if (unread) wait();
    });
  };
}

const ignore = () => {};

/** What arrives together is handed on as one, in however many parts it was sent: each takes far more memory than it has bytes. */
function joinParts(request: IncomingMessage) {
  const { push } = request;
  let parts: Buffer[] = [];
  const handOn = () => {
    if (parts.length) push.call(request, Buffer.concat(parts));
    parts = [];
  };
  request.push = (part: Buffer | null) => {
    if (part) {
      if (!parts.length) queueMicrotask(handOn);
      parts.push(part);
      return request.readableLength < request.readableHighWaterMark;
    }
    handOn();
    return push.call(request, null);
  };
}
