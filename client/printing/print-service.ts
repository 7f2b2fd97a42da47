/*
 * Sends print jobs, queue set-ups and pings as JSON over HTTP to a service on this device, and to
 * a mirror on the page's origin if that brings no result. Requests share one helper that turns
 * network failures and timeouts into plain values. For print jobs the order matters: the mirror
 * gets the job only when the first attempt can't have started printing. IPP, LPD and USB jobs
 * differ only in their body and messages and share one sending path, while raw TCP jobs have a
 * loop of their own.
 */
import type { PrintDocument } from "./document";
import { buildPlainTextLines } from "./print-text";
import { renderPwgDocument } from "./pwg-page";

/**
 * The clients of the local print service (`print-bridge/`), which does what a page cannot: open a
 * socket to a printer. It is asked on this device first, then on the page's own origin, where the
 * web host may relay to one. Nothing here throws; the answer says whether a service was there.
 *
 * A job that may have reached the paper is never sent a second way: see `outcomeUnknown`.
 */
export const SERVICE = "http://127.0.0.1:9191";
export const MIRROR = "/__printer-bridge";

const NO_ANSWER_IN_TIME =
  "The print service did not answer in time. Look at the printer before you print again.";

export type BridgeCallResult = {
  ok: boolean;
  /** A service that knows the request answered. */
  bridgeReachable: boolean;
  via?: string;
  formatUsed?: string;
  printerMakeAndModel?: string;
  printerUri?: string;
  jobId?: number;
  bytesSent?: number;
  latencyMs?: number;
  error?: string;
  /** The job failed after it had begun, so paper may have come out. */
  outcomeUnknown?: boolean;
};

type ServiceReply = Partial<BridgeCallResult> & {
  message?: string;
  queueName?: string;
  directIppSupported?: boolean;
};

/**
 * Three outcomes matter to callers: a JSON reply, a reply without JSON (reachable, but data is
 * null), and no reply at all. With the last, timedOut separates a service that was too slow from
 * one that isn't there.
 */
export type ServiceAnswer = {
  reachable: boolean;
  data: ServiceReply | null;
  timedOut?: boolean;
};

async function ask(url: string, request: RequestInit, timeoutMs: number): Promise<ServiceAnswer> {
  // The one signal covers both the headers and the body, so timeoutMs limits the whole exchange.
  const signal = AbortSignal.timeout(timeoutMs);
  try {
    const response = await fetch(url, { ...request, signal });
    const data = await response.json().catch((error) => {
      // A body cut off by the timeout must not pass for a reply without JSON. Rethrown, it reaches
      // the outer catch and is reported as timed out.
      if (signal.aborted) throw error;
      return null;
    });
    return { reachable: true, data };
  } catch {
    return { reachable: false, data: null, timedOut: signal.aborted };
  }
}

/** The reply's JSON body whatever the HTTP status, or undefined when there is none. */
export async function fetchBridgeJson(
  url: string,
  request?: RequestInit,
  timeoutMs = 650,
): Promise<ServiceReply | undefined> {
  const { data } = await ask(url, request ?? {}, timeoutMs);
  return data ?? undefined;
}

export function postToPrintService(
  url: string,
  body: unknown,
  timeoutMs = 8000,
): Promise<ServiceAnswer> {
  const headers = { "Content-Type": "application/json" };
  return ask(url, { method: "POST", headers, body: JSON.stringify(body) }, timeoutMs);
}

const isInBrowser = () => typeof window !== "undefined";

/** The mirror's address answers with a web page where nothing is mirrored: only `ok` tells. */
async function postToMirror(path: string, body: unknown, timeoutMs: number) {
  if (!isInBrowser()) return { reachable: false, data: null };
  const answer = await postToPrintService(MIRROR + path, body, timeoutMs);
  // JSON without an "ok" field isn't from a print service, so its data is dropped. The timeout
  // flag is kept, because the callers must still stop on it.
  const isReply = typeof answer.data === "object" && answer.data !== null && "ok" in answer.data;
  return isReply ? answer : { ...answer, data: null };
}

/**
 * The result for a job whose fate is unknown. The service counts as reachable, because it may have
 * taken the job.
 */
const interrupted = (error?: string): BridgeCallResult => ({
  ok: false,
  bridgeReachable: true,
  outcomeUnknown: true,
  error: error || NO_ANSWER_IN_TIME,
});

export async function sendViaTcpBridge(
  ip: string,
  port: number,
  payloadBase64: string,
): Promise<BridgeCallResult> {
  const body = { ip, port, payloadBase64 };
  // Gets one entry for each service that refused the job, even if it gave no reason. An empty list
  // therefore means that no service answered.
  const errors: (string | undefined)[] = [];
  // The requests are wrapped in functions so that the second is sent only after the first has
  // clearly failed.
  const places = [
    {
      via: "Dizodad Direct Print Service (127.0.0.1:9191)",
      post: () => postToPrintService(`${SERVICE}/print-tcp`, body, 7000),
    },
    { via: "Local Server TCP Bridge", post: () => postToMirror("/print-tcp", body, 7000) },
  ];
  for (const { via, post } of places) {
    const { data, timedOut } = await post();
    if (data?.ok) {
      const { bytesSent, latencyMs } = data;
      return { ok: true, bridgeReachable: true, via, bytesSent, latencyMs };
    }
    // The loop must end here: if the service took the job but replied after 7 seconds, sending it
    // to the mirror could print it twice.
    if (timedOut || data?.outcomeUnknown) return interrupted(data?.error);
    if (data) errors.push(data.error);
  }
  if (!errors.length) {
    return { ok: false, bridgeReachable: false, error: "No local TCP print bridge responded" };
  }
  // The first reason given wins, so the local service's error comes before the mirror's.
  const error = errors.find(Boolean) ?? `Printer ${ip}:${port} did not accept TCP job`;
  return { ok: false, bridgeReachable: true, error };
}

type Texts = {
  via: string;
  mirrorVia: string;
  outdated: string;
  rejected: string;
  mirrorRejected: string;
  absent: string;
};

async function printViaService(path: string, body: object, texts: Texts) {
  const { data, timedOut } = await postToPrintService(SERVICE + path, body, 9000);
  // Any JSON reply from the local service is final, a refusal included. The mirror is asked only
  // when there was no such reply and no timeout.
  if (data) {
    // A service that doesn't know the path counts as not reachable, so that the caller gets the
    // message about updating instead of a printer error.
    if (!data.ok && /unknown bridge endpoint/i.test(data.error ?? "")) {
      return { ok: false, bridgeReachable: false, error: texts.outdated };
    }
    return readReply(data, texts.via, texts.rejected);
  }
  // Has to come before the mirror is asked, since a job that timed out may already be printing.
  if (timedOut) return interrupted();

  const mirror = await postToMirror(path, body, 9000);
  if (mirror.data) return readReply(mirror.data, texts.mirrorVia, texts.mirrorRejected);
  if (mirror.timedOut) return interrupted();
  return { ok: false, bridgeReachable: false, error: texts.absent };
}

function readReply(data: ServiceReply, via: string, rejected: string): BridgeCallResult {
  if (!data.ok) {
    const error = data.error || rejected;
    // A failure after the job had begun keeps its own error text but is marked as unknown, unlike
    // a plain refusal.
    if (data.outcomeUnknown) return interrupted(error);
    return { ok: false, bridgeReachable: true, error };
  }
  const { formatUsed, printerMakeAndModel, printerUri, jobId, bytesSent } = data;
  return {
    ok: true,
    bridgeReachable: true,
    via: data.via || via,
    formatUsed,
    printerMakeAndModel,
    printerUri,
    jobId,
    bytesSent,
  };
}

/** The service lays the lines out on a page of its own where the job brings no page image. */
function pageFields(job: PrintDocument, isDrawn = true) {
  // Skips drawing the page. The image fields are sent as null, and the lines carry the content.
  if (!isDrawn) return { pwgRasterBase64: null, jpegBase64: null, lines: buildPlainTextLines(job) };
  const { pwgRasterBase64, jpegBase64, plainLines } = renderPwgDocument(job);
  return { pwgRasterBase64, jpegBase64, lines: plainLines };
}

export function printViaBridgeIpp(job: {
  ip: string;
  port?: number;
  job: PrintDocument;
}): Promise<BridgeCallResult> {
  const { ip, port = 631, job: document } = job;
  const body = {
    ip: ip.trim(),
    port,
    jobName: document.title || "Dizodad Receipt",
    paperWidth: document.paperWidth ?? "a4",
    dryRun: false,
    ...pageFields(document),
  };
  return printViaService("/print-ipp", body, {
    via: "Dizodad Direct IPP Print Service (127.0.0.1:9191)",
    mirrorVia: "Dizodad Local Server IPP Bridge",
    outdated: "Local Print Service needs a 1-click update for Direct IPP :631 printing.",
    rejected: `Printer ${ip}:${port} rejected IPP job.`,
    mirrorRejected: `Printer ${ip}:${port} did not accept IPP job.`,
    absent: "Direct Network Print Service is not running on this device yet.",
  });
}

export function printViaBridgeLpd(job: {
  ip: string;
  port?: number;
  queueName?: string;
  payloadBase64: string;
}): Promise<BridgeCallResult> {
  const { ip, port = 515, queueName, payloadBase64 } = job;
  // An empty queue name falls back to "lp" as well, which a default in the destructuring would not
  // do.
  const body = { ip: ip.trim(), port, queueName: queueName || "lp", payloadBase64 };
  return printViaService("/print-lpd", body, {
    via: "Dizodad Direct LPD :515 Print Service (127.0.0.1:9191)",
    mirrorVia: "Dizodad Local Server LPD Bridge",
    outdated: "Local Print Service needs a 1-click update for Direct LPD :515 printing.",
    rejected: `LPD printer ${ip} rejected job.`,
    mirrorRejected: "LPD print failed.",
    absent: "Direct Network Print Service is not running on this device yet.",
  });
}

export function printViaBridgeUsb(job: {
  usbDevicePath?: string;
  ippUsbPort?: number;
  payloadBase64: string;
  job: PrintDocument;
}): Promise<BridgeCallResult> {
  // A port of 0 stands for no IPP over USB. In that case no page image is drawn, and the job goes
  // out as the raw payload and text lines.
  const { usbDevicePath = "", ippUsbPort = 0, payloadBase64, job: document } = job;
  const body = {
    usbDevicePath,
    ippUsbPort,
    payloadBase64,
    ...pageFields(document, ippUsbPort > 0),
    jobName: document.title || "Dizodad USB Print",
    dryRun: false,
  };
  return printViaService("/print-usb", body, {
    via: "Dizodad Direct USB Print Service",
    mirrorVia: "Dizodad Local Server Direct USB Bridge",
    outdated: "Local Print Service needs a 1-click update for Direct Unconfigured USB printing.",
    rejected: "Direct USB print failed.",
    mirrorRejected: "Direct USB print failed.",
    absent: "Direct Print Service is not running on this device yet.",
  });
}

/** Adds a network printer to the print queues of the computer that the service runs on. */
export async function installOsPrintQueue(queue: {
  ip: string;
  port?: number;
  name: string;
  protocol?: string;
}): Promise<ServiceReply & { ok: boolean }> {
  const { ip, port = 631, name, protocol = "ipp_airprint" } = queue;
  const body = { ip: ip.trim(), port, name, protocol };
  const local = await postToPrintService(`${SERVICE}/install-os-printer`, body, 8000);
  // Unlike a print job, this request goes on to the mirror after any failure, a timeout included.
  if (local.data?.ok) return { ...local.data, ok: true };
  const mirror = await postToMirror("/install-os-printer", body, 8000);
  if (mirror.data?.ok) return { ...mirror.data, ok: true };
  return {
    ok: false,
    error:
      local.data?.error ||
      mirror.data?.error ||
      "Direct Print Service must be running to auto-register an OS print queue.",
  };
}

type Ping = { open: boolean; latencyMs: number; mac_address?: string };

/** Whether something listens at the printer's port; undefined without a print service to ask. */
export async function pingPrinter(ip: string, port: number): Promise<Ping | undefined> {
  let answer: Ping | undefined;
  // An open port ends the search. A closed one is remembered while the mirror is asked, because
  // that may run on a network which does reach the printer. If the mirror gives no usable reply,
  // the first answer stands.
  for (const place of isInBrowser() ? [SERVICE, MIRROR] : [SERVICE]) {
    const { data } = await postToPrintService(`${place}/ping-tcp`, { ip, port }, 4000);
    const { open, latencyMs = 0, mac_address } = (data ?? {}) as Partial<Ping>;
    // Tells a real ping reply from anything else, such as an error for an unknown path or a web
    // page at the mirror's address. Those count as no answer, not as a closed port.
    if (typeof open !== "boolean") continue;
    answer = { open, latencyMs, mac_address };
    if (open) break;
  }
  return answer;
}
