import { request as httpRequest } from "node:http";
import { request as httpsRequest } from "node:https";
import { classifyBarcodeKind, inferBrandFromString, isOfficeSheetPrinter } from "./identification";

export type PrinterFingerprint = {
  brand: string;
  model: string;
  protocol: string;
  port: number;
  paper_width: string;
  device_type: string;
};
type Banner = { status: number; serverHeader: string; body: string };

const ENOUGH_BYTES = 16_384;

/** What a device's web page says of it: the beginning is enough. */
export function fetchHttpBannerOrXml(
  address: string,
  port: number,
  path: string,
  isSecure = false,
  timeoutMs = 650,
): Promise<Banner | undefined> {
  return new Promise((resolve) => {
    const options = { host: address, port, path, agent: false, rejectUnauthorized: false };
    const request = (isSecure ? httpsRequest : httpRequest)(options, (response) => {
      const chunks: Buffer[] = [];
      let size = 0;
      const finish = () =>
        settle({
          status: response.statusCode ?? 0,
          serverHeader: String(response.headers.server ?? ""),
          body: Buffer.concat(chunks).toString(),
        });
      response.on("data", (chunk: Buffer) => {
        chunks.push(chunk);
        size += chunk.length;
        if (size >= ENOUGH_BYTES) finish();
      });
      response.on("end", finish);
    });
    // A device that sends a byte now and then must not hold up the search.
    const timer = setTimeout(() => settle(undefined), timeoutMs * 2);
    const settle = (banner: Banner | undefined) => {
      clearTimeout(timer);
      resolve(banner);
      request.destroy();
    };
    request.setTimeout(timeoutMs, () => settle(undefined));
    request.on("error", () => settle(undefined));
    request.end();
  });
}

const RECEIPT = { paper_width: "80mm", device_type: "bill_printer" };
const OFFICE = { paper_width: "a4", device_type: "desktop_printer" };
const LABEL = { paper_width: "label_50x30", device_type: "barcode_printer" };

/** What stands behind an address, by its open ports and its web pages. Nothing when it is no printer. */
export async function fingerprintNetworkPrinter(
  address: string,
  open: ReadonlySet<number>,
  readPage = fetchHttpBannerOrXml,
): Promise<PrinterFingerprint | undefined> {
  if (open.has(6101) && !open.has(631)) {
    const model = "Zebra Link-OS Barcode & Label Printer (ZPL II)";
    const port = open.has(9100) ? 9100 : 6101;
    return { brand: "Zebra", model, protocol: "zpl_raw", port, ...LABEL };
  }
  if (open.has(10009) && !open.has(631) && !open.has(9100)) {
    const model = "Smart POS Card Terminal (Port 10009)";
    const kind = { paper_width: "80mm", device_type: "card_terminal" };
    return { brand: "PAX", model, protocol: "pax_poslink", port: 10009, ...kind };
  }
  return (
    (await receiptPrinterWithWebService(address, open, readPage)) ??
    (await printerWithWebPage(address, open, readPage)) ??
    byPortsAlone(open)
  );
}

type ReadPage = typeof fetchHttpBannerOrXml;

async function receiptPrinterWithWebService(
  address: string,
  open: ReadonlySet<number>,
  readPage: ReadPage,
) {
  const port = [8008, 8043, 80].find((candidate) => open.has(candidate));
  if (!port) return undefined;
  const path = "/cgi-bin/epos/service.cgi?devid=local_printer&timeout=1500";
  const epos = await readPage(address, port, path, port === 8043, 550);
  const saysEpson = /epos|epson/i.test(`${epos?.serverHeader} ${epos?.body}`);
  if (epos && (saysEpson || (port !== 80 && [200, 405].includes(epos.status)))) {
    const model = "TM-m30 / TM-T88 Smart ePOS";
    return { brand: "Epson", model, protocol: "epos_http", port, ...RECEIPT };
  }
  if (!open.has(80)) return undefined;
  const star = await readPage(address, 80, "/StarWebPRNT/SendMessage", false, 500);
  if (!star || !/star|webprnt/i.test(`${star.serverHeader} ${star.body}`)) return undefined;
  const model = "mC-Print / TSP WebPRNT";
  return { brand: "Star Micronics", model, protocol: "star_webprnt", port: 80, ...RECEIPT };
}

const CONFIG = "/DevMgmt/ProductConfigDyn.xml";
const WEB_PAGES = [
  { port: 80, path: CONFIG, isSecure: false, timeoutMs: 650 },
  { port: 443, path: CONFIG, isSecure: true, timeoutMs: 700 },
  { port: 631, path: "/", isSecure: true, timeoutMs: 650 },
  { port: 80, path: "/", isSecure: false, timeoutMs: 550 },
  { port: 8443, path: "/", isSecure: true, timeoutMs: 650 },
];
const PRINTER_WORDS =
  /printer|print\s*server|laserjet|deskjet|officejet|pixma|imageclass|ecotank|workforce|brother|webprnt|epos|ipp|cups|jetdirect|syncthru|znet|zebra|tsc|honeywell|sato|godex|labelwriter/i;

async function printerWithWebPage(
  address: string,
  open: ReadonlySet<number>,
  readPage: ReadPage,
): Promise<PrinterFingerprint | undefined> {
  let banner: Banner | undefined;
  for (const { port, path, isSecure, timeoutMs } of WEB_PAGES) {
    if (!banner && open.has(port)) {
      banner = await readPage(address, port, path, isSecure, timeoutMs);
    }
  }
  if (!banner) return undefined;
  const { serverHeader, body } = banner;
  const xmlModel = /<(?:dd:)?MakeAndModel>([^<]*)</.exec(body)?.[1]?.trim() ?? "";
  const title = /<title[^>]*>([^<]{3,80})<\/title>/i.exec(body)?.[1]?.trim() ?? "";
  const firstOpen = (...ports: number[]) => ports.find((port) => open.has(port));

  if (/hp http server/i.test(serverHeader) || /\bhp\b/i.test(xmlModel)) {
    const named = xmlModel || serverHeader.split(";")[1]?.trim();
    const model = named || "HP Desktop / Network Printer";
    const port = firstOpen(631, 9100, 515) ?? 80;
    const protocol = { 9100: "pcl_jetdirect", 515: "lpd_515" }[port] ?? "ipp_airprint";
    const kind = isOfficeSheetPrinter("HP", model) ? OFFICE : RECEIPT;
    return { brand: "HP", model, protocol, port, ...kind };
  }

  const said = `${serverHeader} ${xmlModel} ${title}`;
  const brand = inferBrandFromString(`${said} ${body.slice(0, 600)}`);
  const hasPrinterPort = firstOpen(631, 9100, 9101, 9102, 515, 6101) !== undefined;
  if (!brand || !(hasPrinterPort || PRINTER_WORDS.test(`${said} ${body.slice(0, 2000)}`))) {
    return undefined;
  }
  const model = xmlModel || title || `${brand} Network Printer`;
  const labelKind = classifyBarcodeKind(brand, model);
  if (labelKind) {
    if (labelKind === "ipp_label" && open.has(631)) {
      return { brand, model, protocol: "ipp_airprint", port: 631, ...LABEL };
    }
    const protocol = labelKind === "tspl" ? "tspl_raw" : "zpl_raw";
    return { brand, model, protocol, port: firstOpen(9100, 6101) ?? 9100, ...LABEL };
  }
  const isOffice = isOfficeSheetPrinter(brand, model);
  const port = firstOpen(631, 9100, 9101, 9102, 515) ?? 80;
  const officeProtocol =
    { 9100: "pcl_jetdirect", 9101: "pcl_jetdirect", 9102: "pcl_jetdirect", 515: "lpd_515" }[port] ??
    "ipp_airprint";
  const protocol = isOffice || port === 631 ? officeProtocol : "local_bridge";
  return { brand, model, protocol, port, ...(isOffice ? OFFICE : RECEIPT) };
}

function byPortsAlone(open: ReadonlySet<number>): PrinterFingerprint | undefined {
  if (open.has(631)) {
    const model = "Wi-Fi / LAN IPP & AirPrint Desktop Printer (Port 631)";
    const brand = "Desktop / Universal Printer";
    return { brand, model, protocol: "ipp_airprint", port: 631, ...OFFICE };
  }
  const port = [9100, 9101, 9102].find((candidate) => open.has(candidate));
  if (port) {
    const model = `Port ${port} Direct Network Printer (Receipt / Barcode / JetDirect)`;
    return { brand: "Network Printer", model, protocol: "local_bridge", port, ...RECEIPT };
  }
  if (!open.has(515)) return undefined;
  const model = "Line Printer Daemon (Port 515 — Direct LPD)";
  return { brand: "Network LPD Printer", model, protocol: "lpd_515", port: 515, ...OFFICE };
}
