/*
 * Holds the device types and connection protocols of the hardware settings with their labels, plus
 * two tests that sort devices by them. The types come from the database row, which ties the
 * protocol table to the schema at compile time. The tests take plain strings, so they also work on
 * values that have not been narrowed to those types.
 */
import type { Row } from "../../../../backend/schema";

/**
 * The labels double as keys of the Hindi and Korean tables, so rewording one here without changing
 * it there leaves it with no translation to match. "as const" keeps each value as a literal type
 * instead of a plain string.
 */
export const HARDWARE_DEVICE_TYPES = [
  {
    value: "desktop_printer",
    label: "🖨️ Regular Desktop / Office Printer (HP, Canon, Brother, Epson, Xerox, Kyocera)",
  },
  {
    value: "barcode_printer",
    label: "🏷️ Barcode & Label Printer (Zebra ZPL, TSC TSPL, Honeywell, Xprinter, Brother QL)",
  },
  {
    value: "bill_printer",
    label: "🧾 POS Thermal Receipt / Bill Printer (80mm / 58mm ESC/POS & Star)",
  },
  { value: "kitchen_printer", label: "🍳 Kitchen Ticket Printer (KOT)" },
  { value: "cash_drawer", label: "💵 Electronic Cash Drawer" },
  { value: "card_terminal", label: "💳 Card Payment Terminal (EDC)" },
] as const;

/**
 * Taken from the database row and not from the list above. A type that is added to the schema
 * therefore doesn't make the compiler ask for an entry in that list.
 */
export type HardwareDeviceType = Row<"network_hardware">["device_type"];

/**
 * Goes by the ending alone: "bill_printer" passes, "cash_drawer" and "card_terminal" don't. A new
 * type counts as a printer as soon as its name ends in "_printer", so choose names with that in
 * mind.
 */
export const isPrinterType = (type: string) => type.endsWith("_printer");

/**
 * Record makes the compiler demand a label for each protocol of the schema and refuse a key that
 * the schema lacks. The ports in the labels are text for the reader: changing one here doesn't
 * change where anything connects.
 */
export const HARDWARE_CONNECTION_PROTOCOLS: Record<
  Row<"network_hardware">["connection_protocol"],
  string
> = {
  ipp_airprint: "Direct IPP 2.0 / AirPrint / Mopria Desktop & Label (Port 631)",
  pcl_jetdirect: "Direct PCL5 Raster JetDirect Desktop Laser/Office (Port 9100)",
  lpd_515: "Direct LPD / LPR Print Server (Port 515)",
  zpl_raw: "Direct ZPL II Barcode Printer — Zebra / Honeywell / SATO (Port 9100 / 6101)",
  tspl_raw: "Direct TSPL2 Barcode Printer — TSC / Xprinter Label / Godex (Port 9100)",
  raw_tcp: "Direct ESC/POS & Star Raster Thermal Receipt (Port 9100)",
  local_bridge: "Dizodad Direct Print Service (Port 9100)",
  direct_usb: "Direct Unconfigured Physical USB (/dev/usb/lp0 or ipp-usb)",
  epos_http: "Epson ePOS-Print (Port 8008 / 8043)",
  star_webprnt: "Star WebPRNT / CloudPRNT (Port 80 / 443)",
  qz_tray: "QZ Tray Local Print Bridge",
  web_usb: "Direct Browser USB (WebUSB)",
  web_bluetooth: "Direct Bluetooth BLE (Receipt / Zebra ZQ / Label)",
  web_serial: "USB-Serial / Bluetooth SPP Port",
  rawbt: "Android RawBT Print Service",
  airprint_os: "OS System Driver / AirPrint / USB Queue",
  rj11_printer_kick: "RJ11 / RJ12 via Printer Relay Kick",
  pax_poslink: "PAX POSLink (Port 10009)",
  pine_labs: "Pine Labs Plutus (Port 8080)",
  cashfree_softpos: "Cashfree SoftPOS (Tap-to-Pay NFC / Cloud Push)",
  stripe_terminal: "Stripe Terminal LAN",
};

/** These are reached through a socket, which a page can't open: the print service does. */
const SOCKET_PROTOCOLS = [
  "ipp_airprint",
  "local_bridge",
  "raw_tcp",
  "zpl_raw",
  "tspl_raw",
  "pcl_jetdirect",
  "lpd_515",
  "direct_usb",
];

export const needsPrintService = (device: {
  connection_protocol: string;
  ip_address?: string | null;
}) =>
  SOCKET_PROTOCOLS.includes(device.connection_protocol) &&
  Boolean(device.ip_address || device.connection_protocol === "direct_usb");
