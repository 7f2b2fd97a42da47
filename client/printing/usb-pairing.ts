/*
 * Lets the user pick a USB printer in the browser and works out how to print to it. The chosen
 * device is named, then opened as a trial: success means printing straight from the browser,
 * failure leads to the local print service or the system's own printing. Separately, its vendor id
 * and names decide the printer type, dialect and paper. The caller gets one flat result, or an
 * error text when nothing was chosen or something failed.
 */
import { browserDevices, type UsbDevice } from "./browser-devices";
import { whyNoDevices } from "./device-environment";
import { hexId4, holdUsbPrinter, isChooserClosed, messageOf, namesOf } from "./device-links";
import type { PaperWidth, PrintDialect } from "./document";
import { probePrintServices } from "./print-service-status";
import {
  isOfficePrinterName,
  isStarRasterModel,
  type LabelDialect,
  labelDialectForModel,
} from "./profile";

/**
 * Every field is optional because the table records only what a vendor id settles on its own.
 * Where label is missing, the device's names are examined instead.
 */
type Vendor = { label?: LabelDialect; isOffice?: boolean; brand?: string };

/**
 * Keys are USB vendor ids in decimal, whereas such ids are usually listed in hexadecimal: 2655 is
 * 0x0A5F. An entry without a brand leaves it to the device's own manufacturer name, and failing
 * that to "USB Printer".
 */
const VENDORS: Record<number, Vendor> = {
  2655: { label: "zpl", brand: "Zebra" },
  3118: { label: "zpl", brand: "Honeywell" },
  2088: { label: "zpl" },
  4611: { label: "tspl", brand: "TSC" },
  6495: { label: "tspl" },
  2338: { label: "ipp_label" },
  1008: { isOffice: true, brand: "HP" },
  1193: { isOffice: true, brand: "Canon" },
  1273: { isOffice: true, brand: "Brother" },
  1256: { isOffice: true },
  1154: { isOffice: true },
  2340: { isOffice: true },
  1085: { isOffice: true },
  1482: { isOffice: true },
};

/**
 * The ok field tells this apart from the error result, so callers have to test it before reading
 * the rest. recommendedProtocol comes from the attempt to open the device, while type, dialect and
 * paper come from its identity.
 */
export type PairedUsbPrinter = {
  ok: true;
  label: string;
  brand: string;
  recommendedProtocol: "web_usb" | "direct_usb" | "airprint_os";
  deviceType: "barcode_printer" | "desktop_printer" | "bill_printer";
  dialect: PrintDialect;
  paperWidth: PaperWidth;
  vendorId: number;
  productId: number;
};

/**
 * Call it directly from a click or tap, since browsers open the USB chooser only in response to a
 * user action. Failures while choosing or opening come back as ok: false and do not reject the
 * promise.
 */
export async function pairWebUsbPrinter(): Promise<
  PairedUsbPrinter | { ok: false; error: string }
> {
  const { usb } = browserDevices();
  if (!usb) {
    // This sentence is also a key in the Hindi and Korean TEXTS, so a change of wording has to be
    // made there as well.
    const error = whyNoDevices(
      "Direct WebUSB is not supported in this browser. Use Chrome or Edge, or use Direct Print Service / AirPrint.",
    );
    return { ok: false, error };
  }
  try {
    // An empty filter list makes the chooser offer all devices, not just known printers. The
    // vendor table therefore can't be relied on to contain the chosen one.
    const device = await usb.requestDevice({ filters: [] });
    const { vendorId, productId } = device;
    const label = namesOf(device) || `USB Printer (${hexId4(vendorId)}:${hexId4(productId)})`;
    // otherWay is the second argument of then, so it runs only when holding the printer fails.
    // That failure is not an error for the user: pairing still succeeds, with another protocol. If
    // otherWay itself rejects, the catch below handles it.
    const recommendedProtocol = await holdUsbPrinter(device, label).then(
      () => "web_usb" as const,
      otherWay,
    );
    return {
      ok: true,
      label,
      ...classifyUsbPrinter(device, label),
      recommendedProtocol,
      vendorId,
      productId,
    };
  } catch (error) {
    // Closing the chooser without a choice also arrives as an exception, so it gets its own
    // message and not the general one for opening.
    return {
      ok: false,
      error: isChooserClosed(error)
        ? "No USB printer was selected in the browser prompt."
        : messageOf(error, "Could not open USB printer."),
    };
  }
}

/** The computer's own driver may hold the printer; then the print service or the driver prints. */
async function otherWay() {
  const { standaloneHelperOnline, devServerBridgeOnline } = await probePrintServices();
  // Either service being online is enough for direct_usb.
  return standaloneHelperOnline || devServerBridgeOnline ? "direct_usb" : "airprint_os";
}

/**
 * Settles the type in the order label, office, receipt. It reads only the device's identity and
 * does not talk to the printer, so it gives the same answer whether or not the device could be
 * opened.
 */
export function classifyUsbPrinter(device: UsbDevice, label: string) {
  const { manufacturerName, productName } = device;
  // The Record type promises an entry for every number, but an unlisted id yields undefined at run
  // time; the empty object keeps the reads below working.
  const vendor = VENDORS[device.vendorId] ?? {};
  // A manufacturer name made only of spaces is trimmed to nothing, and || then moves on to the
  // table's brand.
  const brand = manufacturerName?.trim() || vendor.brand || "USB Printer";
  const labelKind = vendor.label ?? labelDialectForModel(manufacturerName, productName);
  // A label match rules out office, even for a vendor marked isOffice. A device of vendor 1273
  // whose model is recognised as a label printer is therefore a barcode_printer and not a
  // desktop_printer.
  const isOffice =
    !labelKind && (vendor.isOffice || isOfficePrinterName(manufacturerName, productName));
  // The raster check comes first because those models also match the brand test and would
  // otherwise be given starprnt.
  const receiptDialect = (): PrintDialect => {
    if (isStarRasterModel(brand, label)) return "star_raster";
    return /star/i.test(brand) ? "starprnt" : "escpos";
  };
  if (labelKind) {
    // ipp_label marks a label printer but is not used as a dialect, so the receipt rules choose
    // one. Vendor 2338 usually ends up with escpos on label paper this way, unless its names point
    // to Star.
    const dialect = labelKind === "ipp_label" ? receiptDialect() : labelKind;
    // With as const the strings keep their literal types, which lets the caller spread this object
    // into PairedUsbPrinter.
    return { brand, dialect, deviceType: "barcode_printer", paperWidth: "label_50x30" } as const;
  }
  if (isOffice) {
    return { brand, dialect: "pcl", deviceType: "desktop_printer", paperWidth: "a4" } as const;
  }
  const dialect = receiptDialect();
  return { brand, dialect, deviceType: "bill_printer", paperWidth: "80mm" } as const;
}
