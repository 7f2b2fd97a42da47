/*
 * Rebuilds the nested directory from flat tuples that refer to each other by list position.
 * Tenants come first, then outlets, which are pushed into their tenant, then users, and last the
 * memberships, which write to both the outlet and the user. Fields are read by their place in the
 * tuple, so a change of order has to be made by the sender and here together.
 */
import type {
  DirectoryFigures,
  DirectoryOutlet,
  DirectoryTenant,
  DirectoryUser,
  PlatformDirectoryTree,
} from "./directory";
import { formatDisplayId } from "./ids";

/** The directory as it travels: no names at the values, and people and outlets by their place in the lists. */
export type PackedDirectory = {
  figures: DirectoryFigures | null;
  first_users: DirectoryUser[] | null;
  tenants: [
    client_id: string,
    tenant_name: string,
    tenant_kind: string,
    is_demo_tenant: boolean,
    outlet_count: number,
    user_count: number,
    orders_30d: number,
    notes: string | null,
  ][];
  /**
   * The first value is a position in tenants, not an id.
   */
  outlets: [
    tenant: number,
    id: string,
    name: string,
    account_type: string,
    parent_franchise_id: string | null,
    is_demo: boolean,
    currency: string,
    timezone: string,
    franchise_code: string | null,
    territory_name: string | null,
    legal_name: string | null,
    address: string | null,
    tax_id: string | null,
    orders_30d: number,
  ][];
  users: [
    user_id: string,
    full_name: string,
    email: string | null,
    username: string | null,
    phone: string | null,
    platform_role: string,
  ][];
  /**
   * The first two values are positions: 0 and 2 join the first person to the third outlet.
   */
  memberships: [
    user: number,
    outlet: number,
    membership_id: string,
    role: string,
    category: string | null,
    active: boolean,
  ][];
};

export function unpackDirectory(packed: PackedDirectory): PlatformDirectoryTree {
  const tenants = packed.tenants.map(
    ([
      client_id,
      tenant_name,
      tenant_kind,
      is_demo_tenant,
      outlet_count,
      user_count,
      orders_30d,
      notes,
    ]): DirectoryTenant => ({
      client_id,
      tenant_name,
      tenant_kind,
      is_demo_tenant,
      outlet_count,
      user_count,
      orders_30d,
      notes,
      outlets: [],
    }),
  );
  // Gives one entry for each packed outlet, in the same order, because memberships point at these
  // positions. Filtering or sorting here would join people to the wrong outlets.
  const outlets = packed.outlets.map(([tenant, id, name, ...rest]) => {
    const [account_type, parent_franchise_id, is_demo, currency, timezone, ...more] = rest;
    const [franchise_code, territory_name, legal_name, address, tax_id, orders_30d] = more;
    const outlet: DirectoryOutlet = {
      ...{ id, name, account_type, parent_franchise_id, is_demo, currency, timezone },
      ...{ franchise_code, territory_name, legal_name, address, tax_id, orders_30d },
      users: [],
    };
    const owner = tenants[tenant] as DirectoryTenant;
    owner.outlets.push(outlet);
    return { outlet, owner };
  });
  const users = packed.users.map(([user_id, full_name, email, username, phone, platform_role]) => ({
    user_id,
    display_id: formatDisplayId("USR", user_id),
    ...{ full_name, email, username, phone, platform_role },
    tenant_names: [] as string[],
    assignments: [] as PlatformDirectoryTree["users"][number]["assignments"],
  }));
  for (const [person, place, membership_id, role, category, active] of packed.memberships) {
    const user = users[person];
    const found = outlets[place];
    // A membership whose person or outlet isn't in the lists is left out on both sides.
    if (!user || !found) continue;
    const { outlet, owner } = found;
    const { user_id, full_name, email, username } = user;
    outlet.users.push({ membership_id, user_id, full_name, email, username, role, active });
    const { client_id, tenant_name } = owner;
    user.assignments.push({
      ...{ membership_id, restaurant_id: outlet.id, client_id, outlet_name: outlet.name },
      ...{ tenant_name, role, category, active },
    });
    // Somebody with three outlets under one tenant gets three assignments but one tenant name.
    if (!user.tenant_names.includes(tenant_name)) user.tenant_names.push(tenant_name);
  }
  const { figures, first_users: firstUsers } = packed;
  // When figures or first_users is null, its key is absent from the result rather than null.
  return { tenants, users, ...(figures && { figures }), ...(firstUsers && { firstUsers }) };
}
