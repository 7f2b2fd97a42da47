import { type AppMode, getAppMode } from "../backend/app-mode";
import { newId } from "../new-id";
import { deviceStore } from "./device-store";

export const DEVICE_FINGERPRINT_STORAGE_KEY = "restaurant_pos_device_fp";
export const DEVICE_NAME_STORAGE_KEY = "restaurant_pos_device_name";

/** Without storage the browser stays the same for as long as the page does. */
const unstored = new Map<AppMode, string>();

/** What the restaurant knows this browser by. Whoever clears its storage has to pair it again. */
export function getDeviceFingerprint(mode: AppMode = getAppMode()): string {
  const store = deviceStore(mode);
  const known = store.read(DEVICE_FINGERPRINT_STORAGE_KEY) ?? unstored.get(mode);
  if (known) return known;
  const made = `fp_${newId().slice(0, 12)}`;
  unstored.set(mode, made);
  store.write(DEVICE_FINGERPRINT_STORAGE_KEY, made, "Failed to store this device's fingerprint");
  return made;
}

/** "Tablet (Linux)": tells the manager which of the waiting devices this is. */
export function getDeviceName(mode: AppMode = getAppMode()): string {
  const stored = deviceStore(mode).read(DEVICE_NAME_STORAGE_KEY);
  if (stored) return stored;
  const width = window.innerWidth;
  const kind = width < 640 ? "Mobile" : width < 1024 ? "Tablet" : "Terminal";
  return `${kind} (${navigator.platform?.split(" ")[0] || "Device"})`;
}
