/**
 * Describes the directory of tenants, their outlets and the people assigned to them, and sums it
 * up in a few numbers. The tree can be read from two sides: tenants hold outlets with their
 * members, and users hold their assignments. `summarizeDirectory` counts these lists itself unless
 * the tree brings `figures`, which then take precedence.
 */
export type DirectoryOutletMember = {
  membership_id: string;
  user_id: string;
  full_name: string;
  email: string | null;
  username: string | null;
  role: string;
  active: boolean;
};

export type DirectoryOutlet = {
  id: string;
  name: string;
  account_type: string;
  /**
   * Matched with the `id` of a head office when outlets are grouped; null where there is no link.
   */
  parent_franchise_id: string | null;
  is_demo: boolean;
  currency: string;
  timezone: string;
  franchise_code: string | null;
  territory_name: string | null;
  legal_name: string | null;
  address: string | null;
  tax_id: string | null;
  orders_30d: number;
  users: DirectoryOutletMember[];
};

export type DirectoryTenant = {
  client_id: string;
  tenant_name: string;
  /** `franchise`, `multi_outlet` or `single_outlet`. */
  tenant_kind: string;
  is_demo_tenant: boolean;
  outlet_count: number;
  user_count: number;
  orders_30d: number;
  /** The platform team's own; the customer doesn't read them. */
  notes: string | null;
  outlets: DirectoryOutlet[];
};

/**
 * One person's place in one outlet, with the names of outlet and tenant written along, so that a
 * user can be drawn and searched without the tenants.
 */
export type DirectoryAssignment = {
  membership_id: string;
  restaurant_id: string;
  client_id: string;
  outlet_name: string;
  tenant_name: string;
  role: string;
  category: string | null;
  active: boolean;
};

export type DirectoryUser = {
  user_id: string;
  display_id: string;
  full_name: string;
  email: string | null;
  username: string | null;
  phone: string | null;
  /**
   * Plain `user` for those without a platform role; the views treat other values as platform
   * staff.
   */
  platform_role: string;
  tenant_names: string[];
  assignments: DirectoryAssignment[];
};

/** How many there are, where a directory holds only the first of them. */
export type DirectoryFigures = {
  outlets: number;
  head_offices: number;
  franchisees: number;
  users: number;
  multi_outlet_users: number;
  single_outlet_users: number;
  tenants: Record<"all" | "franchise" | "multi_outlet" | "single_outlet" | "live" | "demo", number>;
};

export type PlatformDirectoryTree = {
  tenants: DirectoryTenant[];
  users: DirectoryUser[];
  /**
   * Present where the lists are cut short, so their lengths must not be taken for totals.
   */
  figures?: DirectoryFigures;
  /** Of all people, while `users` are only those of the first tenants. */
  firstUsers?: DirectoryUser[];
};

export const EMPTY_DIRECTORY: PlatformDirectoryTree = { tenants: [], users: [] };

export function summarizeDirectory(tree: PlatformDirectoryTree = EMPTY_DIRECTORY) {
  const { figures } = tree;
  // The lists are ignored here, as they may hold a part only. Standalone outlets are the
  // remainder: 10 outlets with 2 head offices and 5 franchisees leave 3.
  if (figures) {
    const { outlets, head_offices: hqCount, franchisees: franchiseeCount } = figures;
    return {
      tenantCount: figures.tenants.all,
      outletCount: outlets,
      hqCount,
      franchiseeCount,
      standaloneCount: outlets - hqCount - franchiseeCount,
      totalUsers: figures.users,
      multiOutletUsers: figures.multi_outlet_users,
    };
  }
  const outlets = tree.tenants.flatMap((tenant) => tenant.outlets ?? []);
  // Matches the account type exactly, so an outlet of an unknown type falls among the standalone
  // ones.
  const count = (type: string) => outlets.filter((outlet) => outlet.account_type === type).length;
  const hqCount = count("franchise_company");
  const franchiseeCount = count("franchisee");
  return {
    tenantCount: tree.tenants.length,
    outletCount: outlets.length,
    hqCount,
    franchiseeCount,
    standaloneCount: outlets.length - hqCount - franchiseeCount,
    totalUsers: tree.users.length,
    multiOutletUsers: tree.users.filter(({ assignments }) => assignments.length > 1).length,
  };
}
