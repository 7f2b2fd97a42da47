/*
 * Pairs with printers through the browser's device APIs, keeps the opened ones in module variables
 * and writes print jobs to them. A printer gets into its variable either by pairing or, for USB
 * and serial, by reopening one granted earlier; writeToDeviceLink then picks the variable by
 * protocol. Writes of the three kinds share one queue, so jobs run one after the other. Pairing
 * reports failure in its result, reopening swallows it, and writing throws, with InterruptedWrite
 * marking jobs that may be partly printed.
 */
import {
  type BleCharacteristic,
  type BleDevice,
  type BleServer,
  browserDevices,
  type SerialPortDevice,
  type UsbDevice,
} from "./browser-devices";
import { whyNoDevices } from "./device-environment";
import { type PrinterRecord, printerSettings } from "./document";

/**
 * Printers on this very device, held open for the life of the page: one on USB, one on Bluetooth and one on a serial
 * port. Pairing starts from a click, because browsers show their lists of devices only then.
 */
export type HeldUsbPrinter = {
  device: UsbDevice;
  interfaceNumber: number;
  endpointNumber: number;
  label: string;
};
type HeldBlePrinter = { device: BleDevice; characteristic: BleCharacteristic; label: string };
type HeldSerialPrinter = { port: SerialPortDevice; baudRate: number; label: string };

/**
 * One slot for each kind of connection. A slot is filled after opening has succeeded, so a failed
 * attempt leaves the earlier printer in place.
 */
let usb: HeldUsbPrinter | undefined;
let ble: HeldBlePrinter | undefined;
let serial: HeldSerialPrinter | undefined;

const USB = ["web_usb", "usb"];
const BLE = ["web_bluetooth", "bluetooth"];

/** Whether this page holds a printer for records of this protocol. */
export function hasDeviceLink(protocol: string): boolean {
  if (USB.includes(protocol)) return Boolean(usb);
  if (BLE.includes(protocol)) return Boolean(ble);
  // A closed port has no writable stream, so a serial printer counts as held just while its stream
  // is there.
  return protocol === "web_serial" && Boolean(serial?.port.writable);
}

/**
 * Fills up to four digits, so 0x67b becomes "067B"; longer numbers are not cut.
 */
export const hexId4 = (number: number) => number.toString(16).toUpperCase().padStart(4, "0");

/**
 * Browsers reject with these names when the user leaves the device list without choosing. Callers
 * then say so instead of showing the browser's own message.
 */
export const isChooserClosed = (error: unknown) =>
  error instanceof Error && (error.name === "NotFoundError" || error.name === "AbortError");

export const messageOf = (error: unknown, otherwise: string) =>
  (error instanceof Error && error.message) || otherwise;

/**
 * Gives an empty string when the device reports neither name, so callers can put their own label
 * after "||".
 */
export const namesOf = ({ manufacturerName, productName }: UsbDevice) =>
  [manufacturerName, productName]
    .map((name) => name?.trim())
    .filter(Boolean)
    .join(" ");

/** Opens the printer and keeps it for the jobs of this page. */
export async function holdUsbPrinter(device: UsbDevice, label: string): Promise<void> {
  // WebUSB demands this order: open, choose a configuration, claim the interface, and transfer
  // after that.
  await device.open();
  if (!device.configuration) await device.selectConfiguration(1);
  // Used when no bulk "out" endpoint is listed. Otherwise the first one found replaces it, such as
  // interface 1 with endpoint 3 when interface 0 can just send to the computer.
  let place = { interfaceNumber: 0, endpointNumber: 1 };
  const places = (device.configuration?.interfaces ?? []).flatMap(
    ({ interfaceNumber, alternates }) =>
      alternates
        .flatMap(({ endpoints }) => endpoints)
        .filter(({ direction, type }) => direction === "out" && type === "bulk")
        .map(({ endpointNumber }) => ({ interfaceNumber, endpointNumber })),
  );
  if (places[0]) [place] = places as [typeof place];
  await device.claimInterface(place.interfaceNumber);
  usb = { device, ...place, label };
}

/** After a page load, a printer that this site was allowed before opens without a question. */
export async function reopenDeviceLink(printer: PrinterRecord): Promise<void> {
  const { usb: offeredUsb, serial: offeredPorts } = browserDevices();
  const { connection_protocol: protocol, name } = printer;
  if (hasDeviceLink(protocol)) return;
  try {
    if (USB.includes(protocol) && offeredUsb) {
      const { usb_vendor_id, usb_product_id } = printerSettings(printer);
      // A missing setting becomes NaN. Without a vendor, any granted device will do; without a
      // matching product, the first of the vendor's devices is taken. A vendor that matches
      // nothing leaves the list empty, and no printer is opened.
      const [vendor, product] = [Number(usb_vendor_id), Number(usb_product_id)];
      const granted = await offeredUsb.getDevices();
      const ofMaker = vendor ? granted.filter((one) => one.vendorId === vendor) : granted;
      const device = ofMaker.find((one) => one.productId === product) ?? ofMaker[0];
      if (device) await holdUsbPrinter(device, namesOf(device) || name);
    } else if (protocol === "web_serial" && offeredPorts?.getPorts) {
      // Ports are not compared with the record: the first granted one is opened, at the default
      // 9600 baud.
      const [port] = await offeredPorts.getPorts();
      if (port) await holdSerialPort(port);
    }
  } catch {
    // Another program holds it, or it was pulled out: the job takes its next way.
  }
}

/**
 * findWritable tries these in order, so an earlier entry wins on a device that offers several.
 * Their ids also go into the pairing request, because Web Bluetooth gives a page access just to
 * services it named there.
 */
export const BLE_PRINTER_SERVICES = [
  {
    name: "Standard BLE Thermal 18F0 (Xprinter / Everycom / Rugtek / Munbyn)",
    service: "000018f0-0000-1000-8000-00805f9b34fb",
    characteristics: ["00002af1-0000-1000-8000-00805f9b34fb"],
  },
  {
    name: "Zebra Link-OS BLE Barcode Parser (Zebra ZQ / ZD Wireless Label)",
    service: "38eb4a80-c570-11e3-9507-0002a5d5c51b",
    characteristics: ["38eb4a82-c570-11e3-9507-0002a5d5c51b"],
  },
  {
    name: "POS BLE Thermal E781",
    service: "e7810a71-73ae-499d-8c15-faa9aef0c3f2",
    characteristics: ["bef8d6c9-9c21-4c9e-b632-bd58c1009f9f"],
  },
  {
    name: "Microchip ISSC Transparent UART (Portable POS Printers)",
    service: "49535343-fe7d-4ae5-8fa9-9fafd205e455",
    characteristics: [
      "49535343-8841-43f4-a8d4-ecbe34729bb3",
      "49535343-aca3-481c-91ec-d85e28a60318",
    ],
  },
  {
    name: "FF00 BLE Receipt Printer Service",
    service: "0000ff00-0000-1000-8000-00805f9b34fb",
    characteristics: ["0000ff02-0000-1000-8000-00805f9b34fb"],
  },
  {
    name: "Nordic UART BLE Bridge",
    service: "6e400001-b5a3-f393-e0a9-e50e24dcca9e",
    characteristics: ["6e400002-b5a3-f393-e0a9-e50e24dcca9e"],
  },
];
/**
 * Writes short ids out in full, "18f0" becoming "000018f0-0000-1000-8000-00805f9b34fb". Some
 * repeat services of the table above; the Set in the request drops the doubles.
 */
const MORE_SERVICES = ["1800", "180a", "18f0", "fee7", "ffe0", "ff00"].map(
  (id) => `0000${id}-0000-1000-8000-00805f9b34fb`,
);

/**
 * Stores the printer once a characteristic to write to has been found. Cancelling, a failed
 * connection and a device without such a characteristic come back as ok: false with a text for the
 * user.
 */
export async function pairBluetoothPrinter(): Promise<
  { ok: true; label: string; deviceId: string } | { ok: false; error: string }
> {
  const { bluetooth } = browserDevices();
  if (!bluetooth) {
    const error = whyNoDevices(
      "Direct Bluetooth pairing requires Chrome or Edge (or RawBT / System Print on mobile).",
    );
    return { ok: false, error };
  }
  try {
    const services = [...BLE_PRINTER_SERVICES.map(({ service }) => service), ...MORE_SERVICES];
    const device = await bluetooth.requestDevice({
      acceptAllDevices: true,
      optionalServices: [...new Set(services)],
    });
    const server = await device.gatt?.connect();
    const characteristic = server && (await findWritable(server));
    if (!characteristic) {
      const error =
        'Found Bluetooth printer, and it uses Classic Bluetooth / OS Driver rather than BLE. Tap "Use System / RawBT Bluetooth Print" below to print to it!';
      return { ok: false, error };
    }
    ble = { device, characteristic, label: device.name || "Bluetooth Printer" };
    return { ok: true, label: ble.label, deviceId: device.id };
  } catch (error) {
    return {
      ok: false,
      error: isChooserClosed(error)
        ? "Bluetooth scan was cancelled before selecting a printer."
        : messageOf(error, "Could not pair Bluetooth printer."),
    };
  }
}

/**
 * Turns a rejected lookup into undefined, so that one absent service or characteristic does not
 * end the search.
 */
const orNothing = <T>(promise: Promise<T>) => promise.catch(() => undefined);
const isWritable = ({ properties }: BleCharacteristic) =>
  Boolean(properties.write || properties.writeWithoutResponse);

/**
 * Searches in two rounds. The first goes through the table and, within a service that is present,
 * prefers the listed characteristics to any other writable one. The second takes the first
 * writable characteristic of whatever services the device shows, which covers printers the table
 * does not know.
 */
async function findWritable(server: BleServer): Promise<BleCharacteristic | undefined> {
  for (const { service, characteristics } of BLE_PRINTER_SERVICES) {
    const found = await orNothing(server.getPrimaryService(service));
    if (!found) continue;
    for (const uuid of characteristics) {
      const characteristic = await orNothing(found.getCharacteristic(uuid));
      if (characteristic) return characteristic;
    }
    const other = (await orNothing(found.getCharacteristics()))?.find(isWritable);
    if (other) return other;
  }
  for (const service of (await orNothing(server.getPrimaryServices())) ?? []) {
    const characteristic = (await orNothing(service.getCharacteristics()))?.find(isWritable);
    if (characteristic) return characteristic;
  }
  return undefined;
}

export async function openSerialPrinter(
  baudRate = 9600,
): Promise<{ ok: true; label: string } | { ok: false; error: string }> {
  const { serial: offered } = browserDevices();
  if (!offered) {
    const error = whyNoDevices("Serial/SPP port connection requires desktop Chrome or Edge.");
    return { ok: false, error };
  }
  try {
    return { ok: true, label: await holdSerialPort(await offered.requestPort(), baudRate) };
  } catch (error) {
    return {
      ok: false,
      error: isChooserClosed(error)
        ? "No serial / Bluetooth COM port was selected."
        : messageOf(error, "Could not open serial printer port."),
    };
  }
}

/**
 * Opens the port before storing it, because its streams exist just while it is open. The label
 * carries the USB vendor id where there is one, for example "USB-Serial POS Printer (067B)" for
 * 0x67b.
 */
async function holdSerialPort(port: SerialPortDevice, baudRate = 9600): Promise<string> {
  await port.open({ baudRate });
  const { usbVendorId } = port.getInfo();
  const label = usbVendorId
    ? `USB-Serial POS Printer (${hexId4(usbVendorId)})`
    : "Serial / Bluetooth SPP Thermal Printer";
  serial = { port, baudRate, label };
  return label;
}

/** Part of the job is in the printer already. */
export class InterruptedWrite extends Error {}

/**
 * The end of the queue. It is kept free of rejections, so the next job runs even when this one
 * fails.
 */
let lastWrite: Promise<unknown> = Promise.resolve();

/** One job after the other: the pieces of two receipts would come out mixed. */
function inTurn(write: () => Promise<void>): Promise<void> {
  // The caller gets the turn itself and sees its error; the queue goes on with a copy that has the
  // error caught.
  const turn = lastWrite.then(write);
  lastWrite = turn.catch(() => {});
  return turn;
}

/**
 * Cuts 10000 bytes at size 4096 into pieces of 4096, 4096 and 1808, the last one flagged. No bytes
 * means no write. If the first piece fails, its own error passes through; from the second on,
 * earlier pieces are already out, so the error becomes InterruptedWrite.
 */
async function writePieces(
  bytes: Uint8Array,
  size: number,
  write: (piece: Uint8Array, isLast: boolean) => Promise<void>,
) {
  for (let start = 0; start < bytes.length; start += size) {
    try {
      await write(bytes.slice(start, start + size), start + size >= bytes.length);
    } catch (error) {
      if (start === 0) throw error;
      throw new InterruptedWrite(messageOf(error, ""));
    }
  }
}

/** Writes to the held printer of this protocol; gives its label. Undefined where the page holds none. */
export async function writeToDeviceLink(
  protocol: string,
  bytes: Uint8Array,
): Promise<string | undefined> {
  if (USB.includes(protocol) && usb) {
    // Taken out before waiting in the queue, so the job stays with the printer that was held when
    // it was handed over.
    const { device, endpointNumber, label } = usb;
    await inTurn(() =>
      writePieces(bytes, 4096, async (piece) => {
        // A transfer can resolve and still report trouble, such as "stall", so the status is
        // turned into an error here. A missing status counts as ok.
        const { status = "ok" } = await device.transferOut(endpointNumber, piece);
        if (status !== "ok") throw new Error(`The USB printer answered "${status}"`);
      }),
    );
    return label;
  }
  if (BLE.includes(protocol) && ble) {
    const { device, characteristic, label } = ble;
    await inTurn(async () => {
      // A printer that went to sleep comes back without a new pairing.
      if (device.gatt?.connected === false) await device.gatt.connect();
      await writePieces(bytes, BLE_PACKET, async (piece, isLast) => {
        await writePacket(characteristic, piece);
        // 250 bytes go out as 100, 100 and 50 with two pauses of 15 ms; after the last packet
        // there is nothing to wait for.
        if (!isLast) await new Promise((resolve) => setTimeout(resolve, 15));
      });
    });
    return label;
  }
  if (protocol === "web_serial" && serial?.port.writable) {
    const { port, label } = serial;
    await inTurn(async () => {
      // The writer is taken inside the turn, when the job before has released its lock. The port
      // may have closed while this job waited, hence the second check.
      const writer = port.writable?.getWriter();
      if (!writer) throw new Error("The serial port is closed");
      try {
        // The whole job is one write, so a failure does not tell how much got out. It therefore
        // counts as interrupted even if nothing was printed.
        await writer.write(bytes);
      } catch (error) {
        throw new InterruptedWrite(messageOf(error, ""));
      } finally {
        // Without this the stream would stay locked after a failure, and the next job could not
        // get a writer.
        writer.releaseLock();
      }
    });
    return label;
  }
  return undefined;
}

export const BLE_PACKET = 100;

function writePacket(characteristic: BleCharacteristic, piece: Uint8Array) {
  // The destructured functions serve just as a test for their presence. The calls go through the
  // characteristic, since browser methods fail when they lose their object. Writing without
  // response comes first where the printer declares it, then writing with response, then the older
  // writeValue.
  const { writeValueWithoutResponse, writeValueWithResponse, properties } = characteristic;
  if (properties.writeWithoutResponse && writeValueWithoutResponse) {
    return characteristic.writeValueWithoutResponse?.(piece);
  }
  return writeValueWithResponse
    ? characteristic.writeValueWithResponse?.(piece)
    : characteristic.writeValue?.(piece);
}

/** For tests: as after a page load. */
export function forgetDeviceLinks() {
  // Drops the references without closing the devices; the queue of writes is left as it is.
  usb = ble = serial = undefined;
}
