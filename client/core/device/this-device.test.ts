/*
 * Checks that a fingerprint is made once per mode and then found again, and that a device's name
 * follows from window width and platform. A Map takes the place of `localStorage` and is emptied
 * before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { getDeviceFingerprint, getDeviceName } from "./this-device";

const stored = new Map<string, string>();
beforeEach(() => {
  stored.clear();
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
  });
});
afterEach(() => vi.unstubAllGlobals());

test("a browser keeps its fingerprint, and has another one in the demo", () => {
  const fingerprint = getDeviceFingerprint("live");
  expect(fingerprint).toMatch(/^fp_[0-9a-f]{8}-[0-9a-f]{3}$/);
  expect(getDeviceFingerprint("live")).toBe(fingerprint);
  expect(getDeviceFingerprint("internal-demo")).not.toBe(fingerprint);
  expect(stored.get("restaurant_pos_device_fp")).toBe(fingerprint);
});

// 1024 is the first width that counts as a terminal, and an empty platform gives "Device".
test.each([
  [390, "Linux armv8l", "Mobile (Linux)"],
  [800, "Win32", "Tablet (Win32)"],
  [1024, "", "Terminal (Device)"],
])("%i px wide on %j", (innerWidth, platform, name) => {
  vi.stubGlobal("window", { innerWidth });
  vi.stubGlobal("navigator", { platform });
  expect(getDeviceName("live")).toBe(name);
});
