/*
 * Checks how a role's defaults, a restaurant's template and personal adjustments combine into one
 * permission set, and who gets into the two markets. The table cases cover employee roles and an
 * unknown one; owners and markets have tests of their own.
 */
import { expect, test } from "vitest";
import { hasMarketAccess, permissionsForRole } from "./permissions";

// The second waiter case tries both spellings of platform and gets neither, while a bare "cash"
// counts like "+cash".
test.each([
  { role: "waiter", extraPerms: ["+discount", "-guests"], granted: ["pos", "valet", "discount"] },
  {
    role: "waiter",
    extraPerms: ["cash", "+platform", "platform"],
    granted: ["pos", "valet", "guests", "cash"],
  },
  { role: "bar", extraPerms: ["-kds", "+kds"], granted: ["kds", "dish_availability"] },
  { role: "bar", customRoleTemplate: [], granted: ["kds", "dish_availability"] },
  { role: "bar", customRoleTemplate: ["pos", "platform"], granted: ["pos"] },
  { role: "florist", granted: [] },
])("$role with $extraPerms and template $customRoleTemplate", ({ role, granted, ...options }) => {
  // Sorted on both sides, because the order within a set doesn't matter.
  expect([...permissionsForRole(role, options)].sort()).toEqual([...granted].sort());
});

test("owner roles ignore templates and adjustments", () => {
  const options = { customRoleTemplate: ["pos"], extraPerms: ["-menu", "+franchise_hq"] };
  expect(permissionsForRole("franchisee_owner", options)).toEqual(
    permissionsForRole("franchisee_owner"),
  );
});

test("a market is open to whom the restaurant lists, and to people without a restaurant", () => {
  const settings = {
    market_access: { ad_market: ["cashier", "restaurant_admin"], seller_portal: "all" },
  };
  expect(hasMarketAccess("ad_market", { role: "cashier", settings, loggedIn: true })).toBe(true);
  // The stored "all" is text, not a list of roles, so it admits nobody by role.
  expect(hasMarketAccess("seller_portal", { role: "cashier", settings, loggedIn: true })).toBe(
    false,
  );
  expect(hasMarketAccess("ad_market", { role: "cashier", loggedIn: true })).toBe(false);
  expect(hasMarketAccess("ad_market", { role: null, loggedIn: true })).toBe(true);
  expect(hasMarketAccess("ad_market", { role: null, loggedIn: false })).toBe(false);
});
