import type { AppMode } from "../../core/backend/app-mode";
import { deviceStore } from "../../core/device/device-store";

const DEVICE_KEY = "kv_order_terminal_device";
export const ORDER_TERMINAL_CHANGED_EVENT = "kv:order-terminal-changed";

/** From now on this browser serves the restaurant's guests and nothing else, until staff take it back. */
export function registerOrderTerminalDevice(
  restaurantId: string,
  mode: AppMode,
  userId: string | null,
) {
  const device = { restaurantId, activatedAt: new Date().toISOString(), activatedBy: userId };
  deviceStore(mode).write(
    DEVICE_KEY,
    JSON.stringify(device),
    "This device forgets that it is an order terminal when the page is reloaded",
  );
  window.dispatchEvent(new CustomEvent(ORDER_TERMINAL_CHANGED_EVENT, { detail: device }));
}
