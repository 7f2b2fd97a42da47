/*
 * Finds out which print services answer from this device, and decides whether a given printer can
 * be reached without a person's help. The probe asks the local service, its mirror and QZ Tray
 * side by side and merges their replies into one status. That status is then passed to the
 * decision, which picks a check by the printer's protocol. Where a print service is online, the
 * printer itself is pinged through it, and its hardware address is compared with the stored one.
 */
import type { Row } from "../../backend/schema";
import { isPlainObject } from "../core/plain-object";
import { listQzTrayPrinters, probeWebSocket, QZ_TRAY_ADDRESSES } from "./companion-apps";
import { detectDeviceEnvironment } from "./device-environment";
import { hasDeviceLink, reopenDeviceLink } from "./device-links";
import { type PaperWidth, type PrinterRecord, printerSettings } from "./document";
import { fetchBridgeJson, MIRROR, pingPrinter, SERVICE } from "./print-service";
import { portOf } from "./printer-port";
import { answersHere, WEB_SERVICES } from "./printer-web-services";

/** A printer on a USB port of the computer that runs the print service. */
export type HostUsbPrinter = {
  id: string;
  name?: string;
  brand?: string;
  model?: string;
  usb_device_path?: string;
  ipp_usb_port?: number;
  /** Hexadecimal digits. */
  vendor_id?: string;
  product_id?: string;
  paper_width?: PaperWidth;
  device_type?: Row<"network_hardware">["device_type"];
  connection_protocol?: Row<"network_hardware">["connection_protocol"];
};
/** A print queue of that computer's own. */
export type HostPrintQueue = {
  name: string;
  displayName?: string;
  driver?: string;
  port?: string;
  brand?: string;
  paper_width?: PaperWidth;
};

export type PrintServiceStatus = {
  standaloneHelperOnline: boolean;
  standaloneHelperUrl: string;
  devServerBridgeOnline: boolean;
  directIppSupported: boolean;
  qzTrayOnline: boolean;
  detectedSubnets: string[];
  localIps: string[];
  usbDevices: HostUsbPrinter[];
  osPrinters: HostPrintQueue[];
};

/** Which local print services this device reaches, and what they know of the printers around. */
export async function probePrintServices(): Promise<PrintServiceStatus> {
  // The results keep the order of the requests, so the QZ Tray results line up with their address
  // list. Outside a browser the mirror's relative address has no origin to resolve against, so it
  // is not asked.
  const [local, mirror, ...qzTray] = await Promise.all([
    fetchBridgeJson(`${SERVICE}/health`, undefined, 1200),
    typeof window === "undefined"
      ? undefined
      : fetchBridgeJson(`${MIRROR}/health`, undefined, 1200),
    ...QZ_TRAY_ADDRESSES.map((address) => probeWebSocket(address, 500)),
  ]);
  const replies = [local, mirror].filter((reply) => isPlainObject(reply) && reply.ok === true);
  // Joins one list field from the replies, local service first. A field that is missing or no
  // array counts as empty, and entries of the wrong shape are dropped one by one.
  const gather = <T>(field: string, isValid: (entry: unknown) => entry is T) =>
    replies.flatMap((reply) => {
      const entries = (reply as Record<string, unknown>)[field];
      return Array.isArray(entries) ? entries.filter(isValid) : [];
    });

  // The first address that answered wins, by its place in the list and not by speed.
  const qzAddress = QZ_TRAY_ADDRESSES.find((_, index) => qzTray[index]);
  const qzPrinters = qzAddress ? await listQzTrayPrinters(qzAddress) : [];
  const isText = (entry: unknown) => typeof entry === "string";
  // Only the id is checked, because duplicates are removed by it. The other fields arrive as the
  // service sent them.
  const isUsbPrinter = (entry: unknown): entry is HostUsbPrinter =>
    isPlainObject(entry) && isText(entry.id);
  const isQueue = (entry: unknown): entry is HostPrintQueue =>
    isPlainObject(entry) && isText(entry.name);
  return {
    standaloneHelperOnline: local?.ok === true,
    standaloneHelperUrl: SERVICE,
    devServerBridgeOnline: isPlainObject(mirror) && mirror.ok === true,
    directIppSupported: replies.some((reply) => reply?.directIppSupported === true),
    qzTrayOnline: Boolean(qzAddress),
    detectedSubnets: [...new Set(gather("subnets", isText))],
    localIps: [...new Set(gather("localIps", isText))],
    usbDevices: unique(gather("usbDevices", isUsbPrinter), "id"),
    osPrinters: unique(
      [
        ...gather("osPrinters", isQueue),
        ...qzPrinters.map((name) => ({ name, driver: "QZ Tray", port: "OS/USB" })),
      ],
      "name",
    ),
  };
}

/**
 * The first entry with a key is kept whole, and later ones are not merged into it. So the local
 * service wins over the mirror, and a service's queue over a QZ Tray printer of the same name.
 */
function unique<K extends string, T extends Record<K, string>>(entries: T[], key: K): T[] {
  const known = new Map<string, T>();
  for (const entry of entries) if (!known.has(entry[key])) known.set(entry[key], entry);
  return [...known.values()];
}

/** Whether some service can open a connection to a printer for this page. */
export const reachesPrinters = (status: PrintServiceStatus) =>
  status.directIppSupported || status.standaloneHelperOnline || status.devServerBridgeOnline;

const ON_SOCKETS = ["raw_tcp", "local_bridge", "zpl_raw", "tspl_raw", "pcl_jetdirect"];
/**
 * LPD and IPP are left out of the shorter list: QZ Tray alone counts as a way for plain socket
 * protocols, but not for these two.
 */
const THROUGH_SERVICE = [...ON_SOCKETS, "lpd_515", "ipp_airprint"];

/** A device that isn't the printer has its address here: this is another network, or the printer was replaced. */
export type OtherDevice = { mac_address: string };

/**
 * Whether a job for this printer, sent from here, has a way to take that needs nobody at the screen. A print service
 * alone is none: the owner's laptop has one too, at home. Printers on a cable can't be asked.
 */
export async function hasWayTo(
  printer: PrinterRecord,
  status: PrintServiceStatus,
): Promise<boolean | OtherDevice> {
  const { connection_protocol: protocol } = printer;
  const hasService = status.standaloneHelperOnline || status.devServerBridgeOnline;
  if (protocol === "epos_http" || protocol === "star_webprnt") {
    const host = printer.ip_address?.trim() ?? "";
    // These printers are asked directly from here, so the state of the print services plays no
    // part.
    return answersHere(WEB_SERVICES[protocol](host, printer.port || 9100));
  }
  if (THROUGH_SERVICE.includes(protocol)) {
    if (hasService) return answersThroughService(printer);
    return status.qzTrayOnline && ON_SOCKETS.includes(protocol);
  }
  if (protocol === "qz_tray") return status.qzTrayOnline;
  if (protocol === "rawbt") return detectDeviceEnvironment().supportsRawBtAndroid;
  if (protocol === "direct_usb" || protocol === "web_usb") {
    const { usb_device_path, ipp_usb_port } = printerSettings(printer);
    const isNamed = Boolean(usb_device_path || ipp_usb_port);
    // A printer with a stored path or port is taken at its word. Without either, any USB printer
    // that the service sees will do. Otherwise the device's own link is tried below.
    if (hasService && (isNamed || status.usbDevices.length > 0)) return true;
  }
  // The link has to be reopened before it is looked up, or the answer would describe the state
  // before the attempt.
  await reopenDeviceLink(printer);
  return hasDeviceLink(protocol);
}

/**
 * Makes spellings comparable: "00-26-AB-00-00-01" and "00:26:ab:00:00:01" both become
 * "0026ab000001".
 */
const digitsOf = (mac: string | null | undefined) => mac?.replace(/[^0-9a-f]/gi, "").toLowerCase();

async function answersThroughService(printer: PrinterRecord): Promise<boolean | OtherDevice> {
  const host = printer.ip_address?.trim();
  if (!host) return false;
  const answer = await pingPrinter(host, portOf(printer));
  // No usable ping reply is no proof against the printer, as a service may not know the request.
  // The job is then allowed.
  if (!answer) return true;
  const { open, mac_address } = answer;
  const known = digitsOf(printer.mac_address);
  // Another device is reported only if the port is open and both addresses are known. If one is
  // missing, the open port alone decides.
  if (open && mac_address && known && digitsOf(mac_address) !== known) return { mac_address };
  return open;
}
