/*
 * Gathers the labels, colours and small converters for roles, accounts, outlets, ids and times.
 * The tables are plain constants looked up by a stored value, and most of the functions turn
 * missing input into a fixed text or default instead of failing. Outlet assignments make a round
 * trip: `assignmentsToMap` fills the gaps and keys them by outlet, and `mapToAssignments` turns
 * the map back into a list. The two exported copy helpers share one private function that reports
 * through a toast.
 */
import { deployment } from "../core/backend/deployment";
import { copyText } from "../core/device/copy-text";
import { showToast } from "../core/toast";

export { generateLoginPassword, generateTeamPassword } from "./first-passwords";

/** In the order of every role picker. */
export const STAFF_ROLE_OPTIONS = [
  {
    value: "restaurant_admin",
    label: "Restaurant Admin (Owner / Full Control)",
    shortLabel: "Admin",
  },
  { value: "franchise_admin", label: "Franchise HQ Admin", shortLabel: "Franchise Admin" },
  { value: "franchisee_owner", label: "Franchisee Owner", shortLabel: "Franchisee Owner" },
  { value: "manager", label: "Manager (POS, Menu, Floor, Shifts)", shortLabel: "Manager" },
  { value: "supervisor", label: "Supervisor", shortLabel: "Supervisor" },
  { value: "cashier", label: "Cashier (Billing & Cash)", shortLabel: "Cashier" },
  { value: "waiter", label: "Waiter (Tables & Orders)", shortLabel: "Waiter" },
  { value: "kitchen", label: "Kitchen (KDS)", shortLabel: "Kitchen" },
  { value: "bar", label: "Bar (Drinks KDS)", shortLabel: "Bar" },
] as const;

/**
 * Has an entry for each role in `STAFF_ROLE_OPTIONS`. The `string` key type accepts other roles as
 * well, and those yield undefined at run time.
 */
export const STAFF_ROLE_TONES: Record<string, string> = {
  restaurant_admin: "tone-primary",
  franchise_admin: "tone-loyalty",
  franchisee_owner: "tone-loyalty",
  manager: "tone-info",
  supervisor: "tone-active",
  cashier: "tone-success",
  waiter: "tone-success",
  kitchen: "tone-warning",
  bar: "tone-warning",
};

/** By `profiles.platform_role`. */
export const PLATFORM_ROLES = {
  platform_admin: {
    label: "Platform Superadmin",
    icon: "🛡️",
    tone: "tone-loyalty",
    description:
      "Unrestricted control over all tenants, finances, marketplace settings, team members, and global system configuration.",
  },
  platform_support: {
    label: "Platform Support Specialist",
    icon: "🎧",
    tone: "tone-info",
    description:
      "Enter Support Mode for restaurants, assist tenants with password resets & staff configuration, moderate listings & products.",
  },
  platform_finance: {
    label: "Platform Financial Officer",
    icon: "💳",
    tone: "tone-success",
    description:
      "Manage seller disbursements, trigger payout batches, monitor platform revenue streams, and configure payment gateways.",
  },
  user: {
    label: "No Platform Access",
    icon: "👤",
    tone: "tone-neutral",
    description:
      "Standard restaurant operator or guest without platform-wide command center permissions.",
  },
} as const;

/**
 * Follows the keys of the table, so adding a role makes the label record below incomplete until it
 * is named there.
 */
export type PlatformRole = keyof typeof PLATFORM_ROLES;

export const PLATFORM_ROLE_LABELS: Record<PlatformRole, string> = {
  platform_admin: "Platform Admin",
  platform_support: "Platform Support",
  platform_finance: "Platform Finance",
  user: "Standard User",
};

/** By `restaurants.account_type`. */
export const ACCOUNT_TYPE_BADGES: Record<string, { label: string; tone: string }> = {
  franchise_company: { label: "🏛️ Franchise HQ", tone: "tone-loyalty" },
  franchisee: { label: "🏪 Franchise Outlet", tone: "tone-active" },
  restaurant: { label: "🍽️ Restaurant", tone: "tone-info" },
};

/**
 * Keyed by a tenant's kind, which is a different set from the account types above: a brand is
 * `franchise` here but `franchise_company` there.
 */
export const TENANT_KIND_BADGES: Record<string, { label: string; tone: string }> = {
  franchise: { label: "🏛️ Franchise Brand", tone: "tone-loyalty" },
  multi_outlet: { label: "🏢 Multi-Outlet Group", tone: "tone-primary" },
  single_outlet: { label: "🍽️ Single Venue", tone: "tone-info" },
};

/**
 * `as const` keeps the literal codes, so a union type can be derived from the list.
 */
export const TENANT_CURRENCIES = ["INR", "USD", "EUR", "GBP", "AED", "SGD", "AUD"] as const;

/**
 * The loose shape: each field may be absent or null. `assignmentsToMap` is where the gaps are
 * filled.
 */
export type OutletAssignment = {
  restaurant_id?: string | null;
  role?: string | null;
  category?: string | null;
  active?: boolean | null;
};
/**
 * The filled shape, with the outlet id both as key and inside the value, so `Object.values` alone
 * is enough to rebuild the list.
 */
export type OutletAssignmentMap = Record<
  string,
  { restaurant_id: string; role: string; category: string; active: boolean }
>;

/** For showing and searching only: two long ids may share one. */
export function formatDisplayId(prefix: "TNT" | "LOC" | "USR", uuid?: string | null) {
  // Dashes go before the cut, so eight real characters remain wherever the dashes stand:
  // "3f2a-9c1e-77b0" gives "3F2A9C1E". Cutting first would leave only seven.
  const start = uuid?.replaceAll("-", "").slice(0, 8).toUpperCase();
  // `||` catches both a missing id and an empty one, so `USR` without an id reads "USR-00000000".
  return `${prefix}-${start || "00000000"}`;
}

/** The role that is proposed when an outlet is added to somebody. */
export function defaultRoleForAccountType(accountType?: string | null) {
  if (accountType === "franchise_company") return "franchise_admin";
  // Any other type, including null, ends at `restaurant_admin`.
  return accountType === "franchisee" ? "franchisee_owner" : "restaurant_admin";
}

export function roleShortLabel(role?: string | null) {
  if (!role) return "Staff";
  const known = STAFF_ROLE_OPTIONS.find(({ value }) => value === role);
  if (known) return known.shortLabel;
  // A role outside the list is still made readable: "head_chef" becomes "head chef" and then "Head
  // Chef". The pattern takes the space along with the letter, which upper-casing leaves unchanged.
  return role.replaceAll("_", " ").replace(/(^|\s)\S/g, (start) => start.toUpperCase());
}

/** Such people sign in by a username and have no mailbox. */
export const isSyntheticLoginEmail = (email?: string | null) =>
  Boolean(email?.toLowerCase().endsWith(`@${deployment.staffLoginDomain}`));

/**
 * An outlet can appear only once in the map, so with duplicates the last entry replaces the
 * earlier one whole; the two are not merged.
 */
export function assignmentsToMap(assignments?: readonly OutletAssignment[] | null) {
  const map: OutletAssignmentMap = {};
  for (const { restaurant_id, role, category, active } of assignments ?? []) {
    // Without an id there is no key to store the entry under, so it is left out and does not come
    // back from `mapToAssignments`.
    if (!restaurant_id) continue;
    // An empty role counts as missing and becomes "waiter". Only an explicit `false` makes an
    // assignment inactive; null or undefined means active. A null category becomes "", so it is
    // always a string here.
    map[restaurant_id] = {
      restaurant_id,
      role: role || "waiter",
      category: category ?? "",
      active: active !== false,
    };
  }
  return map;
}

/**
 * The way back from the form. The role default is applied again because a role may have been
 * emptied in the meantime, and a category of only spaces becomes null, so "  " is not passed on as
 * a category.
 */
export const mapToAssignments = (map: OutletAssignmentMap) =>
  Object.values(map).map(({ restaurant_id, role, category, active }) => ({
    restaurant_id,
    role: role || "waiter",
    category: category.trim() || null,
    active: active !== false,
  }));

export const copyIdToClipboard = (value: string, label: string) =>
  copy(value, label, `Copied ${label}: ${value}`);

export const copyUuidToClipboard = (value: string, label: string) =>
  copy(value, label, `Copied ${label} (${value})`);

/** Where a browser gives no clipboard, the value can still be read. */
async function copy(value: string, label: string, success: string) {
  // The toast waits for the copy attempt, because its text depends on the result.
  showToast((await copyText(value)) ? success : `${label}: ${value}`);
}

/**
 * Pads but never cuts: 5 becomes "05" and 100 stays "100", which lets `formatElapsed` go past 99
 * minutes.
 */
const two = (value: number) => String(value).padStart(2, "0");

/** Minutes and seconds: 6005 is `100:05`. */
export const formatElapsed = (seconds: number) =>
  `${two(Math.floor(seconds / 60))}:${two(seconds % 60)}`;

/**
 * Takes the eight characters after the "T" of the ISO text, so "T09:08:07.123Z" gives "09:08:07".
 * The time is UTC, not the device's local time.
 */
export const logClockTime = () => new Date().toISOString().slice(11, 19);

export function formatUptime(seconds?: number | null) {
  // Zero counts as no uptime and shows the dash, while 59 seconds already reads "0m".
  if (!seconds || seconds < 0) return "—";
  const days = Math.floor(seconds / 86_400);
  // Each remainder removes the larger unit first. For 90,061 seconds, 3,661 are left after one
  // day, giving 1 hour, and 61 are left after the full hours, giving 1 minute.
  const hours = Math.floor((seconds % 86_400) / 3600);
  const minutes = Math.floor((seconds % 3600) / 60);
  // Once there are days, the hours are shown even at zero: 86,400 gives "1d 0h 0m".
  if (days > 0) return `${days}d ${hours}h ${minutes}m`;
  return hours > 0 ? `${hours}h ${minutes}m` : `${minutes}m`;
}
