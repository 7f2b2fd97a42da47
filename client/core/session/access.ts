import type { Profile, Restaurant, SwitchedUser } from "./app-context";
import { type Access, permissionsForRole } from "./permissions";
import { type Membership, membershipInForce } from "./restaurant-choice";

type Place = {
  account: Pick<Profile, "platform_role"> | null;
  memberships: readonly Membership[];
  restaurant: Restaurant | null;
  restaurants: readonly Restaurant[];
  /** The restaurant's own permission lists, by role. */
  templates: Record<string, string[]>;
  switchedUser?: SwitchedUser | null;
  loggedIn: boolean;
  closedModules?: readonly string[];
};

/** What decides every question of rights: who acts, in which role, at which restaurant. */
export function accessAt(place: Place): Access {
  const {
    account,
    memberships,
    restaurant,
    restaurants,
    templates,
    switchedUser,
    loggedIn,
    closedModules,
  } = place;
  // A colleague who took over the terminal gets neither the account's extras nor its platform rights.
  const isPlatformAdmin = account?.platform_role === "platform_admin" && !switchedUser;
  const membership = membershipInForce(restaurant, memberships);
  const extraPerms = (!switchedUser && membership?.extra_perms) || [];
  const role = switchedUser ? switchedUser.role : accountRole(place);
  const customRoleTemplate = role ? templates[role] : null;
  const permissions = permissionsForRole(role, { isPlatformAdmin, customRoleTemplate, extraPerms });
  return {
    isPlatformAdmin,
    role,
    permissions,
    extraPerms,
    restaurant,
    restaurants,
    loggedIn,
    closedModules,
  };
}

function accountRole({ account, memberships, restaurant }: Place): string | null {
  if (!restaurant) return null;
  const role = membershipInForce(restaurant, memberships)?.role;
  return role ?? (account?.platform_role === "platform_admin" ? "restaurant_admin" : null);
}
