import type { PaperWidth, PrintDialect } from "../../../printing";

/** The `settings` of a device's row, as far as these screens use them. */
export type DeviceSettings = {
  dialect?: PrintDialect;
  paper_width?: PaperWidth;
  usb_device_path?: string;
  usb_vendor_id?: number;
  usb_product_id?: number;
  os_printer_name?: string;
  pin_number?: number;
  relay_via_printer?: string;
  terminal_id?: string;
};

export function settingsOf(device: { settings?: unknown }): DeviceSettings {
  const { settings } = device;
  return settings && typeof settings === "object" ? (settings as DeviceSettings) : {};
}
