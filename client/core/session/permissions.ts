/*
 * Decides what a person may do, in two stages. permissionsForRole turns a role, a restaurant's
 * template and personal adjustments into a set of keys. mayUse takes such a set within an Access
 * and lays on what depends on the place: closed platform modules, the kind of restaurant and the
 * head office's policy for its outlets. The two markets go another way, through hasMarketAccess,
 * which reads the role, the adjustments and the restaurant's settings instead of the set. The
 * tables are constants, and the functions change nothing outside themselves.
 */
import { entryOf, isPlainObject } from "../plain-object";
import { isOutlet, type PolicyRestaurant, resolveHqPolicy } from "./hq-policy";
import { MODULE_OF_PERMISSION } from "./platform-modules";
import { EMPLOYEE_ROLES, OWNER_ROLES, type Role } from "./roles";

/**
 * The keys are the source of PermissionKey, so `as const` must stay: without it they would widen
 * to string and the tables by permission would lose their type check.
 */
export const PERMISSION_CATALOGUE = [
  {
    key: "pos",
    label: "Take Orders (POS & Tables)",
    category: "Service & POS",
    description: "Create and submit dine-in, takeaway, and direct orders.",
  },
  {
    key: "discount",
    label: "Give Discounts",
    category: "Service & POS",
    description: "Apply percentage or fixed manual bill discounts.",
  },
  {
    key: "void_order",
    label: "Void Items & Orders",
    category: "Service & POS",
    description: "Cancel or void line items that were already sent to kitchen.",
  },
  {
    key: "refund",
    label: "Process Refunds",
    category: "Service & POS",
    description: "Issue refunds on closed / paid bills.",
  },
  {
    key: "cash",
    label: "Payments & Cash Drawer",
    category: "Service & POS",
    description: "Open/close cash sessions, accept cash payments, and manage floats.",
  },
  {
    key: "kds",
    label: "Kitchen & Bar Display (KDS)",
    category: "Service & POS",
    description: "View active prep tickets, bump items, and mark food ready.",
  },
  {
    key: "valet",
    label: "Valet Parking & Car Intake",
    category: "Service & POS",
    description:
      "Register vehicle arrivals, record condition photos/videos, and manage vehicle retrieval calls.",
  },
  {
    key: "dish_availability",
    label: "Mark Dishes Sold Out",
    category: "Service & POS",
    description: "Quick 86 / toggle availability of items directly from KDS or menu.",
  },
  {
    key: "guests",
    label: "Guests, Bookings & Register",
    category: "Service & POS",
    description: "Manage reservations, guest log, waitlist, and visitor entry register.",
  },
  {
    key: "menu",
    label: "Edit Menu & Pricing",
    category: "Menu & Floor",
    description: "Add and edit categories, dishes, prices, extras, photos, and descriptions.",
  },
  {
    key: "floor_edit",
    label: "Floor Plan & QR Codes",
    category: "Menu & Floor",
    description: "Design tables, floor zones, seating capacity, and generate QR codes.",
  },
  {
    key: "stock",
    label: "Stock & Inventory",
    category: "Menu & Floor",
    description: "Manage ingredients, suppliers, stock counts, and purchase orders.",
  },
  {
    key: "ai_tools",
    label: "Use AI Tools",
    category: "Menu & Floor",
    description: "Generate dish photos, videos, descriptions, and allergen extraction via AI.",
  },
  {
    key: "reports",
    label: "Sales Reports & Analytics",
    category: "Business & Operations",
    description: "Access sales figures, daily summary, item velocity, and tax reports.",
  },
  {
    key: "expenses",
    label: "Expense Tracking",
    category: "Business & Operations",
    description: "Record operating expenses, invoices, and vendor receipts.",
  },
  {
    key: "marketing",
    label: "Marketing & Loyalty",
    category: "Business & Operations",
    description: "Create promotional campaigns, coupon codes, and manage loyalty points.",
  },
  {
    key: "team",
    label: "Staff Management",
    category: "Business & Operations",
    description: "Add staff members, assign roles, and view staff lists.",
  },
  {
    key: "payroll",
    label: "Payroll & Salaries",
    category: "Business & Operations",
    description: "Configure hourly/monthly wages, view timesheets, and run payroll disbursements.",
  },
  {
    key: "settings",
    label: "Restaurant Settings",
    category: "Business & Operations",
    description: "Manage restaurant branding, tax rates, receipts, hardware, and integrations.",
  },
  {
    key: "franchise_hq",
    label: "🏢 Franchise HQ & Outlet Billing",
    category: "Business & Operations",
    description:
      "Manage franchisee outlets, territory contracts, royalty/fee billing, master menu sync, and audits.",
  },
  {
    key: "franchise_supply",
    label: "📦 Franchise Commissary & BOM",
    category: "Business & Operations",
    description:
      "Order or fulfill commissary ingredients & packaging, manage BOM recipes, and receive HQ stock.",
  },
  {
    key: "seller_portal",
    label: "🏪 Daily Market Seller",
    category: "Markets & Integrations",
    description: "Sell wholesale goods or supplies on the platform marketplace.",
  },
  {
    key: "ad_market",
    label: "📣 Ad Market & Auctions",
    category: "Markets & Integrations",
    description: "Trade used restaurant equipment and sponsor promotional placements.",
  },
] as const;
export type PermissionKey = (typeof PERMISSION_CATALOGUE)[number]["key"];
/** `platform` comes from the mark on the profile alone; no role, template or adjustment grants it. */
export type Permission = PermissionKey | "platform";

/**
 * A new key in the catalogue reaches the owner roles through this list; the employee roles below
 * name theirs one by one and need it added by hand.
 */
const EVERY_PERMISSION = PERMISSION_CATALOGUE.map(({ key }) => key);

/**
 * The starting point for employees without a template, and the final word for owners. A franchisee
 * owner gets everything but franchise_hq, which mayUse refuses them as well.
 */
export const DEFAULT_ROLE_PERMISSIONS: Record<Role, readonly PermissionKey[]> = {
  restaurant_admin: EVERY_PERMISSION,
  franchise_admin: EVERY_PERMISSION,
  franchisee_owner: EVERY_PERMISSION.filter((key) => key !== "franchise_hq"),
  manager: [
    "pos",
    "discount",
    "void_order",
    "refund",
    "cash",
    "kds",
    "valet",
    "dish_availability",
    "guests",
    "menu",
    "floor_edit",
    "stock",
    "ai_tools",
    "reports",
    "expenses",
    "marketing",
    "team",
    "payroll",
    "franchise_supply",
  ],
  supervisor: [
    "pos",
    "discount",
    "void_order",
    "cash",
    "kds",
    "valet",
    "dish_availability",
    "guests",
    "menu",
    "floor_edit",
    "stock",
    "ai_tools",
    "reports",
    "team",
    "franchise_supply",
  ],
  cashier: ["pos", "cash", "valet", "guests"],
  waiter: ["pos", "valet", "guests"],
  kitchen: ["kds", "dish_availability"],
  bar: ["kds", "dish_availability"],
};

export const MARKET_ACCESS_CATALOGUE = [
  {
    key: "seller_portal",
    label: "🏪 Seller Portal",
    hint: "Sell products in the Daily Goods Market: catalog, incoming orders, payouts.",
  },
  {
    key: "ad_market",
    label: "📣 Placement & Ad Market",
    hint: "Buy ad placements across the platform and trade equipment (fixed price & auctions).",
  },
] as const;
export type MarketKey = (typeof MARKET_ACCESS_CATALOGUE)[number]["key"];
/** Owners have the markets anyway. */
export const MARKET_ELIGIBLE_ROLES: readonly string[] = EMPLOYEE_ROLES;

/** Which head-office policy module switches a permission off at an outlet. */
export const PERMISSION_POLICY_MODULE: Partial<Record<PermissionKey, string>> = {
  pos: "pos",
  discount: "pos",
  void_order: "pos",
  refund: "payments",
  cash: "cash",
  kds: "kds",
  dish_availability: "menu",
  menu: "menu",
  guests: "guests",
  floor_edit: "floor",
  stock: "stock",
  reports: "reports",
  expenses: "expenses",
  marketing: "marketing",
  team: "team",
  payroll: "payroll",
  settings: "settings",
  valet: "valet",
};

/**
 * A role outside the table yields an empty list, so "florist" ends up with no permissions instead
 * of an error.
 */
export function defaultPermissionsForRole(role: string): readonly PermissionKey[] {
  return entryOf(DEFAULT_ROLE_PERMISSIONS, role) ?? [];
}

/**
 * Adjustments are keys with a sign: "-guests" takes away, "+discount" or plain "discount" adds.
 * Null and absent both mean none.
 */
type RoleOptions = {
  isPlatformAdmin?: boolean;
  customRoleTemplate?: readonly string[] | null;
  extraPerms?: readonly string[] | null;
};

/**
 * Order of precedence: platform admin, no role, owner, employee. Only the last reads the template
 * and the adjustments. Example: a waiter starts with pos, valet and guests; ["+discount",
 * "-guests"] first drops guests, then adds discount, leaving pos, valet and discount.
 */
export function permissionsForRole(
  role: string | null | undefined,
  options: RoleOptions = {},
): Set<string> {
  // Comes before the role check, so a platform admin needs no role at the restaurant. This is the
  // only branch whose result contains "platform".
  if (options.isPlatformAdmin)
    return new Set([...DEFAULT_ROLE_PERMISSIONS.restaurant_admin, "platform"]);
  if (!role) return new Set();
  if (OWNER_ROLES.includes(role)) return new Set(defaultPermissionsForRole(role));

  const template = options.customRoleTemplate;
  // A template replaces the defaults instead of adding to them: ["pos", "platform"] leaves a bar
  // worker without kds. An empty template counts as none and falls back to the defaults.
  const base = template?.length ? template : defaultPermissionsForRole(role);
  const extras = options.extraPerms ?? [];
  const granted = new Set<string>(base.filter((key) => !extras.includes(`-${key}`)));
  // Additions come last: a key that is both removed and added stays granted.
  for (const extra of extras) {
    if (!extra.startsWith("-")) granted.add(extra.replace(/^\+/, ""));
  }
  // Must stay the last change, because the template and the adjustments are free strings and
  // either can have brought "platform" in.
  granted.delete("platform");
  return granted;
}

/**
 * Accepts settings of whatever shape and returns a list for both markets; anything but an array
 * reads as nobody. Owner and unknown roles are dropped: ["cashier", "restaurant_admin"] becomes
 * ["cashier"], which costs owners nothing because hasMarketAccess lets them in before it looks
 * here.
 */
export function readMarketAccess(settings: unknown): Record<MarketKey, string[]> {
  const stored = isPlainObject(settings) ? settings.market_access : null;
  const rolesFor = (key: MarketKey) => {
    const roles = isPlainObject(stored) ? stored[key] : null;
    return Array.isArray(roles) ? roles.filter((role) => MARKET_ELIGIBLE_ROLES.includes(role)) : [];
  };
  return { seller_portal: rolesFor("seller_portal"), ad_market: rolesFor("ad_market") };
}

type MarketOptions = {
  isPlatformAdmin?: boolean;
  role?: string | null;
  extraPerms?: readonly string[] | null;
  settings?: unknown;
  loggedIn?: boolean;
};

/**
 * For a person with a role, being signed in isn't enough: the role must be an owner's, the key
 * must be among the adjustments, or the settings must list the role.
 */
export function hasMarketAccess(key: MarketKey, options: MarketOptions): boolean {
  const { isPlatformAdmin, role, extraPerms, settings, loggedIn } = options;
  if (isPlatformAdmin) return true;
  // Sellers and buyers of the markets belong to no restaurant.
  if (!role) return Boolean(loggedIn);
  if (OWNER_ROLES.includes(role)) return true;
  if (extraPerms?.some((extra) => extra === key || extra === `+${key}`)) return true;
  return readMarketAccess(settings)[key].includes(role);
}

export type Access = {
  /** False while a staff member is switched in on a platform admin's terminal. */
  isPlatformAdmin: boolean;
  role: string | null;
  permissions: ReadonlySet<string>;
  extraPerms: readonly string[];
  restaurant: PolicyRestaurant | null;
  restaurants: readonly PolicyRestaurant[];
  loggedIn: boolean;
  /** What the platform's operators have switched off. */
  closedModules?: readonly string[];
};

/** The one question behind every guard, button and navigation entry. The database answers it the same way. */
export function mayUse(key: Permission, access: Access): boolean {
  const { isPlatformAdmin, role, permissions, restaurant } = access;
  if (key === "platform") return isPlatformAdmin;
  // Ahead of the closed modules, so platform admins keep using what is switched off for everybody
  // else.
  if (isPlatformAdmin) return true;
  // Applies to owners as well: with "inventory" closed, stock is refused whatever the set holds.
  if (access.closedModules?.includes(MODULE_OF_PERMISSION[key] ?? "")) return false;
  // At a known restaurant this right needs a franchise_company account; without a restaurant the
  // set alone decides, except that a franchisee owner is refused in either case.
  if (key === "franchise_hq") {
    if (role === "franchisee_owner") return false;
    if (restaurant && restaurant.account_type !== "franchise_company") return false;
    return permissions.has(key);
  }
  if (key === "seller_portal" || key === "ad_market") {
    // Skips the set, so a cashier without ad_market in it still gets in where the settings list
    // cashiers. Without a restaurant the settings are undefined, which reads as no roles listed.
    return hasMarketAccess(key, { ...access, settings: restaurant?.settings });
  }
  if (!permissions.has(key)) return false;
  const module = PERMISSION_POLICY_MODULE[key];
  // Head-office policy is asked only for outlets, and keys without a module, such as ai_tools,
  // can't be switched off by it.
  if (!module || !isOutlet(restaurant)) return true;
  // Every state but "unavailable" lets the permission through. Several keys can hang on one
  // module: pos, discount and void_order all follow "pos", while refund follows "payments".
  return resolveHqPolicy(restaurant, access.restaurants, module).state !== "unavailable";
}
