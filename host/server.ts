import { createServer, type IncomingMessage, type Server, type ServerResponse } from "node:http";
import { pipeline, Readable } from "node:stream";
import { createGzip, gzipSync } from "node:zlib";
import { getRequestListener } from "@hono/node-server";
import { RESPONSE_ALREADY_SENT } from "@hono/node-server/utils/response";
import type { Backend } from "../backend/app";
import type { WriteText } from "../backend/auth";
import type { Holding } from "../backend/memory";
import { readInTurns } from "./arrivals";
import { printInstaller } from "./print-installers";
import { isRelayPath, type Relays } from "./relays";
import {
  endSlowRequests,
  inLine,
  limitConnections,
  networkOf,
  senderOf,
  speakerOn,
} from "./senders";
import { SettingsError } from "./settings";
import { staticFiles } from "./static-files";

export type Listener = (request: IncomingMessage, response: ServerResponse) => unknown;

type Options = {
  /** Back ends by the path that they answer below, such as "/backend/live". */
  backends: Map<string, Backend>;
  /** Payment gateways and other services call here. */
  relays?: Relays;
  /** The script that tells the page how this installation is set up. */
  configScript: string;
  folder: string;
  /** The print service, when this computer stands in the restaurant and was told to carry it. */
  printService?: Listener;
  /** On the first start: when the demo, the print service and the backup's migrations are built, too. */
  restIsBuilt?: Promise<unknown>;
  /** In a worker: the main process, which answers what only one process can. */
  main?: Listener;
  /** While developing: Vite, which builds what the page asks for. */
  developer?: Listener;
};

export const PRINT_SERVICE_PATH = "/__printer-bridge";

/** What no page begins with, except the demo's. */
const BUILT_LATER =
  /^\/(demo-database\/|public-demo-|backup-migrations-|dizodad-print-|install-print-)/;

const PAGE_HEADERS = {
  "x-content-type-options": "nosniff",
  "referrer-policy": "strict-origin-when-cross-origin",
  // Nobody may frame the till and lead a tap astray.
  "content-security-policy": "frame-ancestors 'self'; object-src 'none'; base-uri 'self'",
};

/** Answers everything below one origin, so that a tablet needs one address only. */
export function hostListener(options: Options): Listener {
  const { backends, relays, configScript, printService, main, developer } = options;
  const serveFile = staticFiles(options.folder, configScript);
  const routes = [...backends].map(([path, backend]) => ({
    path: `${path}/`,
    listener: getRequestListener(
      async (request, { incoming, outgoing }) => {
        const peer = {
          address: networkOf(senderOf(incoming as IncomingMessage)),
          write: textWriter(request, outgoing as ServerResponse),
        };
        return compressLarge(request, await backend.fetch(request, peer));
      },
      // Other code of this process keeps the ordinary Request and Response.
      { overrideGlobalObjects: false },
    ),
  }));

  const relayListener =
    relays &&
    getRequestListener(
      (request, { incoming }) =>
        relays.fetch(request, networkOf(senderOf(incoming as IncomingMessage))),
      { overrideGlobalObjects: false },
    );

  async function answer(request: IncomingMessage, response: ServerResponse) {
    const url = request.url ?? "/";
    const route = routes.find(({ path }) => url.startsWith(path));
    if (route) {
      request.url = url.slice(route.path.length - 1);
      return route.listener(request, response);
    }
    const isRelayed = isRelayPath(url.replace(/\?.*/, ""));
    const isPrinting = url.startsWith(PRINT_SERVICE_PATH);
    if (main && (isRelayed || isPrinting || url.startsWith("/backend/"))) {
      return main(request, response);
    }
    if (relayListener && isRelayed) return relayListener(request, response);
    if (printService && isPrinting) return printService(request, response);

    for (const [name, value] of Object.entries(PAGE_HEADERS)) response.setHeader(name, value);
    if (request.method !== "GET" && request.method !== "HEAD") {
      return send(response, 405, "Only pages are served here.");
    }
    const path = pathOf(url);
    if (path === undefined) return send(response, 400, "This address cannot be read.");
    if (path === "/config.js") {
      response.setHeader("cache-control", "no-cache");
      return send(response, 200, configScript, "text/javascript; charset=utf-8");
    }
    if (BUILT_LATER.test(path)) await options.restIsBuilt;
    const installer = await printInstaller(options.folder, path, request);
    if (installer) return send(response, 200, installer);
    if (path !== "/" && path !== "/index.html" && (await serveFile(path, request, response)))
      return;
    if (developer) return developer(request, response);
    // Every other address is a screen of the client. A file that is not there must not look like one.
    if (path.startsWith("/assets/") || /\.\w+$/.test(path)) {
      return send(response, 404, "There is no such file.");
    }
    if (!(await serveFile("/index.html", request, response))) {
      send(response, 503, "The client has not been built. Run `npm run build`.");
    }
  }

  return (request, response) => {
    answer(request, response).catch((error) => {
      console.error(error);
      if (response.headersSent) response.destroy();
      else send(response, 500, "The server failed. Try again.");
    });
  };
}

/** A guest reads the menu over a phone's network. Small answers would only wait for the compression. */
const LARGE = 4_000;
const takesGzip = ({ headers }: Request) => /\bgzip\b/.test(headers.get("accept-encoding") ?? "");
/** These texts are short: to make room for longer ones takes more time than to compress them. */
const FAST = { level: 1, memLevel: 7, windowBits: 14 };

/** Writes the usual answers to tables and functions, past `Response` and its stream. */
function textWriter(request: Request, outgoing: ServerResponse): WriteText {
  return (text, { status, headers }, holding) => {
    if (text === null) outgoing.writeHead(status, headers).end();
    else {
      const isCompressed = text.length >= LARGE && takesGzip(request);
      const body = isCompressed ? gzipSync(text, FAST) : text;
      const encoding = isCompressed && { "content-encoding": "gzip", vary: "accept-encoding" };
      const length = Buffer.byteLength(body);
      outgoing.writeHead(status, { ...headers, ...encoding, "content-length": length });
      outgoing.end(body);
      holdUntilTaken(outgoing, holding);
    }
    return RESPONSE_ALREADY_SENT;
  };
}

/** So much may lie here for each slow phone, however much others hold. */
const LITTLE = 64 * 1024;

/** Nearly always the network has taken all of an answer by now. Thousands of connections that take nothing would fill the memory. */
function holdUntilTaken(outgoing: ServerResponse, holding?: Holding) {
  const left = outgoing.socket?.writableLength;
  if (!left || !holding) return;
  try {
    if (left > LITTLE) holding.take(left);
    else holding.add(left);
    outgoing.once("close", holding.free);
  } catch {
    outgoing.destroy();
  }
}

async function compressLarge(request: Request, response: Response) {
  const isData = response.headers.get("content-type")?.startsWith("application/json");
  const isWanted = takesGzip(request);
  // An answer to a write often has no body, and must not get an empty one. What names its length is a file.
  const isFile = response.headers.has("content-length");
  if (!isData || !isWanted || !response.body || isFile) return response;
  const reader = response.body.getReader();
  const first = await reader.read();
  const second = (first.value?.length ?? 0) < LARGE ? await reader.read() : undefined;
  if (second?.done) return new Response(first.value, response);
  const body = Readable.from(piecesOf([first, second], reader), { objectMode: false });
  const headers = new Headers(response.headers);
  headers.set("content-encoding", "gzip");
  headers.append("vary", "accept-encoding");
  // Piece by piece, as the client takes them: a slow one holds no second copy of a long answer.
  const compressed = pipeline(body, createGzip({ level: 1, chunkSize: 256 * 1024 }), () => {});
  return new Response(streamOf(compressed), { status: response.status, headers });
}

type Piece = ReadableStreamReadResult<Uint8Array> | undefined;

async function* piecesOf(read: Piece[], reader: ReadableStreamDefaultReader<Uint8Array>) {
  try {
    for (const piece of read) if (piece?.value) yield piece.value;
    for (let piece = await reader.read(); !piece.done; piece = await reader.read())
      yield piece.value;
  } finally {
    await reader.cancel();
  }
}

const streamOf = (readable: Readable) => Readable.toWeb(readable) as ReadableStream<Uint8Array>;

function send(
  response: ServerResponse,
  status: number,
  text: string,
  type = "text/plain; charset=utf-8",
) {
  response.writeHead(status, { "content-type": type }).end(text);
}

/** The path without tricks; nothing when it has some. */
function pathOf(url: string) {
  try {
    const path = decodeURIComponent(new URL(url, "http://host").pathname);
    return /\0|\\|(^|\/)\.\.?(\/|$)/.test(path) ? undefined : path;
  } catch {
    return undefined;
  }
}

/** A server that takes requests at once and answers them when it is open: who is early waits, and gets no error. */
export function createEarlyServer() {
  let open = (_listener: Listener) => {};
  const ready = new Promise<Listener>((resolve) => {
    open = resolve;
  });
  const server = createServer(
    inLine(async (request, response) => (await ready)(request, response)),
  );
  limitConnections(server);
  endSlowRequests(server);
  readInTurns(server, speakerOn);
  return { server, open };
}

/** A mistake that one connection brings to light must not end the evening for all others. */
export function surviveMistakes() {
  // When the terminal that shows them is gone, telling of an error would be the next error, for ever.
  for (const stream of [process.stdout, process.stderr]) stream.on("error", () => undefined);
  process.on("uncaughtException", (error) => console.error(error));
  process.on("unhandledRejection", (error) => console.error(error));
}

export function listen(server: Server, port: number, host?: string) {
  return new Promise<number>((resolve, reject) => {
    server.once("error", (error: NodeJS.ErrnoException) => {
      const reason = {
        EADDRINUSE: `Port ${port} is taken. Choose another with PORT.`,
        EACCES: `Port ${port} may not be used by this user. Choose one above 1023 with PORT.`,
        EADDRNOTAVAIL: `HOST ${host} is no address of this computer.`,
        ENOTFOUND: `HOST ${host} is no address of this computer.`,
      }[error.code ?? ""];
      reject(reason ? new SettingsError(reason) : error);
    });
    server.listen(port, host, () => {
      const address = server.address();
      resolve(typeof address === "object" && address ? address.port : port);
    });
  });
}
