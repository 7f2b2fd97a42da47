import type { Profile, Restaurant } from "./app-context";
import type { Role } from "./roles";

export type Membership = { restaurant_id: string; role: string; extra_perms: string[] | null };
type Person = Pick<Profile, "account_type" | "platform_role"> | null;

const HQ_STAFF_ROLES: readonly string[] = [
  "franchise_admin",
  "restaurant_admin",
  "manager",
  "supervisor",
] satisfies Role[];

/** The restaurants that a person may choose from, head offices first. */
export function visibleRestaurants(
  rows: readonly Restaurant[],
  person: Person,
  memberships: readonly Membership[],
): Restaurant[] {
  const sorted = [...rows].sort(
    (a, b) => kindOrder(a) - kindOrder(b) || a.name.localeCompare(b.name),
  );
  const isHqStaff = memberships.some(
    ({ restaurant_id, role }) =>
      HQ_STAFF_ROLES.includes(role) &&
      rows.some((row) => row.id === restaurant_id && isHeadOffice(row)),
  );
  if (person?.platform_role === "platform_admin" || isHqStaff) return sorted;

  const isOutletPartner =
    person?.account_type === "franchisee" ||
    memberships.every(({ role }) => role === "franchisee_owner");
  if (!isOutletPartner) return sorted;
  const own = memberships.map(({ restaurant_id }) => restaurant_id);
  return sorted.filter((row) => own.includes(row.id) && !isHeadOffice(row));
}

type Wishes = {
  /** Chosen since the page was opened. */
  chosenId: string | null;
  supportModeRestaurantId: string | null;
  /** Where this tab is already: a choice in another tab or on another device moves nobody here. */
  tabRestaurantId: string | null;
  lastRestaurantId: unknown;
};

export function selectRestaurant(
  visible: readonly Restaurant[],
  person: Person,
  memberships: readonly Membership[],
  { chosenId, supportModeRestaurantId, tabRestaurantId, lastRestaurantId }: Wishes,
): Restaurant | null {
  const find = (id: unknown) => visible.find((row) => row.id === id);
  if (person?.platform_role === "platform_admin") return find(supportModeRestaurantId) ?? null;
  return (
    find(chosenId) ??
    // A head office's people start there, whichever outlet they looked at last.
    visible.find(
      (row) =>
        isHeadOffice(row) &&
        (person?.account_type === "franchise_company" ||
          memberships.some((m) => m.restaurant_id === row.id && m.role === "franchise_admin")),
    ) ??
    find(tabRestaurantId) ??
    find(lastRestaurantId) ??
    visible.find((row) => !person?.account_type || row.account_type === person.account_type) ??
    visible[0] ??
    null
  );
}

/** One's own membership at the restaurant, else the one at its head office. */
export function membershipInForce(
  restaurant: Restaurant | null,
  memberships: readonly Membership[],
): Membership | null {
  const at = (id: string | null | undefined) => memberships.find((m) => m.restaurant_id === id);
  return (restaurant && (at(restaurant.id) ?? at(restaurant.parent_franchise_id))) ?? null;
}

function isHeadOffice(row: Restaurant) {
  return row.account_type === "franchise_company";
}

function kindOrder({ account_type }: Restaurant) {
  return { franchise_company: 0, franchisee: 1, restaurant: 2 }[account_type] ?? 2;
}
