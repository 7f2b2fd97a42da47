import type { Row } from "../../../backend/schema";
import type { PaperWidth, PrintDialect } from "../document";

export type DiscoveredPrinter = {
  id: string;
  name: string;
  brand: string;
  model: string;
  /** Dotted, or a device path, or empty where there is no address. */
  ip_address: string;
  port: number;
  mac_address?: string;
  paper_width: PaperWidth;
  connection_protocol: Row<"network_hardware">["connection_protocol"];
  device_type: Row<"network_hardware">["device_type"];
  settings?: DiscoveredSettings;
  response_time_ms: number;
  source: "browser_scan" | "local_bridge" | "usb_serial" | "qz_tray" | "demo_network";
  is_paired: boolean;
};

export type DiscoveredSettings = {
  dialect?: PrintDialect;
  paper_width?: PaperWidth;
  usb_vendor_id?: number;
  usb_product_id?: number;
  usb_device_path?: string;
  ipp_usb_port?: number;
  /** What the computer calls its queue: a printer without an address is reached by that alone. */
  os_printer_name?: string;
};

/** What the scan needs to know of a device that the restaurant has already. */
export type KnownDevice = {
  name: string;
  ip_address: string | null;
  settings?: DiscoveredSettings | null;
};

/** "192.168.10" of "192.168.10.0/24", "192.168.10.7" or "192.168.10". */
export function subnetPrefix(subnet: string | null | undefined): string | undefined {
  return /^\d{1,3}\.\d{1,3}\.\d{1,3}(?=\.|\/|$)/.exec(subnet?.trim() ?? "")?.[0];
}

export const hasNetworkAddress = (address: string | null | undefined): address is string =>
  /^\d+\./.test(address ?? "");
