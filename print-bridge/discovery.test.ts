import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { expect, test, vi } from "vitest";
import { readAnnouncements, readArpOutput, readKernelTable } from "./announcements";
import { fingerprintNetworkPrinter } from "./fingerprint";
import { classifyBarcodeKind, inferBrandFromString, isOfficeSheetPrinter } from "./identification";
import { nameByMaker } from "./mac-vendors";
import { installDriverlessOsPrinter, listOsPrinters } from "./os-queues";
import { type NetworkPrinterEntry, scanHosts } from "./scan";
import { discoverDirectUsbPrinters, readMacUsbTree, readWindowsDevices } from "./usb-printers";

// A network of our own: the real one belongs to others.
const OPEN = ["10.9.8.1:80", "10.9.8.70:9101", "10.9.8.200:6101"];
vi.mock("./sockets", () => ({
  probeTcpPort: async (host: string, port: number) => ({
    open: OPEN.includes(`${host}:${port}`),
    latencyMs: 2,
  }),
}));

test.each([
  ["HP LaserJet Pro", "HP", undefined, true],
  ["HPRT TP806", "HPRT", undefined, false],
  ["Brother QL-820NWB", "Brother", "ipp_label", false],
  ["Zebra ZD421", "Zebra", "zpl", false],
  ["XP-420B", "", "tspl", false],
  ["TM-T82III", "Epson", undefined, false],
])("%s is of brand %s, label kind %s, for the office: %s", (text, brand, kind, isOffice) => {
  expect(inferBrandFromString(text)).toBe(brand);
  expect(classifyBarcodeKind(brand, text)).toBe(kind);
  expect(isOfficeSheetPrinter(brand, text)).toBe(isOffice);
});

const find: NetworkPrinterEntry = {
  ip_address: "192.168.1.9",
  port: 9100,
  mac_address: "00:07:4d:00:00:01",
  brand: "Network Printer",
  model: "Port 9100",
  name: "Network Printer",
  connection_protocol: "local_bridge",
  paper_width: "80mm",
  device_type: "bill_printer",
  response_time_ms: 1,
};
test.each([
  [{}, { brand: "Zebra", connection_protocol: "zpl_raw", name: "Zebra (192.168.1.9)", port: 9100 }],
  [{ mac_address: "28:c5:c8:1" }, { connection_protocol: "pcl_jetdirect", paper_width: "a4" }],
  [{ mac_address: "28:c5:c8:1", port: 515 }, { connection_protocol: "lpd_515" }],
  [{ brand: "Epson" }, { brand: "Epson", connection_protocol: "local_bridge" }],
])("by its maker, a find with %j becomes %j", (more, expected) => {
  expect(nameByMaker({ ...find, ...more })).toMatchObject(expected);
});

test("a printer announced twice is listed once, as the IPP printer it is", () => {
  const announce = (type: string, port: number, more = "") =>
    `=;eth0;IPv4;Office\\032Printer;${type};local;p.local;192.168.1.5;${port};"ty=HP LaserJet" "mac=AA:BB:CC:00:11:22"${more}`;
  const ipp = announce("_ipp._tcp", 631, ' "pdl=application/pdf;image/pwg-raster"');
  const raw = announce("_pdl-datastream._tcp", 9100);
  for (const lines of [
    [ipp, raw],
    [raw, ipp],
  ]) {
    const foreign = ipp.replace("192.168.1.5", "8.8.8.8");
    expect(readAnnouncements([...lines, foreign, "=;broken"].join("\n"))).toMatchObject([
      {
        ip_address: "192.168.1.5",
        port: 631,
        name: "Office Printer",
        brand: "HP",
        mac_address: "aa:bb:cc:00:11:22",
        connection_protocol: "ipp_airprint",
        device_type: "desktop_printer",
      },
    ]);
  }
});

test("network addresses are read from every system's table", () => {
  const kernel =
    "IP address HW type Flags HW address Mask Device\n192.168.1.7 0x1 0x2 AA:bb:cc:dd:ee:ff * eth0\n192.168.1.8 0x1 0x0 00:00:00:00:00:00 * eth0\n";
  expect([...readKernelTable(kernel)]).toEqual([["192.168.1.7", "aa:bb:cc:dd:ee:ff"]]);
  const output =
    "? (192.168.1.7) at 0:7:4d:1:2:3 on en0\n  192.168.1.9  ac-3f-a4-00-00-01  dynamic\n? (192.168.1.255) at ff:ff:ff:ff:ff:ff";
  expect([...readArpOutput(output)]).toEqual([
    ["192.168.1.7", "00:07:4d:01:02:03"],
    ["192.168.1.9", "ac:3f:a4:00:00:01"],
  ]);
});

test("two printers on USB each get their own device, or none", async () => {
  const root = mkdtempSync(join(tmpdir(), "usb-"));
  const write = (path: string, text = "") => {
    mkdirSync(dirname(join(root, path)), { recursive: true });
    writeFileSync(join(root, path), text);
  };
  write("dev/usb/lp0");
  const id = "MFG:EPSON;CMD:ESC/POS;MDL:TM-T82;";
  write("sys/class/usbmisc/lp0/device/ieee1284_id", id);
  for (const [place, product, device] of [
    ["1-1", "TM-T82", "lp0"],
    ["1-2", "ZD421", ""],
  ]) {
    write(`sys/bus/usb/devices/${place}:1.0/bInterfaceClass`, "07\n");
    if (device) write(`sys/bus/usb/devices/${place}:1.0/usbmisc/${device}/dev`);
    write(`sys/bus/usb/devices/${place}/product`, `${product}\n`);
    write(`sys/bus/usb/devices/${place}/idVendor`, "0a5f\n");
  }
  expect(await discoverDirectUsbPrinters("linux", root)).toMatchObject([
    { name: "EPSON TM-T82", brand: "EPSON", usb_device_path: "/dev/usb/lp0" },
    { name: "ZD421 (USB)", device_type: "barcode_printer", usb_device_path: "" },
  ]);
  rmSync(root, { recursive: true });
});

test("the lists of other systems are read too", () => {
  const hub = { _name: "Hub", _items: [{ _name: "TM-T88VI", manufacturer: "EPSON" }] };
  expect(readMacUsbTree(JSON.stringify({ SPUSBDataType: [hub] }))).toMatchObject([
    { id: "mac-usb-TM_T88VI", brand: "Epson", device_type: "bill_printer" },
  ]);
  const [printer, none] = [{ FriendlyName: "HP LaserJet" }, { FriendlyName: "USB Root Hub" }];
  expect(readWindowsDevices(JSON.stringify([printer, none]))).toMatchObject([
    { id: "win-usb-HP_LaserJet", device_type: "desktop_printer" },
  ]);
  expect(readWindowsDevices(JSON.stringify(printer))).toHaveLength(1);
  expect(readWindowsDevices("Get-PnpDevice: not found")).toEqual([]);
});

test("hosts with a printer's port are found, and a router's page is none", async () => {
  const found = new Map<string, NetworkPrinterEntry>();
  const hosts = Array.from({ length: 254 }, (_, n) => `10.9.8.${n + 1}`);
  await scanHosts(hosts, found);
  expect([...found.values()]).toMatchObject([
    { ip_address: "10.9.8.70", port: 9101, connection_protocol: "local_bridge" },
    { ip_address: "10.9.8.200", port: 6101, connection_protocol: "zpl_raw" },
  ]);
});

test.each([
  [[8008], { 8008: { status: 405 } }, { protocol: "epos_http", port: 8008 }],
  [[80], { 80: { status: 405 } }, undefined],
  [[80], { 80: { body: "<title>Star mC-Print3</title>" } }, { protocol: "star_webprnt" }],
  [
    [80, 9100],
    { 80: { serverHeader: "HP HTTP Server; HP LaserJet M15; SN" } },
    { model: "HP LaserJet M15", protocol: "pcl_jetdirect", paper_width: "a4" },
  ],
  [
    [443, 9100],
    { 443: { body: "<title>ZTC ZD421-203dpi ZPL</title> Zebra Technologies" } },
    { brand: "Zebra", protocol: "zpl_raw", port: 9100, device_type: "barcode_printer" },
  ],
  [[80], { 80: { body: "<title>Camera</title>" } }, undefined],
  [[631, 6101], {}, { protocol: "ipp_airprint", port: 631 }],
  [[10009, 80], {}, { device_type: "card_terminal" }],
])("open ports %j with pages %j are %j", async (open, pages, expected) => {
  const known: Record<number, object> = pages;
  const read = async (_: string, port: number) =>
    known[port] && { status: 200, serverHeader: "", body: "", ...known[port] };
  const print = await fingerprintNetworkPrinter("10.9.8.7", new Set(open), read);
  if (expected) expect(print).toMatchObject(expected);
  else expect(print).toBeUndefined();
});

test("a printer's name can neither leave the queue's name nor reach the command", async () => {
  const folder = mkdtempSync(join(tmpdir(), "cups-"));
  const script = (name: string, text: string) =>
    writeFileSync(join(folder, name), `#!/bin/sh\n${text}\n`, { mode: 0o755 });
  script("lpadmin", `printf '%s|' "$@" >&2; exit 1`);
  script("lpstat", "echo 'printer Dizodad_HP_LaserJet is idle.  enabled since today'");
  const { PATH } = process.env;
  process.env.PATH = `${folder}:${PATH}`;
  const request = { ip: "192.168.1.5", name: "HP LaserJet (2nd floor); reboot #" };
  expect(await installDriverlessOsPrinter(request, "linux")).toEqual({
    ok: false,
    error:
      "-p|Dizodad_HP_LaserJet_2nd_floor_reboot|-E|-v|ipp://192.168.1.5:631/ipp/print|-m|everywhere| (Note: Direct IPP printing already works without OS registration!)",
  });
  expect(await listOsPrinters("linux")).toMatchObject([
    { displayName: "Dizodad HP LaserJet", brand: "HP", paper_width: "a4" },
  ]);
  process.env.PATH = PATH;
  rmSync(folder, { recursive: true });
  const outside = await installDriverlessOsPrinter({ ...request, ip: "8.8.8.8" });
  expect(outside).toEqual({ ok: false, error: "Invalid private LAN IP address" });
});
