import { readFile } from "node:fs/promises";
import { isAllowedLanOrLoopbackIp } from "./addresses";
import { runCommand } from "./commands";
import {
  classifyBarcodeKind,
  classifyPrinter,
  inferBrandFromString,
  isOfficeSheetPrinter,
} from "./identification";
import type { NetworkPrinterEntry } from "./scan";

/** The network addresses of devices as this computer knows them, by IPv4 address. */
export async function readArpTable(): Promise<Map<string, string>> {
  const table = await readFile("/proc/net/arp", "utf8").catch(() => undefined);
  if (process.platform === "linux" && table !== undefined) return readKernelTable(table);
  const { output } = await runCommand("arp", ["-a"], 1500);
  return readArpOutput(output);
}

export function readKernelTable(table: string): Map<string, string> {
  const rows = table.split("\n").slice(1);
  return new Map(
    rows.flatMap((row) => {
      const [address, , , mac] = row.trim().split(/\s+/);
      if (!address || !mac || mac === "00:00:00:00:00:00") return [];
      return [[address, mac.toLowerCase()]];
    }),
  );
}

export function readArpOutput(output: string): Map<string, string> {
  return new Map(
    output.split("\n").flatMap((line) => {
      const address = /\b\d{1,3}(\.\d{1,3}){3}\b/.exec(line)?.[0];
      const found = /\b[0-9a-f]{1,2}([:-][0-9a-f]{1,2}){5}\b/i.exec(line)?.[0];
      const mac = found
        ?.split(/[:-]/)
        .map((group) => group.padStart(2, "0").toLowerCase())
        .join(":");
      const isNobody = mac === "00:00:00:00:00:00" || mac === "ff:ff:ff:ff:ff:ff";
      return address && mac && !isNobody ? [[address, mac] as const] : [];
    }),
  );
}

/** Printers that announce themselves in the network. */
export async function discoverMdnsPrinters(): Promise<NetworkPrinterEntry[]> {
  if (process.platform !== "linux") return [];
  const outputs = await Promise.all(
    ["_ipp._tcp", "_pdl-datastream._tcp"].map((type) =>
      runCommand("avahi-browse", ["-k", "-r", "-t", "-p", type], 1300),
    ),
  );
  return readAnnouncements(outputs.map(({ output }) => output).join("\n"));
}

const SERVICES = /_ipp|_pdl-datastream|_printer|internet printer|pdl printer|unix printer/i;
const ESCAPES: Record<string, string> = { "032": " ", "091": "[", "093": "]" };

export function readAnnouncements(output: string): NetworkPrinterEntry[] {
  const found = new Map<string, NetworkPrinterEntry>();
  for (const line of output.split("\n")) {
    const fields = line.split(";");
    if (!line.startsWith("=") || fields.length < 9) continue;
    const [, , protocol, rawName = "", type = "", , , address = "", givenPort, ...rest] = fields;
    if (protocol !== "IPv4" || !isAllowedLanOrLoopbackIp(address) || !SERVICES.test(type)) continue;

    const record = rest.join(";");
    const read = (key: string) =>
      new RegExp(`"${key}=([^"]*)"`, "i").exec(record)?.[1]?.trim() ?? "";
    const name = rawName.replace(/\\(032|091|093)/g, (_, code) => ESCAPES[code] ?? "");
    const port = Number(givenPort) || 631;
    const isIpp = /_ipp|internet printer/i.test(type) || port === 631;
    const known = found.get(address);
    if (known && !isIpp) continue;

    const make = read("ty");
    const brand = read("usb_MFG") || inferBrandFromString(make || name) || "Network Printer";
    const model = make || name;
    const labelKind = classifyBarcodeKind(brand, model, read("pdl"));
    const hint = `${read("PaperMax")} ${read("pdl")}`;
    const isOffice = !labelKind && isOfficeSheetPrinter(brand, model, hint);
    const otherProtocol = isOffice || isIpp ? "ipp_airprint" : "local_bridge";
    const isRawZpl = labelKind === "zpl" && !isIpp;
    found.set(address, {
      ip_address: address,
      port: isIpp ? 631 : port,
      mac_address: read("mac").toLowerCase() || known?.mac_address || "",
      brand,
      model,
      name: name || `${brand} ${model}`,
      connection_protocol: labelKind === "tspl" ? "tspl_raw" : isRawZpl ? "zpl_raw" : otherProtocol,
      ...(labelKind
        ? { device_type: "barcode_printer", paper_width: "label_50x30" }
        : classifyPrinter(brand, model, hint)),
      response_time_ms: 3,
    });
  }
  return [...found.values()];
}
