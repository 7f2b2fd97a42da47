/*
 * Checks what rightsAt grants when one person is switched in on a till signed in under another
 * account. A permission needs both sides: the cases expect no more than the account has and no
 * more than the person has. Each case builds one call and compares permissions, layout, role and
 * leadership.
 */
import { expect, test } from "vitest";
import { rightsAt } from "./access";
import type { Profile, Restaurant } from "./app-context";
import type { Permission } from "./permissions";
import { MANAGER_ROLES } from "./roles";

const restaurant = { id: "r", account_type: "restaurant", settings: {} } as Restaurant;

/**
 * account and person are roles, except "platform_admin", which marks the profile. Without person
 * nobody is switched in and the account's own role counts; without leads the expected answer is
 * false.
 */
type Case = {
  account: string;
  person?: string;
  extra_perms?: string[];
  may: Permission[];
  mayNot: Permission[];
  layout: string;
  leads?: boolean;
};

test.each<Case>([
  {
    account: "manager",
    may: ["reports", "void_order"],
    mayNot: ["settings"],
    layout: "manager",
    leads: true,
  },
  {
    account: "restaurant_admin",
    person: "waiter",
    may: ["pos"],
    mayNot: ["cash", "reports", "settings"],
    layout: "waiter",
  },
  {
    account: "restaurant_admin",
    person: "manager",
    may: ["reports", "payroll"],
    mayNot: ["settings"],
    layout: "manager",
    leads: true,
  },
  // What the cashier's account isn't told would read as nothing to the manager.
  {
    account: "cashier",
    person: "manager",
    may: ["pos", "cash"],
    mayNot: ["reports", "expenses", "void_order"],
    layout: "cashier",
  },
  { account: "waiter", person: "cashier", may: ["pos"], mayNot: ["cash"], layout: "waiter" },
  {
    account: "cashier",
    person: "kitchen",
    may: [],
    mayNot: ["pos", "cash", "kds"],
    layout: "kitchen",
  },
  {
    account: "manager",
    person: "waiter",
    extra_perms: ["-pos", "+discount"],
    may: ["discount"],
    mayNot: ["pos", "reports"],
    layout: "waiter",
  },
  // A platform's administrator who helps here hands over no more than anybody.
  {
    account: "platform_admin",
    person: "waiter",
    may: ["pos"],
    mayNot: ["cash", "settings", "platform"],
    layout: "waiter",
  },
  {
    account: "restaurant_admin",
    person: "none",
    may: [],
    mayNot: ["pos", "ad_market"],
    layout: "none",
  },
])(
  "$account's till in the hands of $person $extra_perms",
  ({ account, person, extra_perms, ...is }) => {
    // The platform admin gets the mark and no membership, the others a membership and no mark.
    const isAdmin = account === "platform_admin";
    const rights = rightsAt({
      account: { platform_role: isAdmin ? account : "user" } as Profile,
      memberships: isAdmin ? [] : [{ restaurant_id: "r", role: account, extra_perms: null }],
      restaurant,
      restaurants: [restaurant],
      templates: {},
      loggedIn: true,
      switchedUser: person
        ? {
            user_id: "p",
            full_name: "P",
            username: "p",
            category: null,
            avatar_url: null,
            role: person,
            extra_perms,
          }
        : null,
    });
    // Comparing the failing keys with an empty list makes a failure name the permissions that are
    // wrong.
    expect(is.may.filter((key) => !rights.can(key))).toEqual([]);
    // can is passed without its object here, so it must not rely on `this`.
    expect(is.mayNot.filter(rights.can)).toEqual([]);
    expect(rights.layoutRole).toBe(is.layout);
    // The role stays the person's even where the layout is the account's: a manager on a cashier's
    // till has role manager and layout cashier, and doesn't count as leading.
    expect(rights.role).toBe(person ?? account);
    expect(rights.hasRole(MANAGER_ROLES)).toBe(is.leads ?? false);
  },
);
