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

/** The role that is proposed when an outlet is added to somebody. */
export function defaultRoleForAccountType(accountType?: string | null) {
  if (accountType === "franchise_company") return "franchise_admin";
  return accountType === "franchisee" ? "franchisee_owner" : "restaurant_admin";
}

export function roleShortLabel(role?: string | null) {
  if (!role) return "Staff";
  const known = STAFF_ROLE_OPTIONS.find(({ value }) => value === role);
  if (known) return known.shortLabel;
  return role.replaceAll("_", " ").replace(/(^|\s)\S/g, (start) => start.toUpperCase());
}
