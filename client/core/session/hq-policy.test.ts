/*
 * Pins down who decides for an outlet when its own exceptions, the chain's policy and the older
 * flags disagree. Two fixed rows, a head office and its outlet, go through `resolve`, which puts
 * the chain's policy on one and the outlet's terms on the other before it asks `resolveHqPolicy`.
 * The last two tests call that function directly, since there the head office's row is missing or
 * isn't needed.
 */
import { expect, test } from "vitest";
import { type PolicyRestaurant, resolveHqPolicy } from "./hq-policy";

const hq: PolicyRestaurant = { id: "hq", name: "Saffron HQ", account_type: "franchise_company" };
const outlet: PolicyRestaurant = {
  id: "o",
  name: "Outlet",
  account_type: "franchisee",
  parent_franchise_id: "hq",
};

function resolve(key: string, chain: object, policies: object = {}) {
  const restaurants = [{ ...hq, hq_policy: chain }];
  const { state, source, canRequest, reason } = resolveHqPolicy(
    { ...outlet, franchise_policies: policies },
    restaurants,
    key,
  );
  // Without `controller`, so that `toEqual` below compares these four fields alone.
  return { state, source, canRequest, reason };
}

test("the outlet's override wins over the chain, unless the whole module is locked", () => {
  const policies = { policy_overrides: { "menu.edit_prices": "editable" } };
  const chain = { actions: { "menu.edit_prices": "readonly" } };
  expect(resolve("menu.edit_prices", chain, policies)).toMatchObject({
    state: "editable",
    source: "outlet_override",
  });
  // The closed module replaces the whole answer, source included, so nothing of the outlet's
  // exception is left. The reason joins the module's label and the lowercased state label, hence
  // the small “hq”.
  expect(resolve("menu.edit_prices", { modules: { menu: "readonly" } }, policies)).toEqual({
    state: "readonly",
    source: "hq_policy",
    canRequest: true,
    reason: "Menu is read-only (hq decides).",
  });
  // Approval is asked for at the module itself; its actions stay open.
  expect(resolve("menu.edit_prices", { modules: { menu: "approval" } }).state).toBe("editable");
});

// A flag counts only as a real boolean: “no” is passed over and the default holds.
// `mandatory_hq_supply` runs the other way round, with true as the stricter side. “locked” is no
// policy state, so that override is ignored as well.
test.each([
  {
    key: "menu.edit_prices",
    policies: { can_modify_prices: false },
    state: "readonly",
    source: "legacy_flag",
  },
  {
    key: "menu.edit_prices",
    policies: { can_modify_prices: "no" },
    state: "editable",
    source: "default",
  },
  {
    key: "supplies.local_purchasing",
    policies: { mandatory_hq_supply: true },
    state: "approval",
    source: "legacy_flag",
  },
  {
    key: "supplies.local_purchasing",
    policies: { mandatory_hq_supply: false },
    state: "editable",
    source: "legacy_flag",
  },
  {
    key: "menu",
    policies: { policy_overrides: { menu: "locked" } },
    state: "editable",
    source: "default",
  },
])("$key with $policies is $state", ({ key, policies, state, source }) => {
  expect(resolve(key, {}, policies)).toMatchObject({ state, source });
});

test("what an outlet's terms or exceptions leave to it stays open beside a menu that only the terms close", () => {
  const terms = { can_modify_menu: false, can_modify_prices: true, allow_local_specials: true };
  const states = (chain: object, policies: object) =>
    ["menu", "menu.edit_items", "menu.edit_prices", "menu.local_specials"].map(
      (key) => resolve(key, chain, policies).state,
    );
  expect(states({}, terms)).toEqual(["readonly", "readonly", "editable", "editable"]);
  const closed = ["readonly", "readonly", "readonly", "readonly"];
  // The terms are the same, but once the chain or an exception closes the menu,
  // `can_modify_prices: true` no longer holds against it.
  expect(states({ modules: { menu: "readonly" } }, terms)).toEqual(closed);
  expect(states({}, { ...terms, policy_overrides: { menu: "readonly" } })).toEqual(closed);
  // One exception is enough, for the dishes or for the whole menu.
  const locked = { can_modify_menu: false, can_modify_prices: false, allow_local_specials: false };
  const granted = (key: string) => ({ ...locked, policy_overrides: { [key]: "editable" } });
  // The specials are part of the dishes, so the exception reaches them although their own flag is
  // false. Prices are part of nothing wider and stay closed.
  expect(states({}, granted("menu.edit_items"))).toEqual([
    "readonly",
    "editable",
    "readonly",
    "editable",
  ]);
  // Two steps up: the specials ask for the dishes, the dishes for the menu, and the exception
  // found there comes back down.
  expect(states({}, granted("menu"))).toEqual(["editable", "editable", "readonly", "editable"]);
});

test("an HQ that takes no requests says so where a request would help", () => {
  const chain = {
    allow_override_requests: false,
    modules: { menu: "readonly", stock: "approval" },
  };
  expect(resolve("menu", chain)).toMatchObject({
    canRequest: false,
    reason: "Saffron HQ sets this for every outlet. Your HQ does not accept override requests.",
  });
  expect(resolve("stock", chain).reason).toBe(
    "Changes are sent to Saffron HQ for approval before they take effect.",
  );
});

test("staff who can't read the HQ's row learn its decisions from their own", () => {
  const row = {
    ...outlet,
    hq_policy: { modules: { cash: "unavailable" } },
    franchise_policies: { _hq_name: "Saffron" },
  };
  // The list holds no row with the id “hq”, so policy and name come from the outlet's row.
  expect(resolveHqPolicy(row, [row], "cash")).toMatchObject({
    state: "unavailable",
    controller: "Saffron",
  });
});

test("standalone restaurants and the HQ itself are free", () => {
  const flags = { franchise_policies: { can_modify_menu: false } };
  expect(resolveHqPolicy({ id: "r", name: "R", ...flags }, [], "menu").source).toBe("standalone");
  expect(
    resolveHqPolicy({ ...hq, hq_policy: { modules: { menu: "readonly" } } }, [], "menu").source,
  ).toBe("hq_self");
});
