import { keysOf } from "../../core/plain-object";
import type { Role } from "../../core/session/roles";

/** Where somebody works, stored as the text itself. */
export const STAFF_SECTIONS = ["Front of house", "Terrace", "Bar", "Kitchen", "Delivery"] as const;

/** Who may give a role, in the order in which the roles are offered. */
const GIVEN_BY: Record<Role, "manager" | "owner" | "nobody"> = {
  waiter: "manager",
  cashier: "manager",
  kitchen: "manager",
  bar: "manager",
  supervisor: "manager",
  manager: "owner",
  restaurant_admin: "owner",
  // These come with the chain's contracts.
  franchise_admin: "nobody",
  franchisee_owner: "nobody",
};
export const assignableRoles = (isAdmin: boolean): readonly string[] =>
  keysOf(GIVEN_BY).filter(
    (role) => GIVEN_BY[role] === "manager" || (isAdmin && GIVEN_BY[role] === "owner"),
  );
