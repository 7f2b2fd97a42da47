/*
 * Asks a device for its permissions once and remembers the answers and the last position in local
 * storage. Inside the Android wrapper the wrapper's own status counts and is copied on each call;
 * elsewhere the browser is asked for location alone. Reading and writing storage never throw, so a
 * browser without it works as a device that was never asked.
 */
import { useEffect } from "react";
import { httpsOnly } from "./https-only";

export type DevicePermissions = {
  /**
   * True once the device was asked or its answer was already known, whatever that answer was.
   */
  initialized: boolean;
  gpsGranted: boolean;
  cameraGranted: boolean;
  notificationsGranted: boolean;
  bluetoothGranted: boolean;
  /** When location was first seen granted; a later refusal doesn't clear it. */
  grantedAt: string | null;
};

declare global {
  /** Present only inside the Android wrapper, which shows this page in a web view. */
  var DizodadAndroid:
    | { getPermissionStatusJson?: () => string; requestAllPermissionsOnce?: () => void }
    | undefined;
}

const PERMISSIONS_KEY = "dizodad.permissions.v1";
const GPS_KEY = "dizodad.last_gps_coords.v1";
/**
 * Covers the time between two calls in one page; storage covers later starts.
 */
let isAsking = false;

export function readDevicePermissions(): DevicePermissions {
  const stored = readJson(PERMISSIONS_KEY);
  return {
    initialized: Boolean(stored?.initialized),
    gpsGranted: Boolean(stored?.gpsGranted),
    cameraGranted: Boolean(stored?.cameraGranted),
    notificationsGranted: Boolean(stored?.notificationsGranted),
    bluetoothGranted: Boolean(stored?.bluetoothGranted),
    grantedAt: typeof stored?.grantedAt === "string" ? stored.grantedAt : null,
  };
}

/**
 * Merges the change into what is stored. The time of the grant is worked out here and put last, so
 * one passed in the change has no effect.
 */
export function saveDevicePermissions(change: Partial<DevicePermissions>): DevicePermissions {
  const stored = readDevicePermissions();
  const wasGranted = change.gpsGranted || stored.gpsGranted;
  const grantedAt = stored.grantedAt ?? (wasGranted ? new Date().toISOString() : null);
  const next = { ...stored, ...change, grantedAt };
  writeJson(PERMISSIONS_KEY, next);
  return next;
}

/**
 * Null means that there is no wrapper, that it gave no status or that the status couldn't be read;
 * the caller then goes the browser's way. Fields missing from the status count as false.
 */
export function readAndroidPermissionStatus() {
  try {
    const answer = globalThis.DizodadAndroid?.getPermissionStatusJson?.();
    if (!answer) return null;
    const status = JSON.parse(answer);
    return {
      gps: Boolean(status.gps),
      camera: Boolean(status.camera),
      notifications: Boolean(status.notifications),
      bluetooth: Boolean(status.bluetooth),
      promptedOnce: Boolean(status.promptedOnce),
    };
  } catch {
    return null;
  }
}

/** Asks a device for its permissions early and only once, not in the middle of a shift. */
export async function requestDevicePermissionsOnce(): Promise<DevicePermissions> {
  const android = readAndroidPermissionStatus();
  if (android) {
    // The status was read before this question, so its outcome is stored only by a later call.
    if (!android.gps && !android.promptedOnce) askAndroid();
    return saveDevicePermissions({
      initialized: true,
      gpsGranted: android.gps,
      cameraGranted: android.camera,
      notificationsGranted: android.notifications,
      bluetoothGranted: android.bluetooth,
    });
  }

  const stored = readDevicePermissions();
  // Nothing is awaited between this check and setting the flag, so two calls at once can't both
  // get past it.
  if (stored.initialized || stored.gpsGranted || isAsking) return stored;
  isAsking = true;
  try {
    const known = await queryLocationPermission();
    // Only "prompt" or an unknown state leads to a question.
    if (known === "granted" || known === "denied") {
      return saveDevicePermissions({ initialized: true, gpsGranted: known === "granted" });
    }
    // Noted before asking: a question that nobody answers isn't asked again at the next start.
    saveDevicePermissions({ initialized: true });
    await askForLocation();
    // A grant was saved while asking, so the record is read afresh.
    return readDevicePermissions();
  } finally {
    isAsking = false;
  }
}

export function saveLastGpsFix(lat: number, lng: number, accuracy = 15) {
  writeJson(GPS_KEY, { lat, lng, accuracy, timestamp: Date.now() });
}

/**
 * Gives null for a position that is missing, incomplete or too old. By default one of exactly
 * 300,000 ms still counts, and one of 300,001 doesn't.
 */
export function readLastGpsFix(maxAgeMs = 300_000) {
  const { lat, lng, accuracy, timestamp } = readJson(GPS_KEY) ?? {};
  if (typeof lat !== "number" || typeof lng !== "number" || typeof timestamp !== "number")
    return null;
  return Date.now() - timestamp > maxAgeMs ? null : { lat, lng, accuracy: Number(accuracy) };
}

export function DevicePermissionBootstrap() {
  useEffect(() => {
    requestDevicePermissionsOnce();
  }, []);
  return null;
}

function askAndroid() {
  try {
    globalThis.DizodadAndroid?.requestAllPermissionsOnce?.();
  } catch {
    // The wrapper asks again at the next start.
  }
}

/**
 * Undefined stands for a browser that can't tell, and is treated like a question still open.
 */
async function queryLocationPermission(): Promise<PermissionState | undefined> {
  try {
    return (await navigator.permissions.query({ name: "geolocation" })).state;
  } catch {
    return undefined;
  }
}

/**
 * Resolves on refusal, on time-out and without geolocation too, so the caller needs no error
 * handling. Only a position found changes the record; otherwise the grant stays as it was stored.
 */
function askForLocation(): Promise<void> {
  return new Promise((resolve) => {
    const { geolocation } = httpsOnly();
    if (!geolocation) return resolve();
    // Six decimals of a degree are about a tenth of a metre.
    const rounded = (degrees: number) => Number(degrees.toFixed(6));
    geolocation.getCurrentPosition(
      ({ coords }) => {
        saveLastGpsFix(rounded(coords.latitude), rounded(coords.longitude), coords.accuracy);
        saveDevicePermissions({ gpsGranted: true });
        resolve();
      },
      () => resolve(),
      { enableHighAccuracy: true, timeout: 10_000, maximumAge: Number.POSITIVE_INFINITY },
    );
  });
}

/**
 * A missing key gives null through the text "null"; broken JSON and storage that can't be reached
 * give the same.
 */
function readJson(key: string): Record<string, unknown> | null {
  try {
    return JSON.parse(localStorage.getItem(key) ?? "null");
  } catch {
    return null;
  }
}

function writeJson(key: string, value: unknown) {
  try {
    localStorage.setItem(key, JSON.stringify(value));
  } catch {
    // Without storage the device is asked again at the next start.
  }
}
