import { afterEach, beforeEach, expect, test, vi } from "vitest";
import {
  readDevicePermissions,
  readLastGpsFix,
  requestDevicePermissionsOnce,
  saveDevicePermissions,
  saveLastGpsFix,
} from "./device-permissions";

const askLocation = vi.fn();
/**
 * Read at the moment of the query, so a test can set it after the stubs are in place.
 */
let permission: string;

beforeEach(() => {
  vi.useFakeTimers({ now: new Date("2026-01-01T12:00:00Z") });
  const stored = new Map<string, string>();
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
  });
  permission = "prompt";
  vi.stubGlobal("navigator", {
    permissions: { query: async () => ({ state: permission }) },
    geolocation: { getCurrentPosition: askLocation },
  });
  askLocation.mockReset();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test("a device is asked once, even when nobody answers", async () => {
  askLocation.mockImplementation((_found, refused) => refused());
  // The second call starts while the first is still asking and returns what is stored; the third
  // finds the device already noted as asked.
  await Promise.all([requestDevicePermissionsOnce(), requestDevicePermissionsOnce()]);
  await requestDevicePermissionsOnce();
  expect(askLocation).toHaveBeenCalledTimes(1);
  expect(readDevicePermissions()).toMatchObject({
    initialized: true,
    gpsGranted: false,
    grantedAt: null,
  });
});

test("the position found is kept for five minutes", async () => {
  const coords = { latitude: 12.97159871, longitude: 77.5945627, accuracy: 20 };
  askLocation.mockImplementation((found) => found({ coords }));
  expect(await requestDevicePermissionsOnce()).toMatchObject({ gpsGranted: true });
  // Six decimals are kept: 12.97159871 becomes 12.971599.
  expect(readLastGpsFix()).toEqual({ lat: 12.971599, lng: 77.594563, accuracy: 20 });
  // 301 seconds is just past the default limit of 300.
  vi.advanceTimersByTime(301_000);
  expect(readLastGpsFix()).toBeNull();
  saveLastGpsFix(1, 2);
  expect(readLastGpsFix()).toEqual({ lat: 1, lng: 2, accuracy: 15 });
});

test("a known answer is taken without asking, and the first grant stays on record", async () => {
  permission = "granted";
  const { grantedAt } = await requestDevicePermissionsOnce();
  expect(askLocation).not.toHaveBeenCalled();
  vi.advanceTimersByTime(60_000);
  // The refusal comes a minute later, yet the time of the first grant stays.
  expect(saveDevicePermissions({ gpsGranted: false })).toMatchObject({
    gpsGranted: false,
    grantedAt,
  });
  expect(grantedAt).toBe("2026-01-01T12:00:00.000Z");
});

test("the Android wrapper asks for everything itself, once", async () => {
  const status = { gps: false, camera: true, promptedOnce: false };
  // Changes the same object that the status is read from, as a granted request would. The first
  // result still says false, because the status was read before asking; the second call sees the
  // grant.
  const requestAllPermissionsOnce = vi.fn(() =>
    Object.assign(status, { gps: true, promptedOnce: true }),
  );
  vi.stubGlobal("DizodadAndroid", {
    getPermissionStatusJson: () => JSON.stringify(status),
    requestAllPermissionsOnce,
  });
  expect(await requestDevicePermissionsOnce()).toMatchObject({
    gpsGranted: false,
    cameraGranted: true,
  });
  expect(await requestDevicePermissionsOnce()).toMatchObject({ gpsGranted: true });
  expect(requestAllPermissionsOnce).toHaveBeenCalledTimes(1);
  expect(askLocation).not.toHaveBeenCalled();
});
