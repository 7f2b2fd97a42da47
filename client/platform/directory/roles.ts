/*
 * Supplies pickers and chips with the labels, tones and default of a role. The records typed by
 * Role fail to compile when a role is missing, while the lookups take a plain string, so a role
 * unknown here still gets words and a neutral tone.
 */
import { entryOf, keysOf } from "../../core/plain-object";
import { type Role, STAFF_ROLE_LABELS } from "../../core/session/roles";

const LABELS: Record<Role, string> = {
  restaurant_admin: "Restaurant Admin (Owner / Full Control)",
  franchise_admin: "Franchise HQ Admin",
  franchisee_owner: "Franchisee Owner",
  manager: "Manager (POS, Menu, Floor, Shifts)",
  supervisor: "Supervisor",
  cashier: "Cashier (Billing & Cash)",
  waiter: "Waiter (Tables & Orders)",
  kitchen: "Kitchen (KDS)",
  bar: "Bar (Drinks KDS)",
};
/** In the order of every role picker. */
export const STAFF_ROLE_OPTIONS = keysOf(LABELS).map((value) => ({
  value,
  label: LABELS[value],
  shortLabel: STAFF_ROLE_LABELS[value],
}));

const STAFF_ROLE_TONES: Record<Role, string> = {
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

export const roleTone = (role: string) => entryOf(STAFF_ROLE_TONES, role) ?? "tone-neutral";

/** The role that is proposed when an outlet is added to somebody. */
export function defaultRoleForAccountType(accountType?: string | null) {
  if (accountType === "franchise_company") return "franchise_admin";
  // Anything but the two franchise types, a missing type too, ends as restaurant_admin.
  return accountType === "franchisee" ? "franchisee_owner" : "restaurant_admin";
}

export function roleShortLabel(role?: string | null) {
  if (!role) return "Staff";
  // Raises the first letter of each word: head_chef becomes "head chef", then "Head Chef". It's
  // used only when the role has no label.
  const words = role.replaceAll("_", " ").replace(/(^|\s)\S/g, (start) => start.toUpperCase());
  return entryOf(STAFF_ROLE_LABELS, role) ?? words;
}
