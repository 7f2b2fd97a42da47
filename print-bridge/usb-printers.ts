import { existsSync } from "node:fs";
import { readdir, readFile } from "node:fs/promises";
import { join } from "node:path";
import { runCommand, runPowerShell } from "./commands";
import { classifyPrinter, inferBrandFromString } from "./identification";
import {
  buildIppPacket,
  encodeIppAttr,
  listOf,
  OPERATION,
  requestAttributes,
  sendHttpIppRequest,
  TAG,
} from "./ipp-message";
import { readJsonList } from "./os-queues";
import { probeTcpPort } from "./sockets";

export type UsbPrinterEntry = {
  id: string;
  name: string;
  brand: string;
  model: string;
  connection_protocol: "direct_usb";
  device_type: string;
  paper_width: string;
  ipp_usb_port?: number;
  usb_device_path?: string;
  vendor_id?: string;
  product_id?: string;
};

/** The printers on this computer's own USB ports. */
export async function discoverDirectUsbPrinters(
  platform = process.platform,
  root = "/",
): Promise<UsbPrinterEntry[]> {
  const overIpp = await findIppUsbServices();
  if (platform === "linux") {
    const devices = await findCharacterDevices(root, overIpp);
    const known = [...overIpp, ...devices];
    return [...known, ...(await findOnUsbBus(root, known))];
  }
  if (platform === "darwin") return [...overIpp, ...(await findOnMac())];
  if (platform === "win32") return [...overIpp, ...(await findOnWindows())];
  return overIpp;
}

const orUnknown = (brand: string) => brand || "USB Printer";
const entry = (
  fields: Omit<UsbPrinterEntry, "connection_protocol" | "device_type" | "paper_width">,
  text = fields.name,
  hint = "",
): UsbPrinterEntry => ({
  ...fields,
  connection_protocol: "direct_usb",
  ...classifyPrinter(fields.brand, text, hint),
});

async function findIppUsbServices(): Promise<UsbPrinterEntry[]> {
  const found = await Promise.all(
    [60000, 60001, 60002].map(async (port) => {
      if (!(await probeTcpPort("127.0.0.1", port, 160)).open) return [];
      const question = buildIppPacket(OPERATION.getAttributes, [
        ...requestAttributes(`ipp://127.0.0.1:${port}/ipp/print`),
        encodeIppAttr(TAG.keyword, "requested-attributes", "printer-make-and-model"),
      ]);
      const path = "/ipp/print";
      const reply = await sendHttpIppRequest("127.0.0.1", port, path, false, question, 800);
      const said = listOf(reply?.attrs["printer-make-and-model"])[0]?.trim();
      const make = said || `USB IPP Printer (:${port})`;
      const fields = {
        id: `ipp-usb-${port}`,
        name: `${make} (Direct USB)`,
        brand: orUnknown(inferBrandFromString(make)),
        model: `${make} (ipp-usb :${port} — Zero OS Config)`,
        ipp_usb_port: port,
      };
      return [entry(fields, make, "pwg-raster")];
    }),
  );
  return found.flat();
}

const list = (folder: string) => readdir(folder).catch(() => [] as string[]);
const read = async (path: string) => (await readFile(path, "utf8").catch(() => "")).trim();
const isNamed = (entries: readonly UsbPrinterEntry[], text: string) =>
  entries.some(({ name }) => name.toLowerCase().includes(text.toLowerCase()));

const devicePath = (root: string, name: string) =>
  [`/dev/usb/${name}`, `/dev/${name}`].find((path) => existsSync(join(root, path))) ??
  `/dev/${name}`;

async function findCharacterDevices(root: string, known: readonly UsbPrinterEntry[]) {
  const found: UsbPrinterEntry[] = [];
  for (const folder of ["/sys/class/usbmisc", "/sys/class/usb"].map((path) => join(root, path))) {
    for (const name of (await list(folder)).filter((one) => /^lp\d+$/.test(one)).sort()) {
      const device = devicePath(root, name);
      if (found.some(({ usb_device_path }) => usb_device_path === device)) continue;
      const text = await read(join(folder, name, "device/ieee1284_id"));
      const field = (keys: string) =>
        new RegExp(`(?:^|;)\\s*(?:${keys}):([^;]*)`, "i").exec(text)?.[1]?.trim() ?? "";
      const maker = field("MFG|MANUFACTURER");
      const model = field("MDL|MODEL");
      if (isNamed(known, model || name)) continue;
      const label = [maker, model].filter(Boolean).join(" ") || `Direct USB Printer (${device})`;
      const fields = {
        id: `raw-usb-${name}`,
        name: label,
        brand: orUnknown(maker || inferBrandFromString(label)),
        model: `${model || "USB Printer"} (${device} — Zero OS Config)`,
        usb_device_path: device,
      };
      found.push(entry(fields, label, field("CMD|COMMAND SET")));
    }
  }
  return found;
}

/** Printers that no device file was named for yet: the bus says which file is theirs, if they have one. */
async function findOnUsbBus(root: string, known: readonly UsbPrinterEntry[]) {
  const found: UsbPrinterEntry[] = [];
  const bus = join(root, "/sys/bus/usb/devices");
  for (const place of (await list(bus)).sort()) {
    if ((await read(join(bus, place, "bInterfaceClass"))) !== "07") continue;
    const parent = place.split(":")[0] ?? place;
    const [maker, product, vendor, productId] = (await Promise.all(
      ["manufacturer", "product", "idVendor", "idProduct"].map((file) =>
        read(join(bus, parent, file)),
      ),
    )) as [string, string, string, string];
    const [device] = (await list(join(bus, place, "usbmisc"))).filter((one) => /^lp\d+$/.test(one));
    const path = device ? devicePath(root, device) : "";
    const isKnown =
      [...known, ...found].some((one) => path && one.usb_device_path === path) ||
      found.some(({ id }) => id.endsWith(`-${parent}`)) ||
      (product !== "" && isNamed(known, product));
    if (isKnown) continue;
    const label =
      [maker, product].filter(Boolean).join(" ") || `USB Printer (${vendor}:${productId})`;
    const fields = {
      id: `sysusb-${vendor}-${productId}-${parent}`,
      name: `${label} (USB)`,
      brand: orUnknown(maker || inferBrandFromString(label)),
      model: `${product || "Direct USB Printer"} (${vendor}:${productId})`,
      usb_device_path: path,
      vendor_id: vendor,
      product_id: productId,
    };
    found.push(entry(fields, label));
  }
  return found;
}

const asId = (name: string) => name.replace(/[^A-Za-z0-9_]+/g, "_");

async function findOnMac() {
  const { output } = await runCommand("system_profiler", ["SPUSBDataType", "-json"], 1800);
  return readMacUsbTree(output);
}

const MAC_PRINTER = /printer|laserjet|deskjet|pixma|ecotank|zebra|tsc|tm-t|tsp1|ql-\d|xprinter/i;

export function readMacUsbTree(output: string): UsbPrinterEntry[] {
  const found: UsbPrinterEntry[] = [];
  const walk = (node: Record<string, unknown>) => {
    const name = String(node._name ?? "");
    const maker = String(node.manufacturer ?? "");
    if (MAC_PRINTER.test(`${name} ${maker}`)) {
      const brand = orUnknown(inferBrandFromString(`${maker} ${name}`) || maker);
      const id = `mac-usb-${asId(name)}`;
      found.push(entry({ id, name: `${name} (USB)`, brand, model: `${name} (macOS USB)` }, name));
    }
    if (Array.isArray(node._items)) node._items.forEach(walk);
  };
  for (const { SPUSBDataType } of readJsonList(output)) {
    if (Array.isArray(SPUSBDataType)) SPUSBDataType.forEach(walk);
  }
  return found;
}

async function findOnWindows() {
  const pattern = "Print|Zebra|TSC|Epson|Star|HP|Canon|Brother|Xprinter|Bixolon";
  const { output } = await runPowerShell(
    `Get-PnpDevice -PresentOnly -Class Printer,USB -ErrorAction SilentlyContinue | Where-Object { $_.FriendlyName -match '${pattern}' } | Select-Object FriendlyName,InstanceId | ConvertTo-Json -Compress`,
    2200,
  );
  return readWindowsDevices(output);
}

const NO_PRINTER = /microsoft print to pdf|xps|onenote|fax|root hub|composite/i;

export function readWindowsDevices(output: string): UsbPrinterEntry[] {
  return readJsonList(output).flatMap(({ FriendlyName }) => {
    const name = String(FriendlyName ?? "").trim();
    if (!name || NO_PRINTER.test(name)) return [];
    const brand = orUnknown(inferBrandFromString(name));
    return [entry({ id: `win-usb-${asId(name)}`, name, brand, model: `${name} (Direct USB)` })];
  });
}
