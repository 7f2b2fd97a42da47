/*
 * Maps the area keys of the restaurant settings to screens, whose modules load through dynamic
 * imports.
 */
import { lazyScreen } from "../../core/ui/lazy-screen";
import type { AreaScreens } from "../areas/area";

/**
 * The second argument names the export to use, since `TimezoneArea` is a named one.
 */
export const areas: AreaScreens = {
  profile: lazyScreen(() => import("./ProfileArea"), "ProfileArea"),
  timezone: lazyScreen(() => import("./TimezoneArea"), "TimezoneArea"),
  tax: lazyScreen(() => import("./TaxArea"), "TaxArea"),
  location: lazyScreen(() => import("./LocationArea"), "LocationArea"),
  branding: lazyScreen(() => import("./BrandingArea"), "BrandingArea"),
};
