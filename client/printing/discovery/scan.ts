import type { PaperWidth } from "../document";
import { MIRROR, postToPrintService, SERVICE } from "../print-service";
import {
  type HostPrintQueue,
  type HostUsbPrinter,
  type PrintServiceStatus,
  probePrintServices,
} from "../print-service-status";
import { findPrinterBrand } from "../printer-brands";
import { isOfficePrinterName, labelDialectForModel } from "../profile";
import { demoPrinters } from "./demo-printers";
import { type DiscoveredPrinter, type KnownDevice, subnetPrefix } from "./discovered-printer";
import { listGrantedUsbPrinters } from "./granted-usb";
import { scanSubnetInBrowser } from "./lan-probes";

export type PrinterScan = {
  subnet?: string;
  /** A person typed the subnet: no other network is searched. */
  customSubnetExplicit?: boolean;
  medium?: "wifi" | "lan" | "all";
  /** An id of the brand catalogue, whose printers come first. */
  selectedBrandId?: string;
  existingDevices?: readonly KnownDevice[];
  /** Adds printers that don't exist. For demos only. */
  allowDemoFallback?: boolean;
  signal?: AbortSignal;
  onProgress?: (percent: number, text: string) => void;
  onHostProgress?: (scanned: number, total: number, currentIp: string, found: number) => void;
};

export type PrinterScanResult = {
  printers: DiscoveredPrinter[];
  bridgeStatus: PrintServiceStatus;
  detectedClientIp: string | null;
};

type ScanReply = Partial<{
  ok: boolean;
  detectedSubnets: string[];
  localIps: string[];
  usbDevices: HostUsbPrinter[];
  devices: NetworkEntry[];
}>;
type NetworkEntry = Partial<DiscoveredPrinter> & { usb_device_path?: string };

const STANDARD_SUBNET = "192.168.1.0/24";

/** Every printer that this device can reach, each once, whichever way it was found. */
export async function scanForPrinters(scan: PrinterScan): Promise<PrinterScanResult> {
  const { existingDevices = [], onProgress = () => {}, onHostProgress = () => {} } = scan;
  const found = new FoundPrinters(existingDevices);

  onProgress(
    10,
    "Checking network interfaces, Wi-Fi/LAN printers, unconfigured USB & local queues…",
  );
  const status = await probePrintServices();
  let clientIp = status.localIps[0] ?? null;
  const typedSubnet =
    scan.customSubnetExplicit && subnetPrefix(scan.subnet) ? scan.subnet : undefined;

  if (status.standaloneHelperOnline || status.devServerBridgeOnline) {
    const prefix =
      subnetPrefix(typedSubnet) ?? subnetPrefix(status.detectedSubnets[0]) ?? "192.168.1";
    onProgress(
      35,
      `Scanning all 254 IPs on ${prefix}.1–254 across ports 631, 9100–9102, 6101, 515, 80, 443, 8008, 8043, 8080, 10009 + USB…`,
    );
    onHostProgress(32, 254, `${prefix}.32`, 0);
    const place = status.standaloneHelperOnline ? SERVICE : MIRROR;
    const body = typedSubnet ? { subnet: typedSubnet } : {};
    const { data } = await postToPrintService(`${place}/scan`, body, 9500);
    const reply = data as ScanReply | null;
    if (reply?.ok) {
      if (reply.detectedSubnets?.length) status.detectedSubnets = reply.detectedSubnets;
      if (reply.localIps?.length) {
        status.localIps = reply.localIps;
        clientIp = reply.localIps[0] ?? null;
      }
      if (reply.usbDevices) status.usbDevices = reply.usbDevices;
      for (const device of reply.devices ?? []) found.add(networkPrinter(device));
      const scanned = subnetPrefix(status.detectedSubnets[0]) ?? prefix;
      onHostProgress(254, 254, `${scanned}.254`, found.count);
    }
  } else {
    const result = await scanSubnetInBrowser({
      explicitSubnet: typedSubnet,
      preferredBrand: findPrinterBrand(scan.selectedBrandId),
      signal: scan.signal,
      onProgress,
      onHostProgress,
    });
    if (result.detectedSubnets.length) status.detectedSubnets = result.detectedSubnets;
    if (result.detectedClientIp) {
      clientIp = result.detectedClientIp;
      status.localIps = [clientIp];
    }
    for (const printer of result.printers) found.add(printer);
  }
  if (!status.detectedSubnets.length) {
    status.detectedSubnets = [
      (subnetPrefix(scan.subnet) ? scan.subnet : undefined) ?? STANDARD_SUBNET,
    ];
  }

  onProgress(80, "Checking direct physical USB & system print queues…");
  for (const device of status.usbDevices) found.add(usbPrinter(device));
  for (const printer of await listGrantedUsbPrinters()) found.add(printer);
  for (const queue of status.osPrinters) {
    if (/pdf|fax|onenote|xps/i.test(queue.name)) continue;
    found.addQueue(queue, status.qzTrayOnline);
  }
  if (scan.allowDemoFallback) {
    const prefix = subnetPrefix(status.detectedSubnets[0]) ?? "192.168.1";
    const hasHp = found.printers.some(({ brand }) => /hp/i.test(brand));
    for (const printer of demoPrinters(prefix, scan.medium ?? "all")) {
      if (!(hasHp && printer.brand === "HP")) found.add(printer);
    }
  }

  const printers = sorted(found.printers, scan.selectedBrandId);
  const { length } = printers;
  onProgress(100, `Scan complete (${length} ${length === 1 ? "printer" : "printers"} found)`);
  return { printers, bridgeStatus: status, detectedClientIp: clientIp };
}

/** One printer may show up at its address, on its cable and in the computer's own list. */
class FoundPrinters {
  readonly printers: DiscoveredPrinter[] = [];

  constructor(private readonly known: readonly KnownDevice[]) {}

  get count() {
    return this.printers.length;
  }

  add(printer: DiscoveredPrinter) {
    if (this.printers.some((other) => isSamePrinter(other, printer))) return;
    this.printers.push({ ...printer, is_paired: this.isPaired(printer) });
  }

  addQueue(queue: HostPrintQueue, hasTray: boolean) {
    const displayName = queue.displayName || queue.name.replaceAll("_", " ").trim();
    const words = displayName
      .toLowerCase()
      .split(/\s+/)
      .filter((word) => word.length >= 4);
    const [first, second] = words;
    const isThere = this.printers.some(({ name, brand, model, ip_address: address, settings }) => {
      // The queue's port often names the address that the printer was found at.
      if (address && queue.port && mentionsAddress(queue.port, address)) return true;
      // Two services may list one queue; two queues of one model are two printers.
      if (settings?.os_printer_name) return plainName(name) === plainName(displayName);
      const text = `${name} ${brand} ${model}`.toLowerCase();
      return first && second && text.includes(first) && text.includes(second);
    });
    if (isThere) return;
    // By the queue, whatever it is called on the restaurant's list by now.
    const isPaired = this.known.some(({ name, settings }) =>
      settings?.os_printer_name
        ? settings.os_printer_name === queue.name
        : name === displayName || name === queue.name,
    );
    this.printers.push({ ...queuePrinter(queue, displayName, hasTray), is_paired: isPaired });
  }

  private isPaired(printer: DiscoveredPrinter): boolean {
    const port = usbPort(printer);
    return this.known.some((device) => {
      if (isOnNetwork(printer)) return device.ip_address?.trim() === printer.ip_address;
      const { settings, ip_address = "" } = device;
      const knownPort = usbPort({ ip_address: ip_address ?? "", settings: settings ?? {} });
      return device.name === printer.name || (port !== undefined && port === knownPort);
    });
  }
}

type Place = Pick<DiscoveredPrinter, "ip_address" | "settings">;

/** Printers on this computer's own USB ports share the loopback address. */
const isOnNetwork = ({ ip_address: address }: Place) => /^(?!127\.)\d+\./.test(address);

const usbPort = ({ ip_address: address, settings }: Place) =>
  settings?.usb_device_path ||
  settings?.ipp_usb_port ||
  (address.startsWith("/") ? address : undefined);

/** "HP LaserJet (Direct USB)" and "HP LaserJet" are one. Windows calls the second of a model "HP LaserJet (Copy 1)". */
const plainName = (name: string) =>
  name
    .replace(/\((?!\p{L}*\s?\d{1,2}\))[^)]*\)/gu, "")
    .trim()
    .toLowerCase();

function isSamePrinter(a: DiscoveredPrinter, b: DiscoveredPrinter): boolean {
  if (a.id === b.id) return true;
  if (isOnNetwork(a) && isOnNetwork(b)) {
    return (
      a.ip_address === b.ip_address || Boolean(a.mac_address && a.mac_address === b.mac_address)
    );
  }
  // Two of one model on two cables are two.
  const [portOfA, portOfB] = [usbPort(a), usbPort(b)];
  if (portOfA && portOfB) return portOfA === portOfB;
  return plainName(a.name) === plainName(b.name);
}

const mentionsAddress = (text: string, address: string) =>
  text.split(/[^\d.]+/).some((part) => part === address);

function networkPrinter(device: NetworkEntry): DiscoveredPrinter {
  const brand = device.brand || "Network Printer";
  const model = device.model || "Wi-Fi / LAN Printer";
  const isLabel = labelDialectForModel(brand, model) !== undefined;
  const address = device.ip_address ?? "";
  const paper = networkPaper(device.paper_width, isLabel, isOfficePrinterName(brand, model));
  return {
    id: device.id || `lan-${address || device.usb_device_path}-${device.port || 0}`,
    name: device.name || `${brand} (${address || "USB"})`,
    brand,
    model,
    ip_address: address,
    port: device.port || 9100,
    mac_address: device.mac_address,
    paper_width: paper,
    connection_protocol: device.connection_protocol || "local_bridge",
    device_type: device.device_type || deviceType(isLabel, paper),
    settings: device.settings,
    response_time_ms: device.response_time_ms || 4,
    source: device.connection_protocol === "direct_usb" ? "usb_serial" : "local_bridge",
    is_paired: false,
  };
}

function networkPaper(
  named: PaperWidth | undefined,
  isLabel: boolean,
  isOffice: boolean,
): PaperWidth {
  if (named === "label_50x30" || named === "label_4x6") return named;
  if (isLabel) return "label_50x30";
  if (named === "a4" || named === "58mm") return named;
  return isOffice ? "a4" : "80mm";
}

function deviceType(isLabel: boolean, paper: PaperWidth) {
  if (isLabel) return "barcode_printer";
  return paper === "a4" ? "desktop_printer" : "bill_printer";
}

function usbPrinter(device: HostUsbPrinter): DiscoveredPrinter {
  const { ipp_usb_port: ippPort, usb_device_path: path, paper_width: paper = "80mm" } = device;
  return {
    id: device.id,
    name: device.name || "USB Printer",
    brand: device.brand || "USB Printer",
    model: device.model || "Direct USB Printer",
    ip_address: ippPort ? "127.0.0.1" : path || "",
    port: ippPort || 0,
    paper_width: paper,
    connection_protocol: device.connection_protocol || "direct_usb",
    device_type: device.device_type || deviceType(false, paper),
    settings: {
      usb_device_path: path || undefined,
      ipp_usb_port: ippPort || undefined,
      usb_vendor_id: fromHex(device.vendor_id),
      usb_product_id: fromHex(device.product_id),
      paper_width: paper,
    },
    response_time_ms: 1,
    source: "usb_serial",
    is_paired: false,
  };
}

/** The service writes these ids as its system does; the browser's own are numbers. */
const fromHex = (digits: string | null | undefined) =>
  Number.parseInt(digits ?? "", 16) || undefined;

function queuePrinter(queue: HostPrintQueue, name: string, hasTray: boolean): DiscoveredPrinter {
  const isOffice = isOfficePrinterName("", name);
  const brand = queue.brand || (isOffice && name.split(" ")[0]) || "System Printer";
  const isLabel = labelDialectForModel(brand, name) !== undefined;
  const standardPaper = isOfficePrinterName(brand, name) ? "a4" : "80mm";
  const paper = queue.paper_width || (isLabel ? "label_50x30" : standardPaper);
  return {
    id: `os-${queue.name}`,
    name,
    brand,
    model: [queue.port, queue.driver].filter(Boolean).join(" • "),
    ip_address: "",
    port: 0,
    paper_width: paper,
    connection_protocol: hasTray && paper !== "a4" ? "qz_tray" : "airprint_os",
    device_type: deviceType(isLabel, paper),
    settings: { os_printer_name: queue.name },
    response_time_ms: 2,
    source: hasTray ? "qz_tray" : "local_bridge",
    is_paired: false,
  };
}

/** The chosen brand first, then what is really there, then the fastest to answer. */
function sorted(printers: DiscoveredPrinter[], brandId: string | undefined): DiscoveredPrinter[] {
  const brand =
    brandId && brandId !== "all"
      ? brandId
          .toLowerCase()
          .replace(/_office|_label/g, "")
          .split("_")[0]
      : undefined;
  const rank = (printer: DiscoveredPrinter) => {
    const isOther = !brand || !`${printer.brand} ${printer.name}`.toLowerCase().includes(brand);
    return Number(isOther) * 2 + Number(printer.source === "demo_network");
  };
  return printers.toSorted((a, b) => rank(a) - rank(b) || a.response_time_ms - b.response_time_ms);
}
