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

export type HardwareDeviceType = (typeof HARDWARE_DEVICE_TYPES)[number]["value"];

export const isPrinterType = (type: string) => type.endsWith("_printer");

export const HARDWARE_CONNECTION_PROTOCOLS = [
  {
    value: "ipp_airprint",
    label: "Direct IPP 2.0 / AirPrint / Mopria Desktop & Label (Port 631)",
  },
  {
    value: "pcl_jetdirect",
    label: "Direct PCL5 Raster JetDirect Desktop Laser/Office (Port 9100)",
  },
  { value: "lpd_515", label: "Direct LPD / LPR Print Server (Port 515)" },
  {
    value: "zpl_raw",
    label: "Direct ZPL II Barcode Printer — Zebra / Honeywell / SATO (Port 9100 / 6101)",
  },
  {
    value: "tspl_raw",
    label: "Direct TSPL2 Barcode Printer — TSC / Xprinter Label / Godex (Port 9100)",
  },
  { value: "raw_tcp", label: "Direct ESC/POS & Star Raster Thermal Receipt (Port 9100)" },
  { value: "local_bridge", label: "Dizodad Direct Print Service (Port 9100)" },
  { value: "direct_usb", label: "Direct Unconfigured Physical USB (/dev/usb/lp0 or ipp-usb)" },
  { value: "epos_http", label: "Epson ePOS-Print (Port 8008 / 8043)" },
  { value: "star_webprnt", label: "Star WebPRNT / CloudPRNT (Port 80 / 443)" },
  { value: "qz_tray", label: "QZ Tray Local Print Bridge" },
  { value: "web_usb", label: "Direct Browser USB (WebUSB)" },
  { value: "web_bluetooth", label: "Direct Bluetooth BLE (Receipt / Zebra ZQ / Label)" },
  { value: "web_serial", label: "USB-Serial / Bluetooth SPP Port" },
  { value: "rawbt", label: "Android RawBT Print Service" },
  { value: "airprint_os", label: "OS System Driver / AirPrint / USB Queue" },
  { value: "rj11_printer_kick", label: "RJ11 / RJ12 via Printer Relay Kick" },
  { value: "pax_poslink", label: "PAX POSLink (Port 10009)" },
  { value: "pine_labs", label: "Pine Labs Plutus (Port 8080)" },
  { value: "cashfree_softpos", label: "Cashfree SoftPOS (Tap-to-Pay NFC / Cloud Push)" },
  { value: "stripe_terminal", label: "Stripe Terminal LAN" },
] as const;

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
