import { isAllowedLanOrLoopbackIp } from "./addresses";
import { discoverMdnsPrinters, readArpTable } from "./announcements";
import { fingerprintNetworkPrinter } from "./fingerprint";
import { detectLocalNetworkInfo } from "./local-network";
import { nameByMaker } from "./mac-vendors";
import { listOsPrinters } from "./os-queues";
import { probeTcpPort } from "./sockets";
import { discoverDirectUsbPrinters } from "./usb-printers";

export type NetworkPrinterEntry = {
  ip_address: string;
  port: number;
  mac_address: string;
  brand: string;
  model: string;
  name: string;
  connection_protocol: string;
  paper_width: string;
  device_type: string;
  response_time_ms: number;
};

/** The page waits nine and a half seconds; what is found by then counts. */
const SCAN_MS = 8500;
const BATCH = 64;

/** Milliseconds for each port that a printer or card terminal may have open. */
const PORTS: Record<number, number> = {
  631: 420,
  9100: 420,
  9101: 350,
  9102: 350,
  6101: 350,
  515: 380,
  8008: 350,
  8043: 350,
  10009: 350,
  80: 400,
  443: 400,
  8080: 350,
  8443: 350,
};
const WEB_PORTS = [80, 443, 8080, 8443];

/** Everything around that prints: in one network of up to 254 addresses, on USB and in this computer's own list. */
export async function scanSubnetForPrinters(requested?: string) {
  const local = detectLocalNetworkInfo();
  const wanted = /^\s*(\d+\.\d+\.\d+)(?!\d)/.exec(requested ?? "")?.[1];
  const base = wanted ?? (local.subnets[0] ?? "192.168.1.0/24").replace(/\.\d+\/24$/, "");
  const [announced, arp, osPrinters, usbDevices] = await Promise.all([
    discoverMdnsPrinters(),
    readArpTable(),
    listOsPrinters(),
    discoverDirectUsbPrinters(),
  ]);
  const found = new Map(announced.map((entry) => [entry.ip_address, entry]));
  // This computer's own services are none of the network.
  if (isAllowedLanOrLoopbackIp(`${base}.1`) && !base.startsWith("127.")) {
    const hosts = Array.from({ length: 254 }, (_, index) => `${base}.${index + 1}`);
    await scanHosts(hosts, found);
  }
  const macs = arp.size ? arp : await readArpTable();
  const devices = [...found.values()].map((entry) =>
    nameByMaker({ ...entry, mac_address: entry.mac_address || macs.get(entry.ip_address) || "" }),
  );
  const { subnets: detectedSubnets, localIps } = local;
  return { subnet: `${base}.0/24`, detectedSubnets, localIps, devices, usbDevices, osPrinters };
}

export async function scanHosts(
  hosts: readonly string[],
  found: Map<string, NetworkPrinterEntry>,
  timeoutMs = SCAN_MS,
): Promise<void> {
  let isOver = false;
  let timer: NodeJS.Timeout | undefined;
  const end = new Promise<void>((resolve) => {
    timer = setTimeout(resolve, timeoutMs);
  });
  const search = async () => {
    for (let start = 0; start < hosts.length && !isOver; start += BATCH) {
      const batch = hosts.slice(start, start + BATCH).filter((host) => !found.has(host));
      await Promise.all(
        batch.map(async (host) => {
          const entry = await lookAt(host);
          if (entry && !isOver) found.set(host, entry);
        }),
      );
    }
  };
  await Promise.race([search(), end]);
  isOver = true;
  clearTimeout(timer);
}

async function lookAt(host: string): Promise<NetworkPrinterEntry | undefined> {
  const probes = await Promise.all(
    Object.entries(PORTS).map(async ([port, timeoutMs]) => ({
      port: Number(port),
      ...(await probeTcpPort(host, Number(port), timeoutMs)),
    })),
  );
  const open = probes.filter((probe) => probe.open);
  const isWebOnly = open.every(({ port }) => WEB_PORTS.includes(port));
  // A router has a web page too.
  if (open.length === 0 || (isWebOnly && /\.(1|254)$/.test(host))) return undefined;
  const print = await fingerprintNetworkPrinter(host, new Set(open.map(({ port }) => port)));
  if (!print) return undefined;
  const times = open.filter(({ port }) => port !== 8080 && port !== 8443);
  return {
    ip_address: host,
    port: print.port,
    mac_address: "",
    brand: print.brand,
    model: print.model,
    name: `${print.brand} ${print.model}`.replace(/\s+/g, " ").trim(),
    connection_protocol: print.protocol,
    paper_width: print.paper_width,
    device_type: print.device_type,
    response_time_ms: times.length ? Math.min(...times.map(({ latencyMs }) => latencyMs)) : 5,
  };
}
