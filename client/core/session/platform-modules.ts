/*
 * Ties permissions and pages to the modules that close them: mayUse consults the first table,
 * isPageOpen the second. The import from permissions is for types only, so the two files don't
 * load each other in a circle.
 */
import type { Permission } from "./permissions";

/** What the platform's operators can switch off for everybody. */
export type PlatformModule =
  | "marketplace"
  | "placements"
  | "payroll"
  | "attendance"
  | "kds"
  | "qr_ordering"
  | "entry_register"
  | "inventory"
  | "loyalty";

export const MODULE_OF_PERMISSION: Partial<Record<Permission, PlatformModule>> = {
  kds: "kds",
  payroll: "payroll",
  stock: "inventory",
  seller_portal: "marketplace",
  ad_market: "placements",
};

const MODULE_OF_PAGE: Partial<Record<string, PlatformModule>> = {
  "/ad-market": "placements",
  "/daily-market": "marketplace",
  "/entry-register": "entry_register",
  "/kds": "kds",
  "/payroll": "payroll",
  "/qr-codes": "qr_ordering",
  "/stock": "inventory",
};

/**
 * With ["inventory"] closed, "/stock" is shut; a path must match a table key exactly.
 */
export const isPageOpen = (path: string, closed: readonly string[]) =>
  !closed.includes(MODULE_OF_PAGE[path] ?? "");
