/*
 * Supplies the phone's position while it is wanted, together with a state that tells how the
 * search stands. A remembered fix fills the gap first, marked as not live, until the browser
 * delivers a measured one. Measured fixes are saved on the device for the next visit. A retry
 * restarts the whole effect through the attempt counter.
 */
import { useEffect, useState } from "react";
import {
  readLastGpsFix,
  saveDevicePermissions,
  saveLastGpsFix,
} from "../../core/device/device-permissions";
import { httpsOnly, isWithoutHttps } from "../../core/device/https-only";
import { type GpsFix, type GpsState, gpsErrorToState } from "./eligibility";

/** A live one was measured while this page looked, not remembered from before. */
export type DeviceFix = GpsFix & { isLive: boolean };

export function useGpsPosition(isWanted: boolean) {
  const [state, setState] = useState<GpsState>("idle");
  const [fix, setFix] = useState<DeviceFix | null>(null);
  const [attempt, setAttempt] = useState(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt starts over
  useEffect(() => {
    if (!isWanted) return;
    const { geolocation } = httpsOnly();
    if (!geolocation) {
      setState(isWithoutHttps() ? "without_https" : "unsupported");
      return;
    }
    const remembered = readLastGpsFix();
    // A retry must not replace a measured position with a remembered one.
    if (remembered) setFix((known) => (known?.isLive ? known : { ...remembered, isLive: false }));
    setState(remembered ? "ready" : "locating");

    // clearWatch doesn't cancel the single request below, so its late answer has to be ignored
    // after cleanup.
    let isCurrent = true;
    const found = ({ coords }: GeolocationPosition) => {
      if (!isCurrent) return;
      // Six decimals are steps of about 0.11 m in latitude.
      const lat = Number(coords.latitude.toFixed(6));
      const lng = Number(coords.longitude.toFixed(6));
      setFix({ lat, lng, accuracy: coords.accuracy, isLive: true });
      setState("ready");
      saveLastGpsFix(lat, lng, coords.accuracy);
      saveDevicePermissions({ initialized: true, gpsGranted: true });
    };
    // The last fix stays in place, so a caller can see an error state and a position together.
    const failed = (error: GeolocationPositionError) => {
      if (isCurrent) setState(gpsErrorToState(error));
    };
    const options = { enableHighAccuracy: true, timeout: 12_000, maximumAge: 15_000 };
    // The single request accepts a position up to 15 seconds old, and the watch then follows
    // movement. Both report to the same callbacks.
    geolocation.getCurrentPosition(found, failed, options);
    const watch = geolocation.watchPosition(found, failed, {
      enableHighAccuracy: true,
      timeout: 15_000,
      maximumAge: 10_000,
    });
    return () => {
      isCurrent = false;
      geolocation.clearWatch(watch);
    };
  }, [isWanted, attempt]);

  return {
    state,
    fix,
    retry() {
      setState("locating");
      setAttempt((count) => count + 1);
    },
  };
}
