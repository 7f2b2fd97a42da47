/*
 * Turns a document into bytes for one printer and tries the ways listed for its connection
 * protocol until one settles the job. `printDocument` builds a single `Job` and walks through the
 * list in `TRANSPORTS`: a transport that returns a result, good or bad, ends the walk, and
 * undefined hands the same job to the next one. What no transport settled goes to
 * `concludeUndelivered`, which simulates, offers the set-up dialog or reports a plain failure.
 * Where a way reports an unknown outcome, that is checked before falling back, because going on
 * could print a second copy.
 */
import { isDemoEnvironment } from "../core/backend/app-mode";
import { bytesToBase64 } from "./base64";
import { openBrowserPrint } from "./browser-print";
import {
  type CompanionResult,
  probeWebSocket,
  QZ_TRAY_ADDRESSES,
  type QzTarget,
  rawBtIntentUrl,
  sendViaQzTray,
  sendViaRawBtService,
} from "./companion-apps";
import { detectDeviceEnvironment } from "./device-environment";
import {
  BLE_PACKET,
  hasDeviceLink,
  InterruptedWrite,
  messageOf,
  reopenDeviceLink,
  writeToDeviceLink,
} from "./device-links";
import {
  type PrintDocument,
  type PrinterRecord,
  type PrinterSettings,
  printerSettings,
} from "./document";
import { dialectLabel, encodePrintDocument } from "./encode";
import { adviceFor, adviceForHalfPrinted } from "./failure-advice";
import {
  type BridgeCallResult,
  printViaBridgeIpp,
  printViaBridgeLpd,
  printViaBridgeUsb,
  sendViaTcpBridge,
} from "./print-service";
import { portOf } from "./printer-port";
import {
  buildEposPrintXml,
  buildStarWebPrntXml,
  postToEposPrinter,
  postToStarPrinter,
} from "./printer-web-services";
import { resolvePrinterProfile } from "./profile";
import { openPrinterProvisioning } from "./setup/provision-request";
import { legible } from "./written-out";

export type PrintOptions = {
  /** Report a simulated success where nothing delivers. For demos only, where it is the default. */
  allowSimulatedFallback?: boolean;
  /** Open the browser's print dialog at once, whatever the printer. */
  forceSystemPrintDialog?: boolean;
  /**
   * Keeps the set-up dialog closed; the result still says `needsHostSetup`, so the caller can
   * offer the set-up in its own way.
   */
  suppressProvisionModal?: boolean;
};

export type PrintResult = {
  /**
   * Also true for a print sheet that was opened, a job handed to the RawBT app and a simulated
   * job, so it does not prove that paper came out.
   */
  ok: boolean;
  /** The path that delivered; on failure the printer's own protocol. */
  protocolUsed: string;
  /**
   * Zero on failure. For the Epson and Star web services it is the length of the XML, not of the
   * encoded bytes.
   */
  bytesSent: number;
  /** One sentence for the user on success. */
  transportSummary: string;
  error?: string;
  directBridgeUsed?: boolean;
  /** The set-up dialog is open and prints the job once the service answers: do nothing more. */
  needsHostSetup?: boolean;
  /** Paper may have come out. Show the error, and print again only when a person asks for it. */
  outcomeUnknown?: boolean;
  /** The document itself is at fault: no printer would take it. */
  isUnprintable?: boolean;
};

/**
 * Built once for a print and read by all transports. None of them changes it, so the next one
 * starts from the same state.
 */
type Job = {
  printer: PrinterRecord;
  settings: PrinterSettings;
  /** As it was handed over: a browser has all letters. */
  original: PrintDocument;
  /** As the printer takes it. */
  document: PrintDocument;
  bytes: Uint8Array;
  /**
   * The same bytes as base64, for the ways that carry them as text: the print service, QZ Tray and
   * the RawBT link.
   */
  payload: string;
  label: string;
  protocol: string;
  /**
   * Trimmed, and empty where the record has no address. For a USB printer it may hold a device
   * path that starts with /dev/.
   */
  host: string;
  port: number;
  isSimulationAllowed: boolean;
  opensProvisioning: boolean;
};

/** Undefined passes the job on to the next way, and at last to `concludeUndelivered`. */
type Transport = (job: Job) => Promise<PrintResult | undefined> | PrintResult | undefined;

/**
 * The order in a list is the order of trying. A protocol without an entry gets an empty list and
 * goes straight to `concludeUndelivered`. The functions are declared further down, which works
 * because function declarations are hoisted.
 */
const TRANSPORTS: Record<string, Transport[]> = {
  epos_http: [printOnEposService],
  star_webprnt: [printOnStarService],
  raw_tcp: [printOnSocket],
  local_bridge: [printOnSocket],
  zpl_raw: [printOnSocket],
  tspl_raw: [printOnSocket],
  pcl_jetdirect: [printOnSocket],
  lpd_515: [printOnLpdQueue],
  direct_usb: [printOnHostUsb],
  qz_tray: [printOnQzTray],
  web_usb: [reopenLink, printOnDeviceLink, printOnHostUsbInsteadOfBrowserUsb],
  usb: [reopenLink, printOnDeviceLink, printOnHostUsbInsteadOfBrowserUsb],
  web_bluetooth: [printOnDeviceLink],
  bluetooth: [printOnDeviceLink],
  web_serial: [reopenLink, printOnDeviceLink],
  rawbt: [printOnRawBt],
  ipp_airprint: [printOnIpp, openSystemPrint],
  airprint_os: [openSystemPrint],
};

/**
 * The protocols that `printOnSocket` serves in the table above. One added there has to be added
 * here too, or its users are not offered the set-up dialog when the service is not running.
 */
const SOCKET_PROTOCOLS = ["raw_tcp", "local_bridge", "zpl_raw", "tspl_raw", "pcl_jetdirect"];

/**
 * Sends one document to one printer, with every word legible. Never throws: whatever happens is told in the result.
 * A job that may already have reached the paper is never sent a second way.
 */
export async function printDocument(
  printer: PrinterRecord,
  document: PrintDocument,
  options: PrintOptions = {},
): Promise<PrintResult> {
  const protocol = printer.connection_protocol;
  // Tells the `catch` below whose fault an error is: while this is false, the document or its
  // profile failed; afterwards, a transport did.
  let isEncoded = false;
  try {
    const { dialect, paperWidth } = resolvePrinterProfile(printer, document);
    const isSystemDialog = options.forceSystemPrintDialog || protocol === "airprint_os";
    // The system dialog prints through the browser, which has all letters, so there the text stays
    // as it is.
    const paper = isSystemDialog ? document : legible(printer, document);
    // The resolved dialect and paper width stand last, so that they replace those the document
    // brought along.
    const effective = { ...paper, dialect, paperWidth };
    const transports = options.forceSystemPrintDialog
      ? [openSystemPrint]
      : (TRANSPORTS[protocol] ?? []);
    // Done before a transport runs, so a document that cannot be encoded fails before anything has
    // been sent.
    const bytes = encodePrintDocument(effective, dialect);
    isEncoded = true;
    const job: Job = {
      printer,
      settings: printerSettings(printer),
      original: { ...document, dialect, paperWidth },
      document: effective,
      bytes,
      payload: bytesToBase64(bytes),
      label: dialectLabel(dialect),
      protocol,
      host: printer.ip_address?.trim() ?? "",
      port: portOf(printer),
      isSimulationAllowed: options.allowSimulatedFallback ?? isDemoEnvironment(),
      opensProvisioning: !options.suppressProvisionModal,
    };
    for (const transport of transports) {
      // One after the other, since two ways at once could both print.
      const result = await transport(job);
      // A failure ends the loop as well. A transport that wants the next way tried must return
      // undefined, not a failed result.
      if (result) return result;
    }
    return concludeUndelivered(job);
  } catch (error) {
    const result = failure(protocol, error instanceof Error ? error.message : String(error));
    return isEncoded ? result : { ...result, isUnprintable: true };
  }
}

/**
 * The last argument defaults to the number of encoded bytes, also when a service's answer holds no
 * count and undefined is passed.
 */
function success(
  job: Job,
  protocolUsed: string,
  transportSummary: string,
  bytesSent = job.bytes.length,
): PrintResult {
  return { ok: true, protocolUsed, bytesSent, transportSummary };
}

function failure(protocolUsed: string, error: string): PrintResult {
  return { ok: false, protocolUsed, bytesSent: 0, transportSummary: "", error };
}

/** The service's own error counts where it was there and nobody asked for a simulation. */
function serviceFailure(job: Job, result: BridgeCallResult, otherwise: string) {
  // Stands before the test for simulation: possible paper must be told even in a demo.
  if (result.outcomeUnknown) return interrupted(job, result);
  // Undefined lets the job go on, to the set-up dialog where the service was not reached, or to a
  // simulated success where that is allowed.
  if (!result.bridgeReachable || job.isSimulationAllowed) return undefined;
  const { host, port } = job;
  const advice = adviceFor(result.error, { name: job.printer.name, host, port });
  return failure(job.protocol, advice || otherwise);
}

/**
 * Returning a result, and not undefined, is what keeps the loop in `printDocument` from sending
 * the job by another way.
 */
function interrupted(job: Job, result: BridgeCallResult | CompanionResult): PrintResult {
  const error = adviceForHalfPrinted(result.error, job.printer.name);
  return { ...failure(job.protocol, error), outcomeUnknown: true };
}

/**
 * The printer gets XML built from the document, and the encoded bytes stay unused. A plain failure
 * returns undefined; as nothing follows in the list, `concludeUndelivered` words the error.
 */
async function printOnEposService(job: Job) {
  if (!job.host) return;
  const xml = buildEposPrintXml(job.document);
  const sent = await postToEposPrinter(job.host, job.port, xml);
  if (sent.outcomeUnknown) return interrupted(job, sent);
  if (!sent.ok) return;
  return success(job, "epos_http", `Epson ePOS-Print XML delivered to ${job.host}`, xml.length);
}

async function printOnStarService(job: Job) {
  if (!job.host) return;
  const xml = buildStarWebPrntXml(job.document);
  const sent = await postToStarPrinter(job.host, job.port, xml);
  if (sent.outcomeUnknown) return interrupted(job, sent);
  if (!sent.ok) return;
  return success(job, "star_webprnt", `Star WebPRNT XML delivered to ${job.host}`, xml.length);
}

/**
 * Tries the print service first and QZ Tray second. If neither delivers, the answer of the service
 * decides what is reported, not that of QZ Tray.
 */
async function printOnSocket(job: Job) {
  const { host, port, label, bytes } = job;
  if (!host) return;
  const sent = await sendViaTcpBridge(host, port, job.payload);
  if (sent.ok) {
    // A `raw_tcp` job is reported as `local_bridge`; the others keep their own name, so `zpl_raw`
    // stays `zpl_raw`.
    return {
      ...success(
        job,
        job.protocol === "raw_tcp" ? "local_bridge" : job.protocol,
        `Sent ${bytes.length} ${label} bytes directly to ${host}:${port} via ${sent.via} — zero host OS setup required`,
        sent.bytesSent,
      ),
      directBridgeUsed: true,
    };
  }
  // Must come before the offer to QZ Tray, which would otherwise print the job again.
  if (sent.outcomeUnknown) return interrupted(job, sent);

  const summary = `Sent ${bytes.length} ${label} bytes to ${host}:${port} via QZ Tray`;
  return (
    (await offerToQzTray(job, { host, port }, 350, summary)) ??
    serviceFailure(
      job,
      sent,
      `Could not reach ${host}:${port}. Verify the printer is powered ON and connected.`,
    )
  );
}

/**
 * Goes through the known addresses and skips those where the probe finds nobody. A plain refusal
 * moves on to the next address, while an unknown outcome stops at once. Undefined means that no
 * address took the job.
 */
async function offerToQzTray(job: Job, target: QzTarget, probeMs: number, summary: string) {
  for (const address of QZ_TRAY_ADDRESSES) {
    if (!(await probeWebSocket(address, probeMs))) continue;
    const sent = await sendViaQzTray(address, target, job.payload);
    if (sent.ok) return success(job, "qz_tray", summary);
    if (sent.outcomeUnknown) return interrupted(job, sent);
  }
}

function printOnQzTray(job: Job) {
  const name = job.settings.os_printer_name || job.printer.name;
  // An address wins over a printer name. Without one, QZ Tray gets the name from the settings or,
  // if that is missing or empty, the name of the record.
  const target = job.host ? { host: job.host, port: job.port } : { name };
  return offerToQzTray(job, target, 400, `Printed ${job.label} via QZ Tray (${name})`);
}

async function printOnLpdQueue(job: Job) {
  const { host, port, label, bytes, payload } = job;
  if (!host) return;
  // An empty setting counts as missing, so it too gives the queue "lp".
  const queueName = job.settings.lpd_queue || "lp";
  const sent = await printViaBridgeLpd({ ip: host, port, queueName, payloadBase64: payload });
  if (!sent.ok) {
    return serviceFailure(job, sent, `LPD printer ${host}:${port} did not accept job.`);
  }
  const summary = `Sent ${bytes.length} ${label} bytes directly to ${host}:${port} via Direct LPD (:515) — zero host OS setup required`;
  return { ...success(job, "lpd_515", summary, sent.bytesSent), directBridgeUsed: true };
}

async function printOnHostUsb(job: Job) {
  const { host, printer, settings } = job;
  const loopbackPort = host === "127.0.0.1" && job.port >= 60000 ? job.port : 0;
  // Both the encoded bytes and the document go along. Which format was used comes back in
  // `formatUsed` and, if present, is named in the summary.
  const sent = await printViaBridgeUsb({
    usbDevicePath: settings.usb_device_path || (host.startsWith("/dev/") ? host : ""),
    ippUsbPort: Number(settings.ipp_usb_port) || loopbackPort,
    payloadBase64: job.payload,
    job: job.document,
  });
  if (!sent.ok) {
    const otherwise = `Could not write to USB printer ${printer.name}. Check USB cable and power.`;
    return serviceFailure(job, sent, otherwise);
  }
  const summary = `Printed directly to USB printer ${printer.name} (${sent.formatUsed || job.label}) via ${sent.via} — zero OS printer configuration required`;
  return { ...success(job, "direct_usb", summary, sent.bytesSent), directBridgeUsed: true };
}

/**
 * Gives undefined whatever came of it, so the transport after it in the list runs and finds out
 * whether there is a link to write to.
 */
async function reopenLink({ printer }: Job) {
  await reopenDeviceLink(printer);
  return undefined;
}

/**
 * Keyed by the `web_` names. The short protocols `usb` and `bluetooth` reach their entries through
 * the prefix added in `printOnDeviceLink`.
 */
const DEVICE_LINKS: Record<string, { name: string; failed: string; sent: (job: Job) => string }> = {
  web_usb: {
    name: "web_usb",
    failed: "USB write failed",
    sent: ({ bytes, label }) => `Sent ${bytes.length} ${label} USB bytes directly to`,
  },
  web_bluetooth: {
    name: "web_bluetooth",
    failed: "Bluetooth write failed",
    // Rounded up, since a remainder smaller than a packet still needs one of its own.
    sent: ({ bytes, label }) =>
      `Streamed ${bytes.length} ${label} BLE bytes (${Math.ceil(bytes.length / BLE_PACKET)} packets) to`,
  },
  web_serial: {
    name: "web_serial",
    failed: "Serial write failed",
    sent: ({ bytes, label }) => `Streamed ${bytes.length} ${label} serial bytes to`,
  },
};

async function printOnDeviceLink(job: Job) {
  const { protocol, bytes } = job;
  const link = DEVICE_LINKS[protocol] ?? DEVICE_LINKS[`web_${protocol}`];
  if (!link) return;
  try {
    const device = await writeToDeviceLink(protocol, bytes);
    // Undefined means there was no device to write to, so nothing was sent and the next way may
    // try.
    return device === undefined
      ? undefined
      : success(job, link.name, `${link.sent(job)} ${device}`);
  } catch (error) {
    const result = failure(link.name, messageOf(error, link.failed));
    // Tested before simulation, because a write that broke off may have printed part of the job.
    if (error instanceof InterruptedWrite) return { ...result, outcomeUnknown: true };
    return job.isSimulationAllowed ? undefined : result;
  }
}

/** A printer paired as browser USB may hang on the computer that runs the print service. */
async function printOnHostUsbInsteadOfBrowserUsb(job: Job) {
  // With a link present, the write to it has been tried by the transport before this one, so the
  // host is left alone.
  if (hasDeviceLink(job.protocol)) return;
  const sent = await printViaBridgeUsb({
    usbDevicePath: job.settings.usb_device_path,
    ippUsbPort: Number(job.settings.ipp_usb_port) || 0,
    payloadBase64: job.payload,
    job: job.document,
  });
  if (sent.outcomeUnknown) return interrupted(job, sent);
  // The error of the service is dropped here, and `concludeUndelivered` reports that the printer
  // did not respond.
  if (!sent.ok) return;
  const summary = `Printed ${job.label} directly to USB printer ${job.printer.name} via ${sent.via}`;
  return { ...success(job, "direct_usb", summary, sent.bytesSent), directBridgeUsed: true };
}

async function printOnRawBt(job: Job) {
  // The background service comes first because it prints without leaving the page.
  if (await sendViaRawBtService(job.bytes)) {
    const size = `${job.bytes.length} ${job.label} bytes`;
    return success(job, "rawbt", `Printed silently via Android RawBT Background Service (${size})`);
  }
  if (!detectDeviceEnvironment().supportsRawBtAndroid) return;
  // Opening the link brings no answer back, so the success below means handed over to the app, not
  // printed.
  window.location.href = rawBtIntentUrl(job.payload);
  return success(job, "rawbt", `Sent ${job.label} payload to Android RawBT Print App`);
}

async function printOnIpp(job: Job) {
  const { host, printer } = job;
  if (!host) return;
  const { port } = job;
  // Sends the document and not the encoded bytes; the format used is told in the answer.
  const sent = await printViaBridgeIpp({ ip: host, port, job: job.document });
  if (sent.ok) {
    const model = sent.printerMakeAndModel || printer.name;
    const format = sent.formatUsed || "image/pwg-raster";
    const summary = `Printed directly to ${model} (${host}:${port}) via Direct IPP (${format}) — zero host OS printer setup required`;
    return { ...success(job, "ipp_airprint", summary, sent.bytesSent), directBridgeUsed: true };
  }
  const otherwise = `Could not print to ${host}:${port}. Make sure the printer is powered ON and has paper.`;
  const reported = serviceFailure(job, sent, otherwise);
  // An error of a reachable service ends the job here. If simulation is allowed, `reported` is
  // undefined unless the outcome is unknown, and the job moves on to `openSystemPrint`, the next
  // in the list.
  if (reported || job.isSimulationAllowed) return reported;

  const { os, osLabel } = detectDeviceEnvironment();
  // On iOS the job passes to the system print sheet. On other systems the set-up is asked for and
  // the sheet stays closed.
  if (os === "ios") return;
  return askForHostSetup(
    job,
    `Direct Network Print Service is not running on this ${osLabel} yet. Use the 1-Click Direct Print Setup window to print to ${host}:${port} without configuring host OS printers.`,
  );
}

function openSystemPrint(job: Job) {
  // Takes the document as it was handed over, not the version respelled for the printer's letters.
  openBrowserPrint(job.original);
  // For the summary alone: "80mm" becomes "80MM".
  const paper = job.original.paperWidth?.toUpperCase();
  return success(
    job,
    job.protocol,
    `Opened ${paper} AirPrint / Mopria / System print sheet for ${job.printer.name}`,
  );
}

/**
 * The dialog receives the original document, since it prints the job itself later. The result is
 * the same whether or not the dialog may open.
 */
function askForHostSetup(job: Job, error: string): PrintResult {
  if (job.opensProvisioning) {
    const { printer, original } = job;
    openPrinterProvisioning({ device: printer, job: original, reason: "print_needs_bridge" });
  }
  return { ...failure(job.protocol, error), needsHostSetup: true };
}

/**
 * The order matters: an allowed simulation wins, then the offer of a set-up, then the plain error.
 */
function concludeUndelivered(job: Job): PrintResult {
  const { printer, protocol, host, port, label, bytes } = job;
  // Stays empty without a host, so that the texts below fall back to the protocol or the printer's
  // name.
  const address = host && `${host}:${port}`;
  if (job.isSimulationAllowed) {
    const summary = `Prepared ${bytes.length} ${label} bytes for ${printer.name} (${address || protocol})`;
    return success(job, "demo_simulated", summary);
  }
  const needsService = SOCKET_PROTOCOLS.includes(protocol) || protocol === "lpd_515";
  // Getting here with one of these protocols and a target means the service was not reached, as
  // `serviceFailure` has already returned the error of one that was. USB needs no address; the
  // others cannot be sent without one.
  if (protocol === "direct_usb" || (needsService && host)) {
    return askForHostSetup(
      job,
      `Direct Print Service is not running on this device yet. Use the 1-Click Direct Print Setup window to print ${label} directly to ${address || printer.name} with zero OS printer setup.`,
    );
  }
  const error = `Printer ${printer.name} did not respond on ${protocol}. Check power, paper, and Wi-Fi/cable.`;
  return { ...failure(protocol, error), needsHostSetup: false };
}
