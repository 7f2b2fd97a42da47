/*
 * Lists USB printers the browser already allows, without asking the user, and describes them in
 * the same shape as printers found by other scans.
 */
import { browserDevices } from "../browser-devices";
import { hexId4, namesOf } from "../device-links";
import { classifyUsbPrinter } from "../usb-pairing";
import type { DiscoveredPrinter } from "./discovered-printer";

/** USB printers on this device that the browser has let this site use before. */
export async function listGrantedUsbPrinters(): Promise<DiscoveredPrinter[]> {
  // A browser without USB gives undefined here and a failed query gives an empty list, so the scan
  // goes on with no USB printers in either case.
  const granted = await browserDevices()
    .usb?.getDevices()
    .catch(() => []);
  return (granted ?? []).map((device) => {
    const { vendorId, productId, productName, serialNumber } = device;
    // A nameless device with vendor 0x04b8 becomes "USB Printer (04B8)".
    const name = namesOf(device) || `USB Printer (${hexId4(vendorId)})`;
    const { brand, deviceType, paperWidth, dialect } = classifyUsbPrinter(device, name);
    return {
      id: `webusb-${vendorId}-${productId}-${serialNumber || 0}`,
      name,
      brand,
      model: productName || "Direct USB Printer",
      ip_address: "",
      port: 0,
      paper_width: paperWidth,
      connection_protocol: "web_usb",
      device_type: deviceType,
      settings: { usb_vendor_id: vendorId, usb_product_id: productId, dialect },
      response_time_ms: 1,
      source: "usb_serial",
      is_paired: false,
    };
  });
}
