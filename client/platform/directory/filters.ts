/*
 * Decides which tenants and users a search and its filters leave over, and sorts a tenant's
 * outlets under their head offices. Both searches look for the trimmed, lower-case query as one
 * piece of a text joined from the record's fields. That text is remembered by object, so a changed
 * record must arrive as a new object; one altered in place would still be found by its old words.
 */
import type { DirectoryOutlet, DirectoryTenant, DirectoryUser } from "./directory";
import { formatDisplayId } from "./ids";

export type TenantFilter = "all" | "franchise" | "multi_outlet" | "single_outlet" | "live" | "demo";

export function isOfType(tenant: DirectoryTenant, type: TenantFilter) {
  if (type === "all") return true;
  if (type === "live") return !tenant.is_demo_tenant;
  if (type === "demo") return tenant.is_demo_tenant;
  // The remaining filters are spelt like the values of `tenant_kind`.
  return tenant.tenant_kind === type;
}

/** A tenant that is found is shown whole. */
export function filterDirectoryTenants(
  tenants: readonly DirectoryTenant[],
  search: string,
  type: TenantFilter,
) {
  const query = search.trim().toLowerCase();
  return tenants.filter(
    (tenant) => isOfType(tenant, type) && (!query || textOfTenant(tenant).includes(query)),
  );
}

export type UserFilters = {
  search?: string;
  tenant?: string;
  outlet?: string;
  assignments?: AssignmentFilter;
};
export type AssignmentFilter = "all" | "multi_outlet" | "single_outlet" | "unassigned";

export function hasAssignments(user: DirectoryUser, filter: AssignmentFilter) {
  const count = user.assignments?.length ?? 0;
  if (filter === "multi_outlet") return count > 1;
  if (filter === "single_outlet") return count === 1;
  // What is left is “all”, which takes everybody, and “unassigned”, which wants a count of 0.
  return filter === "all" || count === 0;
}

export function filterDirectoryUsers(
  users: readonly DirectoryUser[],
  { search = "", tenant = "all", outlet = "all", assignments = "all" }: UserFilters,
) {
  const query = search.trim().toLowerCase();
  // The conditions are tested one by one and all have to hold. The cheap ones come first, so the
  // text is built just for those who pass them.
  return users.filter(
    (user) =>
      hasAssignments(user, assignments) &&
      (tenant === "all" || user.assignments?.some(({ client_id }) => client_id === tenant)) &&
      (outlet === "all" || user.assignments?.some((one) => one.restaurant_id === outlet)) &&
      (!query || textOfUser(user).includes(query)),
  );
}

/** The head offices of a tenant with the outlets below each, and those that stand alone. */
export function groupOutletsByHq(outlets: readonly DirectoryOutlet[]) {
  const offices = outlets.filter(({ account_type }) => account_type === "franchise_company");
  // With a single head office, franchisees belong to it even without a link; with several, the
  // link has to say which.
  const isAlone = offices.length === 1;
  const hqBlocks = offices.map((hq) => ({
    hq,
    children: outlets.filter(
      (outlet) =>
        !offices.includes(outlet) &&
        (outlet.parent_franchise_id === hq.id || (isAlone && outlet.account_type === "franchisee")),
    ),
  }));
  // Whatever is neither an office nor below one stands alone, including a franchisee whose parent
  // isn't in the list.
  const placed = new Set([...offices, ...hqBlocks.flatMap(({ children }) => children)]);
  return { hqBlocks, standaloneOutlets: outlets.filter((outlet) => !placed.has(outlet)) };
}

/** Written once for each record: a search has to keep up with the typing. A line break keeps the fields apart. */
const texts = new WeakMap<object, string>();

/**
 * `fields` is a function so that nothing is gathered when the text is known already.
 */
function textOf(record: object, fields: () => (string | null | undefined)[]) {
  const known = texts.get(record);
  // Compared with undefined because a record without any filled field has an empty text, which
  // counts as known too.
  if (known !== undefined) return known;
  const text = fields().filter(Boolean).join("\n").toLowerCase();
  texts.set(record, text);
  return text;
}

/**
 * Takes in the outlets and their members, so a waiter's name finds the tenant. Ids go in raw and
 * as shown on screen.
 */
const textOfTenant = (tenant: DirectoryTenant) =>
  textOf(tenant, () => [
    tenant.tenant_name,
    tenant.client_id,
    formatDisplayId("TNT", tenant.client_id),
    ...(tenant.outlets ?? []).flatMap((outlet) => [
      outlet.name,
      outlet.legal_name,
      outlet.franchise_code,
      outlet.territory_name,
      outlet.id,
      formatDisplayId("LOC", outlet.id),
      ...outlet.users.flatMap(({ full_name, email, username, user_id }) => [
        full_name,
        email,
        username,
        user_id,
        formatDisplayId("USR", user_id),
      ]),
    ]),
  ]);

/**
 * Assignments add their outlet, tenant and raw role, so a search for a role finds its holders.
 */
const textOfUser = (user: DirectoryUser) =>
  textOf(user, () => [
    user.display_id,
    user.user_id,
    user.full_name,
    user.email,
    user.username,
    user.phone,
    ...(user.tenant_names ?? []),
    ...(user.assignments ?? []).flatMap(({ outlet_name, tenant_name, role }) => [
      outlet_name,
      tenant_name,
      role,
    ]),
  ]);
