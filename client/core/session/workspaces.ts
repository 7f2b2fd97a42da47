/*
 * Decides which layouts of the app a person may choose, which one is in use and on which page they
 * start. Permissions filter the list of workspaces, a saved wish or the role's default picks one
 * from what is left, and that pick leads to a home path. The account type "franchise_company" cuts
 * through each of these steps and leaves just the full view. The functions keep no state and get
 * permissions through a callback, so they give the same answer for the same input.
 */
import { entryOf } from "../plain-object";
import type { Permission } from "./permissions";
import { MANAGER_ROLES, type Role } from "./roles";

/**
 * One entry of the list below; it describes a layout and the condition for offering it, and grants
 * nothing itself.
 */
export type WorkspaceDefinition = {
  /**
   * Compared with saved choices and with the role table below, so a renamed id makes an older
   * saved choice fall back to the default.
   */
  id: string;
  label: string;
  shortLabel: string;
  description: string;
  icon: string;
  /**
   * All of them are needed, not just one: the cashier view asks for pos and cash together. An
   * empty list is met by everybody.
   */
  requiredPerms: readonly Permission[];
  /** Navigation paths in the order in which they lead the navigation. */
  priorityPaths: readonly string[];
  /**
   * The start page while this workspace is in use. It is returned without another look at
   * permissions, so it should be a page that requiredPerms already opens.
   */
  defaultHome: string;
};
/**
 * Answers for the current person whether they hold a permission.
 */
type Can = (key: Permission) => boolean;

/**
 * Kept as a constant of its own because it is offered by other rules than the rest: it needs no
 * permission, yet somebody with exactly one focused view doesn't get it unless they lead.
 */
const ALL_FUNCTIONS: WorkspaceDefinition = {
  id: "all",
  label: "All functions",
  shortLabel: "All functions",
  description: "Complete navigation across service, guests, menu, reports, staff and settings.",
  icon: "layout",
  requiredPerms: [],
  priorityPaths: ["/today", "/floor", "/pos", "/kds"],
  defaultHome: "/today",
};

/** Views of the same app for one kind of work. They order the navigation and never change a right. */
export const WORKSPACES: readonly WorkspaceDefinition[] = [
  ALL_FUNCTIONS,
  {
    id: "manager",
    label: "Manager",
    shortLabel: "Manager",
    description: "Action centre, shift digest, floor oversight, approvals, reports and team.",
    icon: "shield",
    requiredPerms: ["pos", "reports", "team"],
    priorityPaths: ["/today", "/floor", "/reports", "/team", "/cash"],
    defaultHome: "/today",
  },
  {
    id: "supervisor",
    label: "Supervisor",
    shortLabel: "Supervisor",
    description: "Live floor, order assistance, kitchen pass, cash drawer and shift team.",
    icon: "eye",
    requiredPerms: ["pos", "cash", "kds"],
    priorityPaths: ["/today", "/floor", "/pos", "/kds", "/cash"],
    defaultHome: "/today",
  },
  {
    id: "waiter",
    label: "Waiter",
    shortLabel: "Waiter",
    description: "Tables, guest calls, ready dishes at the pass and table orders.",
    icon: "tables",
    requiredPerms: ["pos"],
    priorityPaths: ["/today", "/floor", "/pos", "/payments", "/bookings"],
    defaultHome: "/floor",
  },
  {
    id: "cashier",
    label: "Cashier",
    shortLabel: "Cashier",
    description: "Counter orders, unpaid bills, UPI/card settlement and cash drawer.",
    icon: "cash",
    requiredPerms: ["pos", "cash"],
    priorityPaths: ["/today", "/pos", "/payments", "/cash", "/floor"],
    defaultHome: "/pos",
  },
  {
    id: "kitchen",
    label: "Kitchen",
    shortLabel: "Kitchen",
    description: "Kitchen display queue, prep timers and 86 / dish availability.",
    icon: "kitchen",
    requiredPerms: ["kds"],
    priorityPaths: ["/today", "/kds", "/menu", "/stock"],
    defaultHome: "/kds",
  },
  {
    id: "bar",
    label: "Bar",
    shortLabel: "Bar",
    description: "Beverage prep tickets, drink availability and counter service.",
    icon: "bar",
    requiredPerms: ["kds"],
    priorityPaths: ["/today", "/kds", "/pos", "/menu"],
    defaultHome: "/kds",
  },
  {
    id: "reception",
    label: "Reception & Host",
    shortLabel: "Reception",
    description: "Reservations, waitlist, door register and table seating.",
    icon: "bookings",
    requiredPerms: ["guests"],
    priorityPaths: ["/today", "/bookings", "/entry-register", "/floor", "/guests"],
    defaultHome: "/bookings",
  },
  {
    id: "valet",
    label: "Valet Parking",
    shortLabel: "Valet Parking",
    description: "Vehicle intake, parking bays and guest car retrieval calls.",
    icon: "valet",
    requiredPerms: ["valet"],
    priorityPaths: ["/today", "/valet", "/entry-register", "/floor"],
    defaultHome: "/valet",
  },
];

/** Roles that always keep the full view beside their focused ones. */
export const WORKSPACE_LEAD_ROLES: readonly string[] = [...MANAGER_ROLES, "supervisor"];

/**
 * An unknown, null or missing id gives undefined, and callers then go on as if no focused view
 * were chosen.
 */
export function findWorkspace(id: string | null | undefined): WorkspaceDefinition | undefined {
  return WORKSPACES.find((workspace) => workspace.id === id);
}

/**
 * The view in which a role starts when nothing usable is saved. Record<Role, string> makes the
 * type checker ask for an entry when a role is added. The values are plain strings, though, so a
 * mistyped workspace id would not be noticed there.
 */
const WORKSPACE_OF_ROLE: Record<Role, string> = {
  restaurant_admin: "all",
  franchise_admin: "all",
  franchisee_owner: "all",
  manager: "all",
  supervisor: "all",
  cashier: "cashier",
  waiter: "waiter",
  kitchen: "kitchen",
  bar: "bar",
};

/**
 * Says what suits the role, not what is permitted; pickWorkspace checks the answer against the
 * workspaces on offer.
 */
export function defaultWorkspaceForRole(role?: string | null, accountType?: string | null): string {
  if (accountType === "franchise_company") return "all";
  // A missing role, or one without an entry in the table, starts in the full view.
  return entryOf(WORKSPACE_OF_ROLE, role) ?? "all";
}

/**
 * Returns the choices in the order of WORKSPACES, with the full view first where it is offered.
 * The list is never empty, because without any focused view it holds the full one.
 */
export function availableWorkspacesFor(
  role: string | null | undefined,
  can: Can,
  accountType?: string | null,
): WorkspaceDefinition[] {
  if (accountType === "franchise_company") return [ALL_FUNCTIONS];
  // The full view has to be left out by its id: with no required permissions it would pass the
  // filter, stand in the list twice and spoil the count below.
  const focused = WORKSPACES.filter(
    ({ id, requiredPerms }) => id !== "all" && requiredPerms.every(can),
  );
  // Leads keep the full view even if their permissions leave a single focused one.
  const isLead = Boolean(role && WORKSPACE_LEAD_ROLES.includes(role));
  // With one focused view there is nothing to choose between, so a waiter who holds only valet
  // gets [valet]. With none the result is [all], and with kitchen and bar, which both ask for kds
  // alone, it is [all, kitchen, bar].
  return isLead || focused.length !== 1 ? [ALL_FUNCTIONS, ...focused] : focused;
}

/**
 * Takes the saved choice first, then the role's default, then the first workspace on offer. The
 * result is thus a view that the present permissions allow, even when the saved one dates from a
 * time with other rights.
 */
export function pickWorkspace(
  requested: unknown,
  role: string | null | undefined,
  can: Can,
  accountType?: string | null,
): string {
  // The wish is matched against this filtered list and not against WORKSPACES, or a saved id could
  // bring back a view whose permissions are gone.
  const available = availableWorkspacesFor(role, can, accountType).map(({ id }) => id);
  // The requested value may be of any type; compared strictly with string ids, a wrong one simply
  // matches nothing. For a waiter with only valet who saved "cashier", both "cashier" and "waiter"
  // miss and the first offer, "valet", is taken.
  const wanted = [requested, defaultWorkspaceForRole(role, accountType)];
  return (
    available.find((id) => id === wanted[0]) ??
    available.find((id) => id === wanted[1]) ??
    available[0] ??
    "all"
  );
}

/** A leader who chose a focused view: the shell then says that a layout is in use, not fewer rights. */
export function isFocusedWorkspace(
  id: string,
  role?: string | null,
  accountType?: string | null,
): boolean {
  // A franchise company has only the full view, so a leftover id from elsewhere must not count as
  // a focused one.
  if (accountType === "franchise_company" || id === "all") return false;
  // A manager in "cashier" gives true, since the role starts in "all". A waiter in "waiter" gives
  // false, because that view is the role's own and not a narrower choice. A role without a default
  // of its own counts like a leader here.
  return defaultWorkspaceForRole(role, accountType) === "all";
}

/**
 * What the start page depends on. The workspace is expected to come from pickWorkspace, as its
 * permissions are not checked again here.
 */
type HomeInputs = {
  isPlatformAdmin: boolean;
  /**
   * Set while a platform admin works inside a restaurant; null otherwise.
   */
  supportModeRestaurantId: string | null;
  /**
   * Null when the person belongs to no restaurant at hand, which leads to the seller page.
   */
  restaurant: { account_type?: string | null } | null;
  workspace: string;
  role: string | null;
  can: Can;
};

/**
 * The checks run from the widest to the narrowest, and the first that fits decides: platform, no
 * restaurant, franchise company, focused workspace, role. Moving a later one up would change the
 * landing page, for instance of a franchise manager who still carries a focused workspace.
 */
export function defaultHomePath(inputs: HomeInputs): string {
  const { isPlatformAdmin, supportModeRestaurantId, restaurant, workspace, role, can } = inputs;
  // In support mode an admin passes on and lands where the restaurant's own people would.
  if (isPlatformAdmin && !supportModeRestaurantId) return "/platform";
  // Must stand before the next line, which reads a field of the restaurant.
  if (!restaurant) return "/daily-market?tab=seller";
  if (restaurant.account_type === "franchise_company") return "/franchise?tab=health";
  // "all" is skipped although it has a defaultHome, because in the full view the role decides: a
  // waiter starts at /floor and not at /today. An unknown id finds nothing and takes the same way.
  const focused = workspace === "all" ? undefined : findWorkspace(workspace);
  if (focused) return focused.defaultHome;
  // A restaurant can change what a role may do, so a kitchen role without kds starts at /today and
  // not on a screen it cannot use.
  if (role === "kitchen" || role === "bar") return can("kds") ? "/kds" : "/today";
  // The same holds for the till: a cashier whose template has cash but not pos lands at /today.
  if (role === "cashier") return can("pos") ? "/pos" : "/today";
  return role === "waiter" ? "/floor" : "/today";
}
