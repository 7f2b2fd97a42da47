import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { scanForPrinters } from "./scan";

let health: Record<string, unknown>;
let devices: Record<string, unknown>[];

beforeEach(() => {
  health = { ok: true, subnets: ["192.168.5.0/24"], localIps: ["192.168.5.9"] };
  devices = [];
  vi.stubGlobal("WebSocket", undefined);
  vi.stubGlobal("fetch", async (url: string) => {
    if (url.endsWith("/health")) return Response.json(health);
    return Response.json({ ok: true, devices });
  });
});
afterEach(() => vi.unstubAllGlobals());

test("a printer found at its address, on its cable and in the computer's list is one printer", async () => {
  devices = [
    { name: "Epson TM-T88VI", brand: "Epson", model: "TM-T88VI", ip_address: "192.168.5.20" },
  ];
  health.usbDevices = [{ id: "raw-usb-lp0", name: "Epson TM-T88VI", brand: "Epson", model: "" }];
  health.osPrinters = [
    { name: "EPSON_TM-T88VI_Receipt" },
    { name: "Counter", port: "socket://192.168.5.20:9100" },
    { name: "Print_to_PDF" },
  ];
  const { printers } = await scanForPrinters({});
  expect(printers.map(({ name }) => name)).toEqual(["Epson TM-T88VI"]);
});

test("a printer in the computer's list is known by its queue, whatever staff call it", async () => {
  health.osPrinters = [{ name: "EPSON_TM-T82" }, { name: "EPSON_TM-T82_2" }];
  const settings = { os_printer_name: "EPSON_TM-T82" };
  const existingDevices = [{ name: "Counter", ip_address: null, settings }];
  const { printers } = await scanForPrinters({ existingDevices });
  expect(printers).toMatchObject([
    { settings, is_paired: true },
    { settings: { os_printer_name: "EPSON_TM-T82_2" }, is_paired: false },
  ]);
});

test("Windows calls the second printer of a model a copy", async () => {
  const names = ["EPSON TM-T20", "EPSON TM-T20 (Copy 1)", "EPSON TM-T20 (Kopie 2)"];
  health.osPrinters = names.map((name) => ({ name }));
  const { printers } = await scanForPrinters({});
  expect(printers.map(({ name }) => name)).toEqual(names);
});

test("two printers of one model at different addresses stay two", async () => {
  devices = [{ ip_address: "192.168.5.20" }, { ip_address: "192.168.5.21", port: 9101 }];
  const existingDevices = [{ name: "Bar", ip_address: "192.168.5.21" }];
  const { printers } = await scanForPrinters({ existingDevices });
  expect(printers).toMatchObject([
    { name: "Network Printer (192.168.5.20)", port: 9100, paper_width: "80mm", is_paired: false },
    { ip_address: "192.168.5.21", port: 9101, is_paired: true },
  ]);
});

test("a demo's printers stand behind the real ones, except those of the brand one looks for", async () => {
  devices = [
    { ip_address: "192.168.5.106", brand: "HP", name: "HP LaserJet", response_time_ms: 9 },
  ];
  const { printers } = await scanForPrinters({ allowDemoFallback: true, selectedBrandId: "epson" });
  expect(printers.map(({ brand }) => brand).slice(0, 2)).toEqual(["Epson", "HP"]);
  expect(printers.filter(({ brand }) => brand === "HP")).toHaveLength(1);
  expect((await scanForPrinters({})).printers).toHaveLength(1);
});
