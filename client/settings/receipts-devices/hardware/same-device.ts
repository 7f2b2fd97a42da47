import { type DeviceSettings, settingsOf } from "./device-settings";

export type DeviceIdentity = {
  name: string;
  device_type: string;
  connection_protocol: string;
  ip_address?: string | null;
  port?: number | null;
  mac_address?: string | null;
  settings?: unknown;
};

/**
 * Whether a device that is being registered is on the list already, perhaps at an older address or by
 * another language. What a printer is for belongs to it: one that prints bills and kitchen tickets has a row
 * for each.
 */
export function isSameDevice(known: DeviceIdentity, found: DeviceIdentity): boolean {
  if (known.device_type !== found.device_type) return false;
  if (known.mac_address && found.mac_address) {
    return known.mac_address.toLowerCase() === found.mac_address.toLowerCase();
  }
  const [knownAddress, address] = [known.ip_address?.trim(), found.ip_address?.trim()];
  if (address || knownAddress) {
    return address === knownAddress && !areNeighbours(address ?? "", known.port, found.port);
  }
  const [knownCable, cable] = [cableOf(settingsOf(known)), cableOf(settingsOf(found))];
  if (cable || knownCable) return cable === knownCable;
  const [knownQueue, queue] = [
    settingsOf(known).os_printer_name,
    settingsOf(found).os_printer_name,
  ];
  if (knownQueue && queue) return knownQueue === queue;
  return known.connection_protocol === found.connection_protocol && known.name === found.name;
}

/** A box with several printer sockets has a port for each, and so has this computer for its USB printers. */
function areNeighbours(address: string, a?: number | null, b?: number | null): boolean {
  if (!a || !b || a === b) return false;
  const isRaw = (port: number) => port >= 9100 && port <= 9109;
  return address.startsWith("127.") || (isRaw(a) && isRaw(b));
}

function cableOf(settings: DeviceSettings): string {
  const { usb_device_path: path, usb_vendor_id: vendor, usb_product_id: product } = settings;
  return path || (vendor ? `${vendor}:${product}` : "");
}
