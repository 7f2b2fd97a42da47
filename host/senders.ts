import type { IncomingMessage, Server, ServerResponse } from "node:http";
import type { Socket } from "node:net";

/** A restaurant with 300 devices may stand behind one address, and a browser opens up to six connections. */
const MOST_CONNECTIONS = 2000;

function peerOf({ remoteAddress }: Socket) {
  return remoteAddress?.replace(/^::ffff:/, "") ?? "";
}

const proxies = new Set(["127.0.0.1", "::1"]);

/** Reverse proxies on other computers, such as a load balancer. What others say of their sender counts nothing. */
export function trustProxies(addresses: readonly string[]) {
  for (const address of addresses) proxies.add(address);
}

/** A reverse proxy names whom it speaks for, last in its list. */
export function senderOf({ socket, headers }: IncomingMessage) {
  const peer = peerOf(socket);
  const forwarded = String(headers["x-forwarded-for"] ?? "")
    .split(",")
    .at(-1)
    ?.trim();
  return (proxies.has(peer) && forwarded) || peer;
}

/** Who has one address of the newer kind has billions of them. What is counted is counted for all together. */
export function networkOf(address: string) {
  if (!address.includes(":")) return address;
  const [start = ""] = address.split("::");
  return `${start.split(":").slice(0, 4).join(":")}::/64`;
}

/** Whose words arrive on a connection; a reverse proxy speaks for somebody else on each. */
export function speakerOn(socket: Socket) {
  const peer = peerOf(socket);
  return proxies.has(peer) ? socket : networkOf(peer);
}

/** Counts who is inside, by address. Answers how to leave again, or nothing when an address has its most already. */
export function createDoor(most: number) {
  const inside = new Map<string, number>();
  return (address: string) => {
    const others = inside.get(address) ?? 0;
    if (others >= most) return undefined;
    inside.set(address, others + 1);
    return () => {
      const left = (inside.get(address) ?? 1) - 1;
      if (left) inside.set(address, left);
      else inside.delete(address);
    };
  };
}

/** Keeps one address from taking all the connections that this computer can hold. */
export function limitConnections(server: Server) {
  const enter = createDoor(MOST_CONNECTIONS);
  // Who connects and says nothing need not stay for long.
  server.headersTimeout = 20_000;
  // Nor who takes nothing of an answer. An AI may think for five minutes.
  server.timeout = 330_000;
  server.on("connection", (socket) => {
    const peer = peerOf(socket);
    // A reverse proxy speaks for everybody, and has limits of its own.
    if (proxies.has(peer)) return;
    const leave = enter(networkOf(peer));
    if (leave) socket.once("close", leave);
    else socket.destroy();
  });
}

/** Browsers ask for the next thing when they have the last one. */
const MOST_IN_LINE = 100;

/**
 * Answers what comes in on one connection one after the other: whoever asks for more without taking what he has gets no further
 * answers, which would all lie here.
 */
export function inLine(answer: (request: IncomingMessage, response: ServerResponse) => unknown) {
  const lines = new WeakMap<Socket, (() => void)[]>();
  return (request: IncomingMessage, response: ServerResponse) => {
    const { socket } = request;
    const line = lines.get(socket) ?? [];
    lines.set(socket, line);
    line.push(() => {
      response.once("close", () => {
        line.shift();
        if (!socket.destroyed) line[0]?.();
      });
      answer(request, response);
    });
    if (line.length === 1) line[0]?.();
    else if (line.length > MOST_IN_LINE) socket.destroy();
  };
}

/** In bytes a second. */
const SLOWEST = 1_000;

/**
 * Ends what arrives more slowly than that for half a minute: for all that it may bring, memory is kept from others. Who is
 * kept waiting by this computer has sent something that lies unread.
 */
export function endSlowRequests(server: Server, everyMs = 30_000) {
  const arriving = new Map<IncomingMessage, number>();
  server.on("request", (request: IncomingMessage) => {
    const { headers } = request;
    if (!headers["transfer-encoding"] && !Number(headers["content-length"])) return;
    arriving.set(request, Number.NEGATIVE_INFINITY);
    request.once("close", () => arriving.delete(request));
  });
  const timer = setInterval(() => {
    for (const [request, before] of arriving) {
      const { bytesRead } = request.socket;
      const isSlow = bytesRead - before < (SLOWEST * everyMs) / 1000;
      if (request.complete) arriving.delete(request);
      else if (isSlow && !request.readableLength) request.socket.destroy();
      else arriving.set(request, bytesRead);
    }
  }, everyMs).unref();
  server.once("close", () => clearInterval(timer));
}
