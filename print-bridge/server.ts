import {
  createServer,
  type IncomingMessage,
  type RequestListener,
  type Server,
  type ServerResponse,
} from "node:http";
import { hostname } from "node:os";
import {
  hostOf,
  isAllowedLanOrLoopbackIp,
  isAllowedOrigin,
  isOwnName,
  isSharedPrinter,
  isThisComputer,
  normalizeIp,
} from "./addresses";
import { readArpTable } from "./announcements";
import { sendDirectIppPrintJob } from "./ipp";
import { detectLocalNetworkInfo } from "./local-network";
import { sendLpd515PrintJob } from "./lpd";
import { installDriverlessOsPrinter, listOsPrinters, type OsQueueEntry } from "./os-queues";
import { PrintFailure } from "./print-failure";
import { sendRawTcpPrint } from "./raw-tcp";
import { scanSubnetForPrinters } from "./scan";
import { probeTcpPort } from "./sockets";
import { sendDirectUsbPrintJob } from "./usb";
import { discoverDirectUsbPrinters, type UsbPrinterEntry } from "./usb-printers";

export type BridgeSettings = {
  /** Origins of the web client, beside those on this computer and its network. */
  allowedOrigins: string[];
  /** What stands before the endpoints' paths, such as "/__printer-bridge". */
  pathPrefix?: string;
  /** Whom a request comes from, where that isn't simply the other end of its connection. */
  callerOf?: (request: IncomingMessage) => string | undefined;
};

const MAX_BODY_BYTES = 12 * 1024 * 1024;

const COMMON_HEADERS = {
  "Access-Control-Allow-Origin": "*",
  "Access-Control-Allow-Methods": "GET, POST, OPTIONS",
  "Access-Control-Allow-Headers": "Content-Type",
  "Access-Control-Allow-Private-Network": "true",
  "Content-Type": "application/json; charset=utf-8",
};

type Fields = Record<string, unknown>;
type Answer = { ok: boolean } & Fields;

class BadRequest extends Error {}

const ENDPOINTS: Record<string, (fields: Fields) => Answer | Promise<Answer>> = {
  "GET /health": describeBridge,
  "POST /ping-tcp": pingTcp,
  "POST /print-tcp": printTcp,
  "POST /print-lpd": printLpd,
  "POST /print-usb": printUsb,
  "POST /print-ipp": printIpp,
  "POST /scan": scan,
  "POST /install-os-printer": installQueue,
};

/** The print service: does for pages of the restaurant what a page cannot, opening sockets. */
export function createPrintBridge(settings: BridgeSettings): Server {
  return createServer(printRequestListener(settings));
}

/** Also for a web server that has the service on board, below a path of its own. */
export function printRequestListener(settings: BridgeSettings): RequestListener {
  return (request, response) => {
    answer(request, response, settings).catch(() => response.destroy());
  };
}

async function answer(
  request: IncomingMessage,
  response: ServerResponse,
  {
    allowedOrigins,
    pathPrefix = "",
    callerOf = ({ socket }) => socket.remoteAddress,
  }: BridgeSettings,
): Promise<void> {
  const send = (status: number, body?: Answer) => {
    response.writeHead(status);
    response.end(body && JSON.stringify(body));
  };

  const caller = callerOf(request);
  if (!isAllowedLanOrLoopbackIp(caller)) {
    return send(403, { ok: false, error: "Bridge only accepts local LAN requests" });
  }
  for (const [name, value] of Object.entries(COMMON_HEADERS)) response.setHeader(name, value);
  if (request.method === "OPTIONS") return send(204);

  // Refused with the common headers, so that the page can show the reason.
  const { host, origin } = request.headers;
  if (!isOwnName(host, allowedOrigins) || (origin && !isAllowedOrigin(origin, allowedOrigins))) {
    const error = `The print service does not serve pages of ${origin ?? host}. Add the address to DIZODAD_ORIGIN where the service runs.`;
    return send(403, { ok: false, error });
  }

  const [path = ""] = request.url?.split("?") ?? [];
  const endpoint =
    path.startsWith(pathPrefix) && ENDPOINTS[`${request.method} ${path.slice(pathPrefix.length)}`];
  if (!endpoint) return send(404, { ok: false, error: "Unknown bridge endpoint" });
  const isOwnPage = !origin || allowedOrigins.includes(origin) || isThisComputer(hostOf(origin));
  try {
    const fields = request.method === "POST" ? await readJson(request) : {};
    const isLocal = isOwnPage && isThisComputer(caller);
    if (
      !isLocal &&
      isThisComputer(fields.ip) &&
      !isSharedPrinter(fields.ip, port(fields.port, 9100))
    ) {
      throw new PrintFailure(`Only this computer itself may print to ${text(fields.ip)}`);
    }
    send(200, await endpoint(fields));
  } catch (error) {
    if (!request.complete) closeAfter(request, response);
    const body: Answer = {
      ok: false,
      error: error instanceof Error ? error.message : String(error),
    };
    if (error instanceof PrintFailure && error.outcomeUnknown) body.outcomeUnknown = true;
    send(error instanceof BadRequest ? 400 : 500, body);
  }
}

function readJson(request: IncomingMessage): Promise<Fields> {
  return new Promise((resolve, reject) => {
    const chunks: Buffer[] = [];
    let size = 0;
    request.on("data", (chunk: Buffer) => {
      size += chunk.length;
      if (size > MAX_BODY_BYTES) {
        request.pause();
        return reject(new Error("Payload too large"));
      }
      chunks.push(chunk);
    });
    request.on("error", reject);
    request.on("end", () => {
      try {
        const body = JSON.parse(Buffer.concat(chunks).toString() || "{}");
        resolve(body !== null && typeof body === "object" ? body : {});
      } catch (error) {
        reject(error);
      }
    });
  });
}

/** Closes the connection whose body we no longer read, a moment after the reply has left. */
function closeAfter(request: IncomingMessage, response: ServerResponse): void {
  response.setHeader("Connection", "close");
  response.on("finish", () => setTimeout(() => request.destroy(), 500));
}

const text = (value: unknown) => (typeof value === "string" ? value.trim() : "");
const port = (value: unknown, standard: number) => Number(value) || standard;

function payload(fields: Fields): Buffer {
  const bytes = Buffer.from(text(fields.payloadBase64), "base64");
  if (!text(fields.ip) || !bytes.length) throw new BadRequest("Missing ip or payloadBase64");
  return bytes;
}

type Inventory = { usbDevices: UsbPrinterEntry[]; osPrinters: OsQueueEntry[] };
let inventory: Inventory & { listedAt: number } = {
  listedAt: Number.NEGATIVE_INFINITY,
  usbDevices: [],
  osPrinters: [],
};
let listing: Promise<unknown> | undefined;

/**
 * Pages ask every second and a half while they wait for the service, and take a slow answer for none. So they get
 * the last list when a new one takes its time.
 */
async function currentInventory(): Promise<Inventory> {
  if (performance.now() - inventory.listedAt > 5000) {
    listing ??= Promise.all([discoverDirectUsbPrinters(), listOsPrinters()])
      .then(([usbDevices, osPrinters]) => {
        inventory = { usbDevices, osPrinters, listedAt: performance.now() };
      })
      .finally(() => {
        listing = undefined;
      });
    await Promise.race([listing, new Promise((resolve) => setTimeout(resolve, 700))]);
  }
  const { usbDevices, osPrinters } = inventory;
  return { usbDevices, osPrinters };
}

async function describeBridge(): Promise<Answer> {
  return {
    ok: true,
    bridge: "dizodad-print-bridge",
    version: "3.1.0",
    directIppSupported: true,
    directTcpSupported: true,
    directLpdSupported: true,
    directUsbSupported: true,
    platform: process.platform,
    hostname: hostname(),
    ...detectLocalNetworkInfo(),
    ...(await currentInventory()),
  };
}

async function scan(fields: Fields): Promise<Answer> {
  return { ok: true, ...(await scanSubnetForPrinters(text(fields.subnet))) };
}

function installQueue(fields: Fields): Promise<Answer> {
  return installDriverlessOsPrinter({
    ip: text(fields.ip),
    port: port(fields.port, 631),
    name: text(fields.name),
    protocol: text(fields.protocol),
  });
}

async function pingTcp(fields: Fields): Promise<Answer> {
  const ip = text(fields.ip);
  if (!isAllowedLanOrLoopbackIp(ip)) throw new BadRequest("Invalid private LAN IP address");
  const probe = await probeTcpPort(normalizeIp(ip), port(fields.port, 9100), 900);
  // Another house's network may have the same addresses.
  const mac = probe.open ? (await readArpTable()).get(normalizeIp(ip)) : undefined;
  return { ok: probe.open, ...probe, ...(mac && { mac_address: mac }) };
}

async function printTcp(fields: Fields): Promise<Answer> {
  const bytes = payload(fields);
  const sent = await sendRawTcpPrint(text(fields.ip), port(fields.port, 9100), bytes);
  return { ok: true, ...sent };
}

function printLpd(fields: Fields): Promise<Answer> {
  const payloadBuffer = payload(fields);
  const queueName = text(fields.queueName);
  return sendLpd515PrintJob({
    ip: text(fields.ip),
    port: port(fields.port, 515),
    queueName,
    payloadBuffer,
  });
}

function printUsb(fields: Fields): Promise<Answer> {
  return sendDirectUsbPrintJob({
    ...fields,
    ippUsbPort: port(fields.ippUsbPort, 0),
    usbDevicePath: text(fields.usbDevicePath),
    payloadBase64: text(fields.payloadBase64),
  });
}

async function printIpp(fields: Fields): Promise<Answer> {
  const ip = text(fields.ip);
  if (!ip) throw new BadRequest("Missing printer IP address");
  return sendDirectIppPrintJob({ ...fields, ip, port: port(fields.port, 631) });
}
