/*
 * Covers the choice of restaurant in its three steps: which ones a person sees, which of those
 * opens, and whose membership counts there. One small set of rows serves all the tests: a head
 * office, its two outlets and an independent café.
 */
import { expect, test } from "vitest";
import type { AccountType, Restaurant } from "./app-context";
import { membershipInForce, selectRestaurant, visibleRestaurants } from "./restaurant-choice";

const row = (id: string, account_type: AccountType, parent_franchise_id: string | null = null) =>
  ({ id, name: id, account_type, parent_franchise_id }) as Restaurant;
/**
 * Not in the order of display, so the first test also proves the sorting. The last test picks rows
 * by index, so reordering them breaks it.
 */
const rows = [
  row("cafe", "restaurant"),
  row("outlet-b", "franchisee", "hq"),
  row("outlet-a", "franchisee", "hq"),
  row("hq", "franchise_company"),
];
const member = (restaurant_id: string, role: string) => ({
  restaurant_id,
  role,
  extra_perms: null,
});
const person = (account_type: AccountType | null = null, platform_role = "user") => ({
  account_type,
  platform_role,
});
/**
 * No wish at all; tests override single fields to show which one wins.
 */
const nothing = {
  chosenId: null,
  supportModeRestaurantId: null,
  tabRestaurantId: null,
  lastRestaurantId: null,
};

// The market seller has no membership, which leads down the path of an outlet partner, and with no
// outlet of their own the list is empty. The cashier's café role is no outlet partner's, so
// nothing is filtered out.
test.each([
  {
    who: "platform admin",
    person: person(null, "platform_admin"),
    members: [],
    sees: ["hq", "outlet-a", "outlet-b", "cafe"],
  },
  {
    who: "HQ manager",
    person: person(),
    members: [member("hq", "manager")],
    sees: ["hq", "outlet-a", "outlet-b", "cafe"],
  },
  {
    who: "outlet owner",
    person: person(),
    members: [member("outlet-b", "franchisee_owner")],
    sees: ["outlet-b"],
  },
  { who: "market seller", person: person("restaurant"), members: [], sees: [] },
  {
    who: "cashier",
    person: person(),
    members: [member("cafe", "cashier")],
    sees: ["hq", "outlet-a", "outlet-b", "cafe"],
  },
])("a $who sees $sees", ({ person, members, sees }) => {
  expect(visibleRestaurants(rows, person, members).map(({ id }) => id)).toEqual(sees);
});

test("a head office's admin starts there, whatever was opened last, until they choose otherwise", () => {
  const members = [member("hq", "franchise_admin")];
  const visible = visibleRestaurants(rows, person(), members);
  const last = { ...nothing, lastRestaurantId: "outlet-a" };
  expect(selectRestaurant(visible, person(), members, last)?.id).toBe("hq");
  expect(selectRestaurant(visible, person(), members, { ...last, chosenId: "outlet-b" })?.id).toBe(
    "outlet-b",
  );
  // A manager at the head office is no franchise_admin, so the restaurant opened last wins.
  const manager = [member("hq", "manager")];
  expect(selectRestaurant(visible, person(), manager, last)?.id).toBe("outlet-a");
});

test("a platform admin has a restaurant only while supporting it", () => {
  const admin = person(null, "platform_admin");
  const chosen = { ...nothing, chosenId: "cafe" };
  // chosenId is ignored for platform admins; only the support mode's id counts.
  expect(selectRestaurant(rows, admin, [], chosen)).toBeNull();
  expect(selectRestaurant(rows, admin, [], { ...chosen, supportModeRestaurantId: "hq" })?.id).toBe(
    "hq",
  );
});

test("without any wish the kind of account decides", () => {
  const visible = visibleRestaurants(rows, person("restaurant"), [member("cafe", "manager")]);
  expect(selectRestaurant(visible, person("restaurant"), [], nothing)?.id).toBe("cafe");
  // Outlets are sorted by name, so outlet-a is found before outlet-b.
  expect(selectRestaurant(visible, person("franchisee"), [], nothing)?.id).toBe("outlet-a");
  expect(selectRestaurant(visible, person(), [], nothing)?.id).toBe("hq");
});

test("head-office staff act at an outlet with their role there", () => {
  const members = [member("hq", "supervisor"), member("outlet-b", "cashier")];
  // There is no membership at outlet-a itself, so the one at its parent hq applies.
  expect(membershipInForce(rows[2] as Restaurant, members)?.role).toBe("supervisor");
  expect(membershipInForce(rows[1] as Restaurant, members)?.role).toBe("cashier");
  expect(membershipInForce(rows[0] as Restaurant, members)).toBeNull();
});
