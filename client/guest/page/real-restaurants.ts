import { useEffect } from "react";
import { getAppMode, setAppMode } from "../../core/backend/app-mode";

/** Whoever has tried the demo on this device still finds the real restaurants. */
export function useRealRestaurants(isUnknown: boolean) {
  useEffect(() => {
    if (isUnknown && getAppMode() !== "live") setAppMode("live", { isForTabOnly: true });
  }, [isUnknown]);
}
