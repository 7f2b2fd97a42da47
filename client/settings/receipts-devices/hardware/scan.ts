/*
 * Scans a local network for printers through the printing module and turns the answers into device
 * records for the hardware settings. scanNetworkHardware drives the run: it forwards progress
 * while the scan works, then reports the network, converts the finds with asHardware and returns
 * them. When the caller allows it and no find has a numeric address, a short imitation of progress
 * runs and demoHardware adds entries from the fixed table. Both converters give the same record
 * shape, so the caller handles real and demo finds alike.
 */
import {
  type DiscoveredPrinter,
  type PaperWidth,
  scanForPrinters,
  subnetPrefix,
} from "../../../printing";
import type { DeviceSettings } from "./device-settings";
import type { Hardware } from "./queries";

/**
 * One find, as the scan hands it over. The values are ready for display, and some are substitutes:
 * check them before you use one as a real address or identifier.
 */
export type DiscoveredHardware = {
  /**
   * Holds the text "USB / Direct" when the printer gave no address, so it can't be passed to a
   * socket or a URL unchecked.
   */
  ip_address: string;
  port: number;
  /**
   * A dash stands here when the printer gave no MAC address. Two finds with equal values are
   * therefore not necessarily the same device, and the demo drawer repeats its printer's MAC too.
   */
  mac_address: string;
  brand: string;
  model: string;
  device_type: Hardware["device_type"];
  connection_protocol: Hardware["connection_protocol"];
  /**
   * Left out for the demo devices, as is settings, so a reader has to cope with undefined.
   */
  paper_width?: PaperWidth;
  settings?: DeviceSettings;
  response_time_ms: number;
  /**
   * Not a measurement: asHardware writes 98 for a scanned printer, and the demo table carries its
   * own numbers.
   */
  signal_strength: number;
  is_paired: boolean;
  /**
   * ISO time at which the record was built. For a scanned printer that is after the whole scan has
   * ended, not the moment it answered.
   */
  discovered_at: string;
};

type DemoDevice = [
  brand: string,
  model: string,
  type: Hardware["device_type"],
  protocol: Hardware["connection_protocol"],
  port: number,
  mac: string,
  signal: number,
  host: number,
];
// The drawer shares the address of the printer that it hangs on.
// biome-ignore format: a table
const DEMO_SCAN_DEVICES: readonly DemoDevice[] = [
  ["Epson", "TM-T88VI OmniLink", "bill_printer", "raw_tcp", 9100, "00:26:ab:44:81:10", 98, 105],
  ["Star Micronics", "TSP143III LAN / WLAN", "kitchen_printer", "raw_tcp", 9100, "00:11:62:3f:90:a2", 92, 120],
  ["APG", "Vasario Series 1616 (RJ12 via Printer)", "cash_drawer", "rj11_printer_kick", 9100, "00:26:ab:44:81:10", 100, 105],
  ["PAX", "A920 Pro Smart POS", "card_terminal", "pax_poslink", 10009, "ac:bc:32:88:fa:41", 88, 135],
  ["Pine Labs", "Plutus Android EDC Machine", "card_terminal", "pine_labs", 8080, "80:7d:3a:19:2b:cc", 95, 148],
  ["Munbyn", "ITPP047 Thermal Receipt Printer", "bill_printer", "raw_tcp", 9100, "fc:a1:83:55:01:8b", 85, 162],
];

/**
 * A snapshot for a progress display. The estimates made from a percentage lie between 1 and 254,
 * and the last report of a successful scan has scanned at 254.
 */
export type HardwareScanProgress = { scanned: number; found: number; currentIp: string };

type Options = {
  /** Adds devices that don't exist where no real one answers. For demos only. */
  allowDemoFallback?: boolean;
  /**
   * Handed on to scanForPrinters as it is; nothing here depends on it.
   */
  customSubnetExplicit?: boolean;
  /**
   * Called once per successful scan, after the real search and before any demo devices are added.
   * The clientIp is null when neither the scan nor the print service's status names one.
   */
  onNetworkDetected?: (network: { subnet: string; clientIp: string | null }) => void;
};

/**
 * The order matters: the real scan comes first, then the network is announced, then the demo
 * entries are considered, and a closing progress report comes last. Nothing is caught here, so a
 * rejected scan reaches the caller without onNetworkDetected and without the closing report.
 */
export async function scanNetworkHardware(
  subnet: string,
  paired: readonly Hardware[],
  onProgress: (progress: HardwareScanProgress) => void = () => {},
  { allowDemoFallback = false, customSubnetExplicit, onNetworkDetected }: Options = {},
): Promise<DiscoveredHardware[]> {
  // Starts from the requested subnet, or from 192.168.1 if that can't be read, because progress
  // texts need an address before the scan has detected anything. It is replaced below, and the
  // demo addresses are built from the replacement.
  let prefix = subnetPrefix(subnet) ?? "192.168.1";
  const report = (scanned: number, found: number, currentIp: string) =>
    onProgress({ scanned, found, currentIp });

  // The demo option is switched off for this call even when the caller allows demos. This function
  // adds its own demo devices further down, so passing the caller's value on could mix in a second
  // set.
  const { printers, bridgeStatus, detectedClientIp } = await scanForPrinters({
    subnet,
    customSubnetExplicit,
    medium: "all",
    existingDevices: paired as Parameters<typeof scanForPrinters>[0]["existingDevices"],
    allowDemoFallback: false,
    // The callback's order differs from that of report: the count of finds comes last there and
    // second here. The total is ignored, since the display works with a fixed 254.
    onHostProgress: (scanned, _total, ip, found) => report(scanned, found, ip),
    onProgress: (percent, text) => {
      // Turns a percentage into a host number within 1 to 254. For example, 50 gives 127, while 0
      // would give host 0 and is raised to 1.
      const host = Math.min(254, Math.max(1, Math.round((percent / 100) * 254)));
      // Takes the first dotted address out of the message, if it has one. The pattern counts
      // digits and does not check that a part is below 256, which is enough for a text on the
      // screen.
      const named = /\d{1,3}(\.\d{1,3}){3}/.exec(text)?.[0];
      report(host, 0, named ?? `${prefix}.${host}`);
    },
  });
  // Only the first detected subnet is used. An empty list leaves the subnet that the caller asked
  // for.
  const [detected = subnet] = bridgeStatus.detectedSubnets;
  // A detected value that can't be read as a subnet keeps the earlier prefix, so the addresses
  // built below have a usable beginning.
  prefix = subnetPrefix(detected) ?? prefix;
  onNetworkDetected?.({
    subnet: detected,
    clientIp: detectedClientIp ?? bridgeStatus.localIps[0] ?? null,
  });

  const found = printers.map(asHardware);
  // Looks for an address that begins with digits and a dot. A printer listed as "USB / Direct"
  // doesn't match, so a scan that found only USB printers still gets the demo devices when they
  // are allowed.
  if (allowDemoFallback && !found.some((device) => /^\d+\./.test(device.ip_address))) {
    // Imitates a scan in twelve steps of 25 ms, about 0.3 seconds in total. Step 1 reports 21
    // hosts and address .20, step 12 reports 252 hosts and address .240.
    for (let step = 1; step <= 12; step++) {
      report(Math.min(254, 21 * step), found.length, `${prefix}.${20 * step}`);
      // Gives control back to the event loop between reports. Without the pause the twelve reports
      // would run in one go and the page could show only the last.
      await new Promise((resolve) => setTimeout(resolve, 25));
    }
    // Added after the loop, so the count stays at the real finds while the steps run and rises
    // only in the closing report.
    found.push(...demoHardware(prefix, paired));
  }
  report(254, found.length, `${prefix}.254`);
  return found;
}

/**
 * The fallbacks use ||, so an empty string or a port of 0 is replaced just like null. The model
 * joins the name only if the name lacks it: "Office" with "M404" becomes "Office — M404", while
 * "Office M404" stays as it is. The comparison is case-sensitive.
 */
function asHardware(printer: DiscoveredPrinter): DiscoveredHardware {
  const { name, model, ip_address, port, mac_address, settings, is_paired } = printer;
  return {
    ip_address: ip_address || "USB / Direct",
    port: port || 631,
    mac_address: mac_address || "—",
    brand: printer.brand,
    model: model && !name.includes(model) ? `${name} — ${model}` : name,
    device_type: printer.device_type,
    connection_protocol: printer.connection_protocol,
    paper_width: printer.paper_width,
    settings,
    response_time_ms: printer.response_time_ms,
    signal_strength: 98,
    is_paired,
    discovered_at: new Date().toISOString(),
  };
}

/**
 * Builds the table's devices under the given prefix. Whether one is paired is decided by its full
 * address, so a demo device that was paired under another prefix shows up as new.
 */
function demoHardware(prefix: string, paired: readonly Hardware[]): DiscoveredHardware[] {
  // The drawer and its printer have the same address, .105. With the address alone, pairing that
  // printer would mark the drawer as paired too, so the drawer also requires some cash drawer on
  // the paired list.
  const hasDrawer = paired.some((device) => device.device_type === "cash_drawer");
  return DEMO_SCAN_DEVICES.map(([brand, model, type, protocol, port, mac, signal, host]) => {
    const address = `${prefix}.${host}`;
    const isKnown = paired.some((device) => device.ip_address === address);
    // Each call draws a fresh response time from 2 to 9 ms, so two demo scans don't give identical
    // records.
    return {
      ip_address: address,
      port,
      mac_address: mac,
      brand,
      model,
      device_type: type,
      connection_protocol: protocol,
      response_time_ms: 2 + Math.floor(Math.random() * 8),
      signal_strength: signal,
      is_paired: isKnown && (type !== "cash_drawer" || hasDrawer),
      discovered_at: new Date().toISOString(),
    };
  });
}
