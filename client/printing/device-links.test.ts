/*
 * Runs pairing, reopening and printing against fake USB, Bluetooth and serial devices placed on a
 * stubbed navigator. The fakes record what reaches them, and the tests compare that with the
 * encoded receipt or with the result of the job. The held printers live in module variables of
 * device-links, so they are forgotten after each test together with the stubbed globals; otherwise
 * one test would print to the printer of another.
 */
import { afterEach, expect, test, vi } from "vitest";
import { forgetDeviceLinks, openSerialPrinter, pairBluetoothPrinter } from "./device-links";
import { printDocument } from "./dispatcher";
import { encodePrintDocument } from "./encode";
import { hasWayTo, type PrintServiceStatus } from "./print-service-status";
import { pairWebUsbPrinter } from "./usb-pairing";

/**
 * With 120 items the encoded receipt is longer than one USB piece of 4096 bytes and fits into two,
 * which the tests on splitting and on broken jobs rely on.
 */
const receipt = {
  title: "Bill",
  items: Array.from({ length: 120 }, (_, n) => ({ qty: 1, name: `Tea ${n}`, amount: "20.00" })),
};
const expected = Buffer.from(encodePrintDocument(receipt, "escpos"));
const printOn = (connection_protocol: string, settings = {}) =>
  printDocument({ name: "Mine", connection_protocol, settings }, receipt);

afterEach(() => {
  forgetDeviceLinks();
  vi.unstubAllGlobals();
});

/**
 * Builds a fake device together with the bytes it was sent and a log of its calls. Interface 0 has
 * just an "in" endpoint, so the search for a bulk "out" endpoint must pass over it and arrive at
 * interface 1, endpoint 3. The names and more objects are spread last and can replace any default,
 * such as transferOut.
 */
function usbPrinter(names: object, more: object = {}) {
  const written: Uint8Array[] = [];
  const log: string[] = [];
  const out = { endpointNumber: 3, direction: "out", type: "bulk" };
  const device = {
    vendorId: 0x04b8,
    productId: 0x0e15,
    configuration: {
      interfaces: [
        { interfaceNumber: 0, alternates: [{ endpoints: [{ ...out, direction: "in" }] }] },
        { interfaceNumber: 1, alternates: [{ endpoints: [] }, { endpoints: [out] }] },
      ],
    },
    open: async () => void log.push("open"),
    selectConfiguration: async () => {},
    claimInterface: async (number: number) => void log.push(`claim ${number}`),
    transferOut: async (endpoint: number, data: Uint8Array) => {
      log.push(`${endpoint}: ${data.length}`);
      written.push(data);
      return { status: "ok" };
    },
    ...names,
    ...more,
  };
  return { device, written, log };
}
const offerUsb = (device: object) =>
  vi.stubGlobal("navigator", {
    usb: { requestDevice: async () => device, getDevices: async () => [device] },
  });

test("a printer on USB takes whole receipts one after the other, and opens again after a reload", async () => {
  const { device, written, log } = usbPrinter({ productName: "TM-T88" });
  offerUsb(device);
  expect(await pairWebUsbPrinter()).toMatchObject({ ok: true, recommendedProtocol: "web_usb" });
  // Both jobs start at once. Their bytes must still arrive as two whole receipts in a row, which
  // holds because device-links queues its writes.
  const results = await Promise.all([printOn("web_usb"), printOn("web_usb")]);
  expect(results[0]).toMatchObject({ ok: true, protocolUsed: "web_usb" });
  expect(Buffer.concat(written).equals(Buffer.concat([expected, expected]))).toBe(true);
  expect(log.slice(0, 4)).toEqual(["open", "claim 1", "3: 4096", `3: ${expected.length - 4096}`]);

  // Forgetting the links stands for a reload. The job then has to find the device through
  // getDevices by its vendor id; no product id is given, so the first device of that vendor is
  // taken.
  forgetDeviceLinks();
  expect(await printOn("web_usb", { usb_vendor_id: 0x04b8 })).toMatchObject({ ok: true });
});

test.each([
  [{ vendorId: 0x0a5f }, { brand: "Zebra", dialect: "zpl", deviceType: "barcode_printer" }],
  [
    { vendorId: 0x03f0, productName: "LaserJet" },
    { dialect: "pcl", paperWidth: "a4" },
  ],
  [{ manufacturerName: "Star", productName: "TSP143" }, { dialect: "star_raster" }],
  [
    { manufacturerName: "Epson", productName: "TM-T88" },
    { dialect: "escpos", paperWidth: "80mm" },
  ],
  [{}, { label: "USB Printer (04B8:0E15)", brand: "USB Printer" }],
])("a USB printer with %j is known as %j", async (names, found) => {
  // The names overwrite the default ids, so the Zebra case changes just the vendor id, while the
  // empty case keeps 04B8:0E15 and gets its label from those numbers.
  offerUsb(usbPrinter(names).device);
  expect(await pairWebUsbPrinter()).toMatchObject(found);
});

test("a receipt that broke off in the middle is not sent another way", async () => {
  let pieces = 0;
  const transferOut = async () => {
    // The first piece goes through and the second fails, so part of the receipt is already in the
    // printer. That is what turns the plain error into an unknown outcome; a failure on the first
    // piece would leave the error as it was.
    if (++pieces === 2) throw new Error("Unplugged");
    return {};
  };
  offerUsb(usbPrinter({}, { transferOut }).device);
  await pairWebUsbPrinter();
  const result = await printOn("web_usb");
  expect(result).toMatchObject({ ok: false, error: "Unplugged", outcomeUnknown: true });
});

test("a Bluetooth printer of an unlisted service gets small packets with pauses", async () => {
  const packets: { length: number; at: number }[] = [];
  const characteristic = {
    properties: { writeWithoutResponse: true },
    writeValueWithoutResponse: async (data: Uint8Array) =>
      void packets.push({ length: data.length, at: performance.now() }),
  };
  // Each lookup by a known id is refused, so the search has to fall back to going through the
  // services the device lists and taking the first writable characteristic.
  const missing = async () => Promise.reject(new Error("NotFound"));
  const service = { getCharacteristic: missing, getCharacteristics: async () => [characteristic] };
  const server = { getPrimaryService: missing, getPrimaryServices: async () => [service] };
  const device = { id: "1", name: "BP02", gatt: { connected: true, connect: async () => server } };
  vi.stubGlobal("navigator", { bluetooth: { requestDevice: async () => device } });
  expect(await pairBluetoothPrinter()).toEqual({ ok: true, label: "BP02", deviceId: "1" });
  const result = await printDocument(
    { name: "Mine", connection_protocol: "web_bluetooth" },
    { title: "x".repeat(180) },
  );
  expect(result.transportSummary).toMatch(/BLE bytes \(3 packets\) to BP02$/);
  expect(packets.map(({ length }) => length).slice(0, 2)).toEqual([100, 100]);
  const [first, second] = packets;
  // The writer waits 15 ms between packets. The limit of 13 leaves some room for timers that fire
  // slightly early.
  expect((second?.at ?? 0) - (first?.at ?? 0)).toBeGreaterThan(13);
});

test("a serial port can be written again after a job that failed", async () => {
  let isFree = true;
  let fails = true;
  const writable = {
    getWriter() {
      // A real stream refuses a second writer while one holds the lock. This check fails the
      // second job if the first did not release its writer after the error.
      expect(isFree).toBe(true);
      isFree = false;
      return {
        write: async () => {
          if (fails) throw new Error("Cable");
        },
        releaseLock: () => {
          isFree = true;
        },
      };
    },
  };
  const port = { open: async () => {}, getInfo: () => ({ usbVendorId: 0x67b }), writable };
  vi.stubGlobal("navigator", { serial: { requestPort: async () => port } });
  // The vendor id 0x67b is filled up to four hex digits, hence 067B.
  const label = "USB-Serial POS Printer (067B)";
  expect(await openSerialPrinter()).toEqual({ ok: true, label });
  expect(await printOn("web_serial")).toMatchObject({ ok: false, error: "Cable" });
  fails = false;
  expect(await printOn("web_serial")).toMatchObject({ ok: true, protocolUsed: "web_serial" });
});

test("after a reload the kitchen's tickets find the printers of this till again", async () => {
  const { device } = usbPrinter({});
  const port = { open: async () => {}, getInfo: () => ({}), writable: {} };
  // No request method is offered here, just the lists of what was granted before, so a printer can
  // be found without a click but not newly paired.
  vi.stubGlobal("navigator", {
    usb: { getDevices: async () => [{ ...device, vendorId: 1 }, device] },
    serial: { getPorts: async () => [port] },
  });
  const none = { usbDevices: [] } as unknown as PrintServiceStatus;
  const ways = (settings: object) =>
    Promise.all(
      ["web_usb", "web_serial", "web_bluetooth"].map((connection_protocol) =>
        hasWayTo({ name: "Pass", connection_protocol, settings }, none),
      ),
    );
  // Vendor 99 matches neither USB device, and no other maker's printer is taken instead. The
  // serial port needs no match, and Bluetooth has no way back without pairing.
  expect(await ways({ usb_vendor_id: 99 })).toEqual([false, true, false]);
  expect(await ways({ usb_vendor_id: device.vendorId })).toEqual([true, true, false]);
});

test("whoever closes the browser's list learns what to do", async () => {
  const closed = Object.assign(new Error("No device selected."), { name: "NotFoundError" });
  const requestDevice = () => Promise.reject(closed);
  // The navigator has no serial entry and no user agent. The browser is therefore not taken for
  // Chromium, and the serial message is the general one instead of the one about https.
  vi.stubGlobal("navigator", { usb: { requestDevice }, bluetooth: { requestDevice } });
  expect(await pairWebUsbPrinter()).toEqual({
    ok: false,
    error: "No USB printer was selected in the browser prompt.",
  });
  expect(await pairBluetoothPrinter()).toMatchObject({
    error: "Bluetooth scan was cancelled before selecting a printer.",
  });
  expect(await openSerialPrinter()).toMatchObject({
    error: "Serial/SPP port connection requires desktop Chrome or Edge.",
  });
});
