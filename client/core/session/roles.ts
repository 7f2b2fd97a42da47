/*
 * Names and groups the roles. The role types come from the backend schema and the tables are typed
 * by them, so a role added there stops compilation here until it has its texts. The lists of
 * owners, managers and employees are derived from those tables, and the permission rules build on
 * them.
 */
import type { Listed } from "../../../backend/schema";
import { entryOf, keysOf } from "../plain-object";

/** What somebody can be at a restaurant: the database lists them, and a table by role lacks none. */
export type Role = Listed["staff_roles"];
type OwnerRole = Listed["owner_roles"];
/** Somebody whose rights a restaurant decides itself. */
export type EmployeeRole = Exclude<Role, OwnerRole>;

const ROLES: Record<Role, { label: string; description: string }> = {
  restaurant_admin: {
    label: "Restaurant Admin / Owner",
    description: "Full unconstrained access to all restaurant settings, finances, and operations.",
  },
  franchise_admin: {
    label: "Franchise Company Admin (HQ)",
    description:
      "Full access to Franchise Company HQ: manage franchisees, central commissary, BOMs, multi-option billing, and master menus.",
  },
  franchisee_owner: {
    label: "Franchisee Partner / Outlet Owner",
    description:
      "Full access to a franchisee outlet: POS, team, ordering ingredients/packaging from HQ commissary, and settling franchise invoices.",
  },
  manager: {
    label: "Manager",
    description:
      "Day-to-day leader: oversees operations, voids, refunds, reports, menu, and staff.",
  },
  supervisor: {
    label: "Supervisor",
    description:
      "Shift leader: handles table service, cash drawer, discounts, voids, and team assistance.",
  },
  cashier: {
    label: "Cashier",
    description:
      "Front desk specialist: takes orders, settles bills, and operates the cash drawer.",
  },
  waiter: {
    label: "Waiter / Server",
    description: "Floor service: takes orders at tables, attends calls, and assists seated guests.",
  },
  kitchen: {
    label: "Kitchen Staff",
    description:
      "Culinary prep: reads kitchen tickets on KDS, bumps prep items, and toggles 86/sold-out.",
  },
  bar: {
    label: "Bar / Barista",
    description: "Drink prep: manages drink tickets on KDS, marks beverage availability.",
  },
};
export const ROLE_CATALOGUE = keysOf(ROLES).map((role) => ({ role, ...ROLES[role] }));

/**
 * A record instead of an array, because a forgotten owner role then fails to compile.
 */
const OWNERS: Record<OwnerRole, true> = {
  restaurant_admin: true,
  franchise_admin: true,
  franchisee_owner: true,
};
/**
 * Typed as strings so that includes accepts a role that is only known as text.
 */
export const OWNER_ROLES: readonly string[] = keysOf(OWNERS);
/**
 * Owners count as managers too; supervisors don't.
 */
export const MANAGER_ROLES: readonly string[] = [...OWNER_ROLES, "manager"];
/**
 * Whatever isn't an owner role lands here, so a new role becomes eligible for the markets through
 * MARKET_ELIGIBLE_ROLES without another step. The type guard gives the list its narrower type,
 * which a plain boolean test with includes would not.
 */
export const EMPLOYEE_ROLES = keysOf(ROLES).filter(
  (role): role is EmployeeRole => !OWNER_ROLES.includes(role),
);

/** The short names, in the order of the staff list. */
export const STAFF_ROLE_LABELS: Record<Role, string> = {
  restaurant_admin: "Admin",
  manager: "Manager",
  supervisor: "Supervisor",
  cashier: "Cashier",
  waiter: "Waiter",
  kitchen: "Kitchen",
  bar: "Bar",
  franchise_admin: "Franchise Admin",
  franchisee_owner: "Franchisee Owner",
};
/**
 * An unknown role is shown as stored: "florist" stays "florist".
 */
export const staffRoleLabel = (role: string) => entryOf(STAFF_ROLE_LABELS, role) ?? role;
