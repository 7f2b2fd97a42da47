/*
 * Remembers in the device's store that this browser is an order terminal, and tells the page
 * whenever that changes. Registering and clearing write to the store first and send the event
 * second, because listeners answer the event by reading the store again. The hook hands React the
 * restaurant's id and not the parsed record, since a newly parsed object would look like a change
 * at every read.
 */
import { useSyncExternalStore } from "react";
import type { AppMode } from "../../core/backend/app-mode";
import { deviceStore } from "../../core/device/device-store";
import { isPlainObject } from "../../core/plain-object";

const DEVICE_KEY = "kv_order_terminal_device";
export const ORDER_TERMINAL_CHANGED_EVENT = "kv:order-terminal-changed";

type OrderTerminalDevice = {
  restaurantId: string;
  activatedAt: string;
  activatedBy: string | null;
};

/**
 * Needed because the browser's "storage" event reaches other tabs but not the one that made the
 * change.
 */
const tellPage = (detail: object | null) =>
  window.dispatchEvent(new CustomEvent(ORDER_TERMINAL_CHANGED_EVENT, { detail }));

/** From now on this browser serves the restaurant's guests and nothing else, until staff take it back. */
export function registerOrderTerminalDevice(
  restaurantId: string,
  mode: AppMode,
  userId: string | null,
) {
  const device: OrderTerminalDevice = {
    restaurantId,
    activatedAt: new Date().toISOString(),
    activatedBy: userId,
  };
  deviceStore(mode).write(
    DEVICE_KEY,
    JSON.stringify(device),
    "This device forgets that it is an order terminal when the page is reloaded",
  );
  tellPage(device);
}

export function clearOrderTerminalDevice(mode: AppMode) {
  deviceStore(mode).remove(
    [DEVICE_KEY],
    "This device may be an order terminal again after a reload",
  );
  tellPage(null);
}

/**
 * Yields null unless the stored value is an object with a non-empty `restaurantId`; the other
 * fields are not checked.
 */
export function readOrderTerminalDevice(mode: AppMode): OrderTerminalDevice | null {
  const device = deviceStore(mode).readJson<unknown>(DEVICE_KEY);
  const isBound = isPlainObject(device) && typeof device.restaurantId === "string";
  return isBound && device.restaurantId ? (device as OrderTerminalDevice) : null;
}

/** The restaurant whose guests this browser serves, also when another tab of it has decided so. */
export const useTerminalRestaurant = (mode: AppMode) =>
  useSyncExternalStore(subscribe, () => readOrderTerminalDevice(mode)?.restaurantId ?? null);

/**
 * Stands outside the hook so that it stays the same function between renders; otherwise React
 * would subscribe anew each time.
 */
function subscribe(listener: () => void) {
  window.addEventListener(ORDER_TERMINAL_CHANGED_EVENT, listener);
  window.addEventListener("storage", listener);
  return () => {
    window.removeEventListener(ORDER_TERMINAL_CHANGED_EVENT, listener);
    window.removeEventListener("storage", listener);
  };
}
