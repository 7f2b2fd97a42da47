/*
 * Turns a restaurant record and a handful of row counts into a checklist of what is set up and
 * what is not. The small readers `partOf` and `hasText` let it look into settings of unknown shape
 * without failing. `setupHealthItems` first works out the facts, then words each item from them,
 * and finally drops the items that do not concern a head office. Nothing here loads or stores
 * data, so the same input gives the same list.
 */
import { counted } from "../../core/counted";
import { PAYMENT_GATEWAYS } from "../../core/payments/ways";
import { isPlainObject } from "../../core/plain-object";
import type { Restaurant } from "../../core/session/app-context";
import { normalizeQrSettings } from "../../core/session/settings-sections";
import type { IconName } from "../../core/ui/icon-paths";

export type SetupCounts = {
  menuItems: number;
  categories: number;
  tables: number;
  staff: number;
  taxRates: number;
  printers: number;
};
/**
 * With these zeros the items that rest on counts alone, such as menu, tables and staff, read as
 * not ready.
 */
export const EMPTY_SETUP_COUNTS: SetupCounts = {
  menuItems: 0,
  categories: 0,
  tables: 0,
  staff: 0,
  taxRates: 0,
  printers: 0,
};

/**
 * `detail` tells the present state when the item is ready and usually the next thing to do when it
 * is not.
 */
export type SetupHealthItem = {
  id: string;
  label: string;
  detail: string;
  ready: boolean;
  /** Where it is mended. */
  to: string;
  actionLabel: string;
  icon: IconName;
};

/**
 * Gives an empty object when either level is missing or is no plain object, so calls can be nested
 * and a field read straight away. For example, `partOf({ payments: "x" }, "payments")` is `{}`,
 * and `.enabled` on it is undefined.
 */
export const partOf = (value: unknown, key: string): Record<string, unknown> =>
  isPlainObject(value) && isPlainObject(value[key]) ? value[key] : {};
/**
 * A string of blanks does not count as text, nor does a number.
 */
export const hasText = (value: unknown) => typeof value === "string" && value.trim() !== "";

/**
 * One sign is enough: a UPI address, a gateway or terminal switched on, a bank account number, or
 * the mark that payments were reviewed. That mark lets a venue without digital payments be ready.
 * `enabled` must be exactly `true`; the text "true" does not count.
 */
export function arePaymentsReady(settings: unknown): boolean {
  const payments = partOf(settings, "payments");
  return (
    hasText(partOf(payments, "upi").vpa) ||
    [...PAYMENT_GATEWAYS, "terminal"].some((name) => partOf(payments, name).enabled === true) ||
    hasText(partOf(payments, "bank_direct").account_number) ||
    partOf(settings, "setup").payments_reviewed === true
  );
}

/** How far a restaurant is from being ready to trade. */
export function setupHealthItems(restaurant: Restaurant, counts: SetupCounts): SetupHealthItem[] {
  const { settings, name, currency, timezone, address } = restaurant;
  // A rate held as text, such as "5", becomes 5. Text that is no number becomes NaN, which the
  // check for a finite value turns down; a rate of 0 is accepted as ready.
  const taxRate = Number(restaurant.default_tax_rate);
  // Ordering is read from the normalised settings, but the item below also looks at the raw
  // `settings.qr`. So a venue with tables that has stored QR settings and turned ordering off is
  // ready as a browse-only menu.
  const qr = normalizeQrSettings(settings);
  const isPaymentReady = arePaymentsReady(settings);
  const hasMenu = counts.menuItems > 0;
  const hasTables = counts.tables > 0;
  const isProfileReady = hasText(name) && Boolean(currency && timezone);
  // The coordinates are compared with null rather than tested for truth, because 0 is a valid
  // latitude and longitude.
  const isLocationReady = hasText(address) && restaurant.lat !== null && restaurant.lng !== null;
  // A paired printer, a header text or a chosen template will each do, so a venue without a
  // printer can be ready too.
  const hasReceipt =
    counts.printers > 0 ||
    hasText(partOf(settings, "receipt").header) ||
    Boolean(isPlainObject(settings) && settings.receipt_template);
  const rates = counts.taxRates > 0 ? ` · ${counted(counts.taxRates, "rate")}` : "";

  // `isForOutlets` marks what only a place that serves guests needs. It is for the filter at the
  // end and is not part of the returned items.
  const items: (SetupHealthItem & { isForOutlets?: boolean })[] = [
    {
      id: "profile",
      label: "Restaurant profile & time zone",
      detail: isProfileReady
        ? [name, currency, timezone].join(" · ")
        : "Add restaurant name, currency and local time zone",
      ready: isProfileReady,
      to: "/settings/restaurant/profile",
      actionLabel: "Edit profile",
      icon: "home",
    },
    {
      id: "location",
      isForOutlets: true,
      label: "Address & map pin",
      detail: isLocationReady
        ? String(address)
        : "Pin your location on the map for receipts and GPS clock-in",
      ready: isLocationReady,
      to: "/settings/restaurant/location",
      actionLabel: "Set map pin",
      icon: "pin",
    },
    {
      id: "tax",
      label: "Taxes",
      detail: `${restaurant.default_tax_rate}% default (${restaurant.price_includes_tax ? "incl." : "excl."})${rates}`,
      ready: Number.isFinite(taxRate) && taxRate >= 0,
      to: "/settings/restaurant/tax",
      actionLabel: "Review taxes",
      icon: "receipt",
    },
    {
      id: "menu",
      label: "Menu dishes",
      detail: hasMenu
        ? `${counted(counts.menuItems, "dish")} across ${counted(counts.categories, "category")}`
        : "No dishes added yet",
      ready: hasMenu,
      to: "/menu",
      actionLabel: hasMenu ? "Open Menu" : "Add dishes",
      icon: "menu",
    },
    {
      id: "tables",
      isForOutlets: true,
      label: "Dining tables",
      detail: hasTables
        ? `${counted(counts.tables, "table")} on floor plan`
        : "No tables created yet",
      ready: hasTables,
      to: "/floor",
      actionLabel: hasTables ? "Open Floor" : "Add tables",
      icon: "tables",
    },
    {
      id: "staff",
      label: "Staff accounts",
      detail:
        counts.staff > 0
          ? `${counts.staff} active team ${counts.staff === 1 ? "member" : "members"}`
          : "Add managers, cashiers or waiters",
      ready: counts.staff > 0,
      to: "/team?tab=staff",
      actionLabel: "Manage Team",
      icon: "team",
    },
    {
      id: "payments",
      label: "Payment methods",
      detail: isPaymentReady
        ? "Cash + digital/settlement configured"
        : "Cash active · add UPI, card terminal or bank settlement",
      ready: isPaymentReady,
      to: "/settings/sales-payments/payments",
      actionLabel: "Set up payments",
      icon: "payments",
    },
    {
      id: "qr",
      isForOutlets: true,
      label: "Table QR ordering",
      detail: !hasTables
        ? "Add tables first to generate table QR codes"
        : !qr.orderingEnabled
          ? "Browse-only QR menu"
          : qr.requireWaiterConfirmation
            ? "Active (waiter confirms)"
            : "Active (direct to kitchen)",
      ready: hasTables && (qr.orderingEnabled || (isPlainObject(settings) && Boolean(settings.qr))),
      to: "/settings/guest-experience/qr",
      actionLabel: "Configure QR",
      icon: "qr",
    },
    {
      id: "receipt",
      isForOutlets: true,
      label: "Receipts & printers",
      detail: !hasReceipt
        ? "Customize receipt header or pair a printer"
        : counts.printers > 0
          ? `${counted(counts.printers, "printer")} paired`
          : "Receipt template ready · browser print active",
      ready: hasReceipt,
      to: "/settings/receipts-devices/receipt",
      actionLabel: "Receipt setup",
      icon: "printer",
    },
  ];
  const isHeadOffice = restaurant.account_type === "franchise_company";
  // A head office loses location, tables, QR and receipt, so 5 of the 9 items remain, and totals
  // taken from the list shrink with it. The second step strips the marker.
  return items
    .filter(({ isForOutlets }) => !(isHeadOffice && isForOutlets))
    .map(({ isForOutlets: _, ...item }) => item);
}
