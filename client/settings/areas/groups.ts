/*
 * Holds the fixed data of the settings groups: the title, description, icon and tone of each, and
 * the Tailwind classes that give it its colours. The two tables are joined by the group id, so
 * code that goes through the list can look up the classes of a group directly. The colour table is
 * a record over the id type, so the compiler demands an entry there for a new id. The list is a
 * plain array, where a forgotten group raises no error.
 */
import type { IconName } from "../../core/ui/icon-paths";

/**
 * These ids also stand in addresses, such as /settings/modules-integrations/email. BirthdayArea
 * writes that path out as plain text, so the compiler will not point to it when an id is renamed
 * here.
 */
export type SettingsGroupId =
  | "restaurant"
  | "sales-payments"
  | "guest-experience"
  | "kitchen-service"
  | "staff-access"
  | "receipts-devices"
  | "modules-integrations"
  | "advanced";

type Group = {
  id: SettingsGroupId;
  title: string;
  description: string;
  icon: IconName;
  /**
   * Not unique to a group: modules-integrations and advanced are both neutral. What tells those
   * two apart is settingsGroupColours, with violet for one and slate for the other.
   */
  tone: "primary" | "success" | "loyalty" | "warning" | "active" | "info" | "neutral";
};

/**
 * Code that maps over this array meets the groups in the order written here, from restaurant to
 * advanced. The readonly type keeps a caller from sorting or extending the shared list in place.
 */
export const SETTINGS_GROUPS: readonly Group[] = [
  {
    id: "restaurant",
    title: "Restaurant",
    description: "Name, address, time zone, currency, branding and taxes",
    icon: "home",
    tone: "primary",
  },
  {
    id: "sales-payments",
    title: "Sales & Payments",
    description: "Payment methods, tips, offers and discounts",
    icon: "payments",
    tone: "success",
  },
  {
    id: "guest-experience",
    title: "Guest Experience",
    description: "QR ordering, self-service order terminal, loyalty, birthdays and valet",
    icon: "guests",
    tone: "loyalty",
  },
  {
    id: "kitchen-service",
    title: "Kitchen & Service",
    description: "Kitchen screen timing, stations and the service workflow",
    icon: "kitchen",
    tone: "warning",
  },
  {
    id: "staff-access",
    title: "Staff & Access",
    description: "Role permissions, clock-in location and market access",
    icon: "team",
    tone: "active",
  },
  {
    id: "receipts-devices",
    title: "Receipts & Devices",
    description: "Receipt layout, auto-print, printers and paired terminals",
    icon: "printer",
    tone: "info",
  },
  {
    id: "modules-integrations",
    title: "Modules & Integrations",
    description: "Stock, AI assistant, email, SMS and delivery apps",
    icon: "plug",
    tone: "neutral",
  },
  {
    id: "advanced",
    title: "Advanced",
    description: "Change history, data and account-level options",
    icon: "settings",
    tone: "neutral",
  },
];

/**
 * Every value is a string of complete class names. Tailwind finds its classes by scanning the
 * source text, so a name put together at run time from a colour and a shade would end up without
 * any CSS.
 */
type Colours = {
  /** The strip along the top of a card. */
  strip: string;
  /**
   * A very pale shade on light screens; on dark ones a deep shade at 40% opacity, so the surface
   * behind it shows through.
   */
  tint: string;
  /**
   * White text on a 600 or 700 shade. It has no dark variant and so looks the same in both themes.
   */
  tile: string;
  /**
   * Dark letters in the light theme and the 300 shade in the dark one, to stay readable on either
   * background.
   */
  text: string;
  border: string;
  /** The row one is at. */
  current: string;
};

/** One look for each group, wherever it shows. */
export const settingsGroupColours: Record<SettingsGroupId, Colours> = {
  restaurant: {
    strip: "bg-linear-to-r from-indigo-500 to-violet-500",
    tint: "bg-indigo-50 dark:bg-indigo-950/40",
    tile: "bg-indigo-600 text-white",
    text: "text-indigo-700 dark:text-indigo-300",
    border: "border-indigo-200 dark:border-indigo-800",
    current: "bg-indigo-100 text-indigo-900 dark:bg-indigo-900/60 dark:text-indigo-100",
  },
  "sales-payments": {
    strip: "bg-linear-to-r from-emerald-500 to-teal-500",
    tint: "bg-emerald-50 dark:bg-emerald-950/40",
    tile: "bg-emerald-700 text-white",
    text: "text-emerald-800 dark:text-emerald-300",
    border: "border-emerald-200 dark:border-emerald-800",
    current: "bg-emerald-100 text-emerald-900 dark:bg-emerald-900/60 dark:text-emerald-100",
  },
  "guest-experience": {
    strip: "bg-linear-to-r from-fuchsia-500 to-pink-500",
    tint: "bg-fuchsia-50 dark:bg-fuchsia-950/40",
    tile: "bg-fuchsia-700 text-white",
    text: "text-fuchsia-800 dark:text-fuchsia-300",
    border: "border-fuchsia-200 dark:border-fuchsia-800",
    current: "bg-fuchsia-100 text-fuchsia-900 dark:bg-fuchsia-900/60 dark:text-fuchsia-100",
  },
  "kitchen-service": {
    strip: "bg-linear-to-r from-amber-500 to-orange-500",
    tint: "bg-amber-50 dark:bg-amber-950/40",
    tile: "bg-amber-700 text-white",
    text: "text-amber-800 dark:text-amber-300",
    border: "border-amber-200 dark:border-amber-800",
    current: "bg-amber-100 text-amber-900 dark:bg-amber-900/60 dark:text-amber-100",
  },
  "staff-access": {
    strip: "bg-linear-to-r from-sky-500 to-blue-500",
    tint: "bg-sky-50 dark:bg-sky-950/40",
    tile: "bg-sky-700 text-white",
    text: "text-sky-800 dark:text-sky-300",
    border: "border-sky-200 dark:border-sky-800",
    current: "bg-sky-100 text-sky-900 dark:bg-sky-900/60 dark:text-sky-100",
  },
  "receipts-devices": {
    strip: "bg-linear-to-r from-cyan-500 to-teal-500",
    tint: "bg-cyan-50 dark:bg-cyan-950/40",
    tile: "bg-cyan-700 text-white",
    text: "text-cyan-800 dark:text-cyan-300",
    border: "border-cyan-200 dark:border-cyan-800",
    current: "bg-cyan-100 text-cyan-900 dark:bg-cyan-900/60 dark:text-cyan-100",
  },
  "modules-integrations": {
    strip: "bg-linear-to-r from-violet-500 to-purple-500",
    tint: "bg-violet-50 dark:bg-violet-950/40",
    tile: "bg-violet-600 text-white",
    text: "text-violet-700 dark:text-violet-300",
    border: "border-violet-200 dark:border-violet-800",
    current: "bg-violet-100 text-violet-900 dark:bg-violet-900/60 dark:text-violet-100",
  },
  advanced: {
    strip: "bg-linear-to-r from-slate-500 to-slate-400",
    tint: "bg-slate-50 dark:bg-slate-900/40",
    tile: "bg-slate-600 text-white",
    text: "text-slate-700 dark:text-slate-300",
    border: "border-slate-200 dark:border-slate-700",
    current: "bg-slate-200 text-slate-900 dark:bg-slate-700/60 dark:text-slate-100",
  },
};
