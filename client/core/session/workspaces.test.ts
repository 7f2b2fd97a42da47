/*
 * Checks where a person lands after entering the app, from role to permissions, to the workspaces
 * on offer, to the chosen one and its home path. The helper runs the real functions in that order,
 * so a change to role permissions can break a row here as well as a change to workspaces. Two
 * further tests cover homes that don't depend on a workspace and the way a workspace reorders the
 * navigation.
 */
import { expect, test } from "vitest";
import { focusNavForWorkspace, RESTAURANT_NAV } from "../navigation";
import { permissionsForRole } from "./permissions";
import { availableWorkspacesFor, defaultHomePath, pickWorkspace } from "./workspaces";

/**
 * The cast keeps the field's type wide; a bare null would be narrower than what a restaurant may
 * hold.
 */
const restaurant = { account_type: null as string | null };

/**
 * Takes one person through the whole chain and returns each stage's result, so that a failing row
 * shows whether the offer, the choice or the home path went astray.
 */
function enter(
  role: string | null,
  options: { template?: string[]; saved?: string; accountType?: string } = {},
) {
  // Without a template the role's standard permissions apply; a row with one tests a role that a
  // restaurant has changed.
  const permissions = permissionsForRole(role, { customRoleTemplate: options.template });
  const can = (key: string) => permissions.has(key);
  const accountType = options.accountType ?? null;
  // The home path is asked for the picked workspace, not for the saved one, which may no longer be
  // on offer.
  const workspace = pickWorkspace(options.saved, role, can, accountType);
  // An ordinary member of a restaurant: neither of the two early exits for platform admins and for
  // people without a restaurant applies.
  const place = {
    isPlatformAdmin: false,
    supportModeRestaurantId: null,
    restaurant: { account_type: accountType },
  };
  return {
    offered: availableWorkspacesFor(role, can, accountType).map(({ id }) => id),
    workspace,
    home: defaultHomePath({ ...place, workspace, role, can }),
  };
}

// The rows with templates hold the edge cases. A cashier with cash, guests and valet but no pos
// loses the cashier view, still has two focused ones and so starts in "all", at /today. A waiter
// with valet alone is offered just that view, so the saved "cashier" is ignored and "all" is not
// offered either. The franchise company gets "all" alone, whatever the manager's rights would
// open.
test.each([
  {
    role: "waiter",
    offered: ["all", "waiter", "reception", "valet"],
    workspace: "waiter",
    home: "/floor",
  },
  { role: "kitchen", offered: ["all", "kitchen", "bar"], workspace: "kitchen", home: "/kds" },
  { role: "restaurant_admin", offered: "every", workspace: "all", home: "/today" },
  { role: "manager", saved: "cashier", offered: "every", workspace: "cashier", home: "/pos" },
  {
    role: "manager",
    accountType: "franchise_company",
    offered: ["all"],
    workspace: "all",
    home: "/franchise?tab=health",
  },
  {
    role: "cashier",
    template: ["cash", "guests", "valet"],
    offered: ["all", "reception", "valet"],
    workspace: "all",
    home: "/today",
  },
  {
    role: "waiter",
    template: ["valet"],
    saved: "cashier",
    offered: ["valet"],
    workspace: "valet",
    home: "/valet",
  },
  { role: "cashier", template: ["reports"], offered: ["all"], workspace: "all", home: "/today" },
])(
  "$role $template $accountType lands on $home",
  ({ role, offered, workspace, home, ...options }) => {
    // The rest of the row goes in as options, that is template, saved and accountType where the
    // row has them.
    const result = enter(role, options);
    expect(result).toMatchObject({ workspace, home });
    // "every" stands for the full list: "all" and the eight focused workspaces make 9, so a new
    // workspace changes this number.
    if (offered === "every") expect(result.offered).toHaveLength(9);
    else expect(result.offered).toEqual(offered);
  },
);

// Both cases are settled before workspace, role or permissions are looked at, which is why can may
// refuse everything.
test("platform admins and market sellers land on their own pages", () => {
  const can = () => false;
  const base = { workspace: "all", role: null, can, supportModeRestaurantId: null };
  // A restaurant is passed on purpose: without support mode a platform admin still goes to the
  // platform page.
  expect(defaultHomePath({ ...base, isPlatformAdmin: true, restaurant })).toBe("/platform");
  expect(defaultHomePath({ ...base, isPlatformAdmin: false, restaurant: null })).toBe(
    "/daily-market?tab=seller",
  );
});

// The expected labels follow the cashier's priorityPaths one by one: /today, /pos, /payments,
// /cash, /floor.
test("a workspace brings its screens to the front in its own order", () => {
  const entries = focusNavForWorkspace(RESTAURANT_NAV, "cashier");
  const focused = entries.filter(({ group }) => group === "focused").map(({ label }) => label);
  expect(focused).toEqual(["Today", "Orders", "Payments", "Cash", "Tables"]);
  // Being marked as focused is not enough; these entries must also stand first in the list.
  expect(entries.slice(0, 5).map(({ label }) => label)).toEqual(focused);
  // The other screens move back but stay in the navigation, so the number of entries is the same
  // as before.
  expect(entries).toHaveLength(RESTAURANT_NAV.length);
});
