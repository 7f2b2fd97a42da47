import { probePrintServices } from "../print-service-status";
import type { PrinterBrand } from "../printer-brands";
import { type DiscoveredPrinter, subnetPrefix } from "./discovered-printer";

/**
 * A page cannot open sockets, but it sees how long a request takes to fail: a closed port refuses at once,
 * a web port fails after a handshake, and where nobody lives nothing comes back. So it can guess where
 * printers stand, for a person to choose from.
 */
export type ProbeOutcome = { kind: "opaque" | "rst" | "timeout"; dt: number };

export type LocalSubnetInfo = {
  clientIp: string | null;
  subnet: string;
  gatewayIp: string;
  method: "local_bridge" | "webrtc" | "browser_l2_probe" | "fallback";
};

const FALLBACK: LocalSubnetInfo = {
  clientIp: null,
  subnet: "192.168.1.0/24",
  gatewayIp: "192.168.1.1",
  method: "fallback",
};

const COMMON_LAN_PREFIXES = [
  ...[0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 15, 16, 20, 29, 30, 31, 43, 50, 55, 68, 86, 88],
  ...[100, 123, 178, 188, 254],
]
  .map((group) => `192.168.${group}`)
  .concat("10.0.0", "10.0.1", "10.1.1", "10.10.10", "172.16.0", "172.20.10");

const CACHE_MS = 45_000;
let cached: { info: LocalSubnetInfo; at: number } | undefined;

async function probe(url: string, timeoutMs: number, signal?: AbortSignal): Promise<ProbeOutcome> {
  if (signal?.aborted) return { kind: "timeout", dt: timeoutMs };
  const limit = AbortSignal.timeout(timeoutMs);
  const start = performance.now();
  const elapsed = () => performance.now() - start;
  try {
    await fetch(url, {
      mode: "no-cors",
      cache: "no-store",
      signal: signal ? AbortSignal.any([limit, signal]) : limit,
    });
    return { kind: "opaque", dt: elapsed() };
  } catch (error) {
    const isStopped =
      limit.aborted ||
      signal?.aborted ||
      /timeout|abort/i.test(error instanceof Error ? error.name : "");
    return { kind: isStopped ? "timeout" : "rst", dt: elapsed() };
  }
}

async function mapWithConcurrency<Item, Result>(
  items: readonly Item[],
  limit: number,
  task: (item: Item) => Promise<Result>,
  signal?: AbortSignal,
): Promise<Result[]> {
  const results: Result[] = [];
  let next = 0;
  const work = async () => {
    while (next < items.length && !signal?.aborted) {
      const index = next++;
      results[index] = await task(items[index] as Item);
    }
  };
  await Promise.all(Array.from({ length: Math.min(limit, items.length) }, work));
  // What an aborted search never reached leaves gaps.
  return results.filter((result) => result !== undefined);
}

function privateAddressIn(text: string): string | undefined {
  return text.match(/\b\d{1,3}(\.\d{1,3}){3}\b/g)?.find((address) => {
    const [a = 0, b = 0, ...rest] = address.split(".").map(Number);
    if ([a, b, ...rest].some((group) => group > 255)) return false;
    if (a === 172) return b >= 16 && b <= 31 && b !== 17 && b !== 18;
    return a === 10 || (a === 192 && b === 168);
  });
}

/** Browsers tell this device's address to whoever sets up a call, some of them. */
async function detectLanIpByWebRtc(): Promise<string | null> {
  if (typeof RTCPeerConnection === "undefined") return null;
  let connection: RTCPeerConnection | undefined;
  try {
    const peer = new RTCPeerConnection({ iceServers: [] });
    connection = peer;
    peer.createDataChannel("kv-lan");
    const offer = await peer.createOffer();
    const offered = privateAddressIn(offer.sdp ?? "");
    if (offered) return offered;
    return await new Promise<string | null>((resolve) => {
      setTimeout(() => resolve(null), 400);
      peer.onicecandidate = ({ candidate }) => {
        const address = candidate ? privateAddressIn(candidate.candidate) : null;
        if (address !== undefined) resolve(address);
      };
      peer.setLocalDescription(offer).catch(() => resolve(null));
    });
  } catch {
    return null;
  } finally {
    connection?.close();
  }
}

/** The network that this device is in, and its own address where that can be found. */
export async function detectLocalSubnet(
  options: { forceRefresh?: boolean; signal?: AbortSignal } = {},
): Promise<LocalSubnetInfo> {
  if (!options.forceRefresh && cached && Date.now() - cached.at < CACHE_MS) return cached.info;
  if (typeof window === "undefined") return FALLBACK;
  const info =
    (await subnetOfPrintService()) ??
    (await subnetOfThisDevice()) ??
    (await subnetByTiming(options.signal));
  if (!info) return FALLBACK;
  cached = { info, at: Date.now() };
  return info;
}

const infoFor = (
  prefix: string,
  clientIp: string | null,
  method: LocalSubnetInfo["method"],
  gateway = 1,
): LocalSubnetInfo => ({
  clientIp,
  subnet: `${prefix}.0/24`,
  gatewayIp: `${prefix}.${gateway}`,
  method,
});

async function subnetOfPrintService() {
  const { detectedSubnets, localIps } = await probePrintServices();
  const prefix = subnetPrefix(detectedSubnets[0]);
  if (!prefix) return;
  const own = localIps.find((address) => address.startsWith(`${prefix}.`)) ?? localIps[0] ?? null;
  return infoFor(prefix, own, "local_bridge");
}

async function subnetOfThisDevice() {
  const address = await detectLanIpByWebRtc();
  const prefix = subnetPrefix(address);
  return prefix && infoFor(prefix, address, "webrtc");
}

async function subnetByTiming(signal?: AbortSignal) {
  const judged = await mapWithConcurrency(
    COMMON_LAN_PREFIXES,
    6,
    async (prefix) => {
      const a = await probe(`https://${prefix}.1:65531/`, 210, signal);
      const isSilent = a.kind === "timeout";
      const other = isSilent ? `https://${prefix}.254:65531/` : `https://${prefix}.1:65532/`;
      const b = await probe(other, 210, signal);
      const c = await probe(`https://${prefix}.249:65531/`, 200, signal);
      const closedMs = Math.min(a.dt, b.dt);
      const isThere =
        !(isSilent && b.kind === "timeout") &&
        closedMs < 65 &&
        (c.kind === "timeout" || c.dt > Math.max(3.5 * closedMs, closedMs + 25));
      return { prefix, gateway: isSilent ? 254 : 1, closedMs, isThere };
    },
    signal,
  );
  const candidates = judged
    .filter(({ isThere }) => isThere)
    .sort((a, b) => a.closedMs - b.closedMs)
    .slice(0, 4);

  let best: { score: number; info: LocalSubnetInfo } | undefined;
  for (const { prefix, gateway, closedMs } of candidates) {
    if (signal?.aborted) break;
    const [safe, plain] = await Promise.all(
      [443, 80].map((port) => probe(`https://${prefix}.${gateway}:${port}/`, 260, signal)),
    );
    const webMs = Math.max(2.2 * closedMs, closedMs + 4);
    const hasWebPage = (safe?.dt ?? 0) > webMs || (plain?.dt ?? 0) > webMs;
    const neighbours = await mapWithConcurrency(
      [2, 5, 10, 20, 50, 100, 150, 166, 200, 229],
      5,
      async (host) => ({
        host,
        ...(await probe(`https://${prefix}.${host}:65531/`, 180, signal)),
      }),
      signal,
    );
    const live = neighbours.filter(({ kind, dt }) => kind !== "timeout" && dt < 45);
    const self = live.find(({ kind, dt }) => kind === "rst" && dt < Math.min(1.4, 0.8 * closedMs));
    const score =
      100 -
      Math.min(95, 8 * closedMs) +
      (hasWebPage ? 45 : 0) +
      25 * live.length +
      (self ? 120 : 0);
    if (best && score <= best.score) continue;
    const clientIp = self ? `${prefix}.${self.host}` : (best?.info.clientIp ?? null);
    best = { score, info: infoFor(prefix, clientIp, "browser_l2_probe", gateway) };
  }
  return best?.info;
}

type BrowserScan = {
  explicitSubnet?: string;
  preferredBrand?: PrinterBrand;
  signal?: AbortSignal;
  onProgress?: (percent: number, text: string) => void;
  onHostProgress?: (scanned: number, total: number, currentIp: string, found: number) => void;
};

export async function scanSubnetInBrowser(scan: BrowserScan) {
  const { explicitSubnet, preferredBrand, signal } = scan;
  const { onProgress = () => {}, onHostProgress = () => {} } = scan;
  const printers: DiscoveredPrinter[] = [];
  if (typeof window === "undefined") {
    return { detectedSubnets: [], detectedClientIp: null, printers };
  }

  let clientIp: string | null = null;
  let prefix = subnetPrefix(explicitSubnet);
  if (!prefix) {
    onProgress(18, "Auto-detecting your local network IP & Wi-Fi/LAN subnet…");
    const detected = await detectLocalSubnet({ signal });
    clientIp = detected.clientIp;
    prefix = subnetPrefix(detected.subnet) ?? "192.168.1";
  }
  onProgress(30, `Scanning all 254 IPs on ${prefix}.1–254 across desktop & POS printer ports…`);

  let scanned = 0;
  const swept = await mapWithConcurrency(
    hostsOf(explicitSubnet),
    16,
    async (host) => {
      const ip = `${prefix}.${host}`;
      const outcome = await probe(`https://${ip}:65531/`, 380, signal);
      scanned++;
      const percent = Math.min(72, 30 + Math.round((scanned / 254) * 42));
      onProgress(percent, `Scanning ${ip} (${scanned}/254 IPs)…`);
      onHostProgress(scanned, 254, ip, 0);
      return { ip, host, ...outcome };
    },
    signal,
  );

  const gateway = swept.find(({ host }) => host === 1);
  const gatewayMs = gateway && gateway.kind !== "timeout" ? gateway.dt : 2.5;
  clientIp ??=
    swept
      .filter(({ kind, host, dt }) => {
        return kind === "rst" && host !== 1 && dt < Math.min(1.4, 0.8 * gatewayMs);
      })
      .sort((a, b) => a.dt - b.dt)[0]?.ip ?? null;
  if (clientIp && cached?.info.subnet === `${prefix}.0/24`) cached.info.clientIp = clientIp;

  const live = swept.filter(({ kind, dt }) => kind !== "timeout" && dt < 340);
  let examined = 0;
  await mapWithConcurrency(
    live,
    2,
    async ({ ip, host }) => {
      examined++;
      onProgress(
        Math.min(94, 73 + Math.round((examined / live.length) * 21)),
        `Probing printer ports (631, 80, 443, 8080, 8008, 8043, 9101, 10009) on ${ip}…`,
      );
      const isGateway = host === 1 || host === 254;
      const printer = await examineHost(ip, isGateway || ip === clientIp, preferredBrand, signal);
      if (printer) printers.push(printer);
    },
    signal,
  );
  onHostProgress(254, 254, `${prefix}.254`, printers.length);
  return { detectedSubnets: [`${prefix}.0/24`], detectedClientIp: clientIp, printers };
}

/** All of the network, beginning with the one host that a person may have typed. */
function hostsOf(subnet: string | undefined): number[] {
  const all = Array.from({ length: 254 }, (_, index) => index + 1);
  const typed = subnet?.includes("/") ? undefined : Number(subnet?.split(".")[3]);
  if (!typed || !all.includes(typed)) return all;
  return [typed, ...all.filter((host) => host !== typed)];
}

/** Nothing listens there. */
const CLOSED_PORTS = [65531, 65532, 65533, 65534, 65535];

async function examineHost(
  ip: string,
  countsOnlyWithIpp: boolean,
  brand: PrinterBrand | undefined,
  signal?: AbortSignal,
): Promise<DiscoveredPrinter | undefined> {
  const ask = (port: number, timeoutMs: number, path = "/") =>
    probe(`https://${ip}:${port}${path}`, timeoutMs, signal);

  // Over Wi-Fi any answer may be late, and none comes too early: the fastest tells.
  let base = Number.POSITIVE_INFINITY;
  for (const port of CLOSED_PORTS) base = Math.min(base, (await ask(port, 450)).dt);
  const isSlow = ({ kind, dt }: ProbeOutcome, factor: number, add: number) =>
    kind === "opaque" ||
    (kind !== "timeout" && base < 110 && dt > Math.max(factor * base, base + add));
  const isOpen = async (
    port: number,
    timeoutMs: number,
    [factor, add]: [number, number],
    path?: string,
  ) => {
    for (let time = 0; time < CLOSED_PORTS.length; time++) {
      const outcome = await ask(port, timeoutMs, path);
      if (!isSlow(outcome, factor, add)) return false;
      if (outcome.kind === "opaque") return true;
    }
    return true;
  };

  const hasIpp =
    (await isOpen(631, 750, [1.8, 3], "/ipp/print")) || (await isOpen(631, 750, [1.8, 3]));
  if (countsOnlyWithIpp && !hasIpp) return;

  const hasHttps = await isOpen(443, 650, [1.9, 3.5]);
  const hasHttp =
    (await isOpen(80, 650, [1.9, 3.5])) || (base < 20 && (await ask(80, 650)).kind === "timeout");
  const hasMopria = await isOpen(8080, 650, [1.9, 3.5]);
  const hasSafeEpos = await isOpen(8043, 600, [2, 4], "/cgi-bin/epos/service.cgi");
  const hasEpos = await isOpen(8008, 550, [2, 4], "/cgi-bin/epos/service.cgi");
  const isPax = await isOpen(10009, 550, [2, 4]);
  const isZebra = !hasIpp && (await isOpen(6101, 550, [2, 4]));
  const hasJetDirect = !hasIpp && (await isOpen(9101, 500, [2.2, 4.5]));

  const found = (kind: string, printer: Omit<DiscoveredPrinter, keyof typeof common | "id">) => ({
    id: `browser-${kind}-${ip}`,
    ...printer,
    ...common,
  });
  const common = {
    ip_address: ip,
    response_time_ms: Math.max(1, Math.round(base)),
    source: "browser_scan",
    is_paired: false,
  } as const;
  const isLabel = brand?.category === "label_specialty";
  const shortName = brand?.name.split("(")[0]?.trim() ?? "";

  if (isZebra) {
    return found("zebra", {
      name: `Zebra Link-OS Barcode Printer (${ip})`,
      brand: "Zebra",
      model: "Wi-Fi / LAN ZPL II Barcode & Label Printer (:6101 / :9100)",
      port: 6101,
      paper_width: "label_50x30",
      connection_protocol: "zpl_raw",
      device_type: "barcode_printer",
      settings: { dialect: "zpl", paper_width: "label_50x30" },
    });
  }
  if (hasSafeEpos && (hasEpos || hasHttp || hasHttps)) {
    return found("epos", {
      name: `Epson Smart ePOS Printer (${ip})`,
      brand: "Epson",
      model: "Wi-Fi / LAN ePOS Printer (:8043 / :8008)",
      port: hasEpos ? 8008 : 8043,
      paper_width: "80mm",
      connection_protocol: "epos_http",
      device_type: "bill_printer",
    });
  }
  if (hasIpp) {
    const isNamed =
      brand &&
      !["generic", "generic_office"].includes(brand.id) &&
      (brand.isSheetOfficePrinter || isLabel);
    const isAllInOne = hasMopria && (hasHttps || hasHttp);
    const guess = isAllInOne ? "Desktop All-in-One Printer" : "Desktop / Network Printer";
    const guessedBrand = isAllInOne
      ? "HP / Canon / Brother / Epson"
      : "IPP / AirPrint / Desktop Printer";
    const ports = [
      "IPP :631",
      hasHttp && "HTTP :80",
      hasHttps && "HTTPS :443",
      hasMopria && "Mopria :8080",
    ];
    return found("ipp", {
      name: `${isNamed ? shortName : guess} (${ip})`,
      brand: isNamed ? shortName : guessedBrand,
      model: `Wi-Fi / LAN ${isLabel ? "Label" : "Desktop"} Printer (${ports.filter(Boolean).join(" • ")})`,
      port: 631,
      paper_width: isLabel ? "label_50x30" : "a4",
      connection_protocol: "ipp_airprint",
      device_type: isLabel ? "barcode_printer" : "desktop_printer",
    });
  }
  if (hasJetDirect && (hasHttp || hasHttps)) {
    const labelProtocol = brand?.defaultDialect === "tspl" ? "tspl_raw" : "zpl_raw";
    return found("jetdirect", {
      name: `Network ${isLabel ? "Barcode" : "JetDirect"} Printer (${ip})`,
      brand: isLabel ? shortName : "JetDirect / Network Printer",
      model: "LAN Print Server (:9100 / :9101)",
      port: 9100,
      paper_width: isLabel ? "label_50x30" : "a4",
      connection_protocol: isLabel ? labelProtocol : "pcl_jetdirect",
      device_type: isLabel ? "barcode_printer" : "desktop_printer",
    });
  }
  if (isPax) {
    return found("pax", {
      name: `PAX Smart POS Terminal (${ip})`,
      brand: "PAX",
      model: "POSLink Card Terminal (Port 10009)",
      port: 10009,
      paper_width: "80mm",
      connection_protocol: "pax_poslink",
      device_type: "card_terminal",
    });
  }
}
