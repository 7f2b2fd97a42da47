export const STAFF_ROLE_LABELS: Readonly<Record<string, string>> = {
  restaurant_admin: "Admin",
  manager: "Manager",
  supervisor: "Supervisor",
  cashier: "Cashier",
  waiter: "Waiter",
  kitchen: "Kitchen",
  bar: "Bar",
};
export const staffRoleLabel = (role: string) => STAFF_ROLE_LABELS[role] ?? role;

/** Where somebody works, stored as the text itself. */
export const STAFF_SECTIONS = ["Front of house", "Terrace", "Bar", "Kitchen", "Delivery"] as const;

const SERVING_ROLES = ["waiter", "cashier", "kitchen", "bar", "supervisor"];
export const assignableRoles = (isAdmin: boolean) =>
  isAdmin ? [...SERVING_ROLES, "manager", "restaurant_admin"] : SERVING_ROLES;
