import type { Profile, Restaurant, SwitchedUser } from "./app-context";
import {
  type Access,
  mayUse,
  PERMISSION_CATALOGUE,
  type Permission,
  permissionsForRole,
} from "./permissions";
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

export type Rights = {
  /** Of the person who stands there. */
  role: string | null;
  /** For whose work the screens are arranged: the person's, or the account's where that leaves more of it. */
  layoutRole: string | null;
  can: (key: Permission) => boolean;
  /** What the account may do by itself, whoever stands there: its terminal goes on printing. */
  accountCan: (key: Permission) => boolean;
  /** For the few things that go by the role itself, as `has_restaurant_role` decides them in the database. */
  hasRole: (roles: readonly string[]) => boolean;
};

/**
 * What may be done at this terminal. Where somebody has taken over by PIN, that is what the account and he may both do, for
 * the server too: else one of them would act with what the other may.
 */
export function rightsAt(place: Place): Rights {
  const account = accessAt({ ...place, switchedUser: null });
  const person = accessAt(place);
  const both = [account, person];
  const can = (key: Permission) => both.every((access) => mayUse(key, access));
  const lost = (access: Access) =>
    PERMISSION_CATALOGUE.filter(({ key }) => mayUse(key, access) && !can(key)).length;
  return {
    role: person.role,
    layoutRole: (lost(person) <= lost(account) ? person : account).role,
    can,
    accountCan: (key) => mayUse(key, account),
    hasRole: (roles) =>
      both.every(({ isPlatformAdmin, role }) => isPlatformAdmin || roles.includes(role ?? "")),
  };
}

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
  // A colleague who took over the terminal brings his own extras, and gets none of the account's platform rights.
  const isPlatformAdmin = account?.platform_role === "platform_admin" && !switchedUser;
  const membership = membershipInForce(restaurant, memberships);
  const extraPerms = (switchedUser ?? membership)?.extra_perms ?? [];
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
