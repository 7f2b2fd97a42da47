import { useEffect } from "react";
import { useLocation } from "react-router";
import { installErrorCapture, recordBreadcrumb } from "./trail";

/** Remembers the last pages and errors for a ticket that somebody may write. */
export function useSupportTrail() {
  const { pathname, search } = useLocation();
  useEffect(installErrorCapture, []);
  useEffect(() => recordBreadcrumb("route", `${pathname}${search}`), [pathname, search]);
}
