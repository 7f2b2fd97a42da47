/** One piece of paper, whatever printer it goes to. Callers format money and dates into text first. */
export type PrintDocument = {
  title?: string;
  subtitle?: string;
  orderBadge?: string;
  metaLines?: string[];
  items?: PrintItem[];
  totals?: PrintTotal[];
  footerLines?: string[];
  paperWidth?: PaperWidth;
  dialect?: PrintDialect;
  /** A cut is sent unless this is exactly false. */
  cutPaper?: boolean;
  openCashDrawer?: boolean;
  /** 5 selects the second drawer connector; every other value means pin 2. */
  drawerPin?: number;
  ringKitchenBuzzer?: boolean;
  /** A Code 128 barcode; receipt printers addressed in text commands leave it out. */
  barcodeValue?: string;
  /** Receipt printers that take pictures print it in place of the texts above; the others print those. */
  picture?: PrintPicture;
};

/** Dots in rows from the top, eight to a byte, the leftmost in the highest bit: 1 is black. */
export type PrintPicture = { widthDots: number; heightDots: number; rows: Uint8Array };

export type PrintItem = { qty: number; name: string; amount?: string; notes?: string[] };
export type PrintTotal = { label: string; value: string; bold?: boolean };

export type PaperWidth = "80mm" | "58mm" | "a4" | "label_50x30" | "label_4x6";

export type PrintDialect = "escpos" | "starprnt" | "star_raster" | "zpl" | "tspl" | "pcl" | "ipp";

/** A row of `network_hardware`, or a record of the same shape that a caller puts together. */
export type PrinterRecord = {
  name: string;
  connection_protocol: string;
  device_type?: string | null;
  brand?: string | null;
  model?: string | null;
  ip_address?: string | null;
  port?: number | null;
  mac_address?: string | null;
  /** The row's `settings` object as the database returns it. */
  settings?: unknown;
};

export type PrinterSettings = {
  dialect?: PrintDialect;
  paper_width?: PaperWidth;
  lpd_queue?: string;
  usb_device_path?: string;
  ipp_usb_port?: number | string;
  usb_vendor_id?: number | string;
  usb_product_id?: number | string;
  os_printer_name?: string;
};

export function printerSettings(printer: Pick<PrinterRecord, "settings">): PrinterSettings {
  const { settings } = printer;
  return settings && typeof settings === "object" ? (settings as PrinterSettings) : {};
}
