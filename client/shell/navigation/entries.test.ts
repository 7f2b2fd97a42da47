/*
 * Checks the pure navigation rules: merging a saved order with the catalogue, moving one entry,
 * filtering by restaurant and rights, and matching an entry to an address. In the order tests each
 * letter stands for one path, so a whole list reads as a short word.
 */
import { expect, test } from "vitest";
import type { NavEntry } from "../../core/navigation";
import type { Restaurant } from "../../core/session/app-context";
import { applySavedNavOrder, isNavEntryActive, moveEntry, visibleNavEntries } from "./entries";

/**
 * Only `to` is filled in, which is all the ordering reads.
 */
const entries = (paths: string) => [...paths].map((to) => ({ to }) as NavEntry);
const order = (catalogue: string, saved: string) =>
  applySavedNavOrder(entries(catalogue), [...saved])
    .map(({ to }) => to)
    .join("");

// In "axbcdef" the new x follows a, but its key is raised to 3.52, which puts it behind d at 3. In
// the last case no saved path is in the catalogue, so its order stays.
test.each([
  { catalogue: "abcd", saved: "", shown: "abcd" },
  { catalogue: "abcd", saved: "dcba", shown: "dcba" },
  // New ones follow their neighbour in the catalogue, but never into the bottom bar of a phone.
  { catalogue: "xab", saved: "ab", shown: "abx" },
  { catalogue: "axbcdef", saved: "abcdef", shown: "abcdxef" },
  { catalogue: "abcdexyf", saved: "abcdef", shown: "abcdexyf" },
  { catalogue: "ab", saved: "gone", shown: "ab" },
])("$catalogue saved as '$saved' shows as $shown", ({ catalogue, saved, shown }) => {
  expect(order(catalogue, saved)).toBe(shown);
});

test("moves stay within the list", () => {
  expect(moveEntry([..."abcd"], 1, 3)).toEqual([..."acdb"]);
  expect(moveEntry([..."abcd"], 3, 1)).toEqual([..."adbc"]);
  expect(moveEntry([..."abcd"], 0, -1)).toBeUndefined();
  expect(moveEntry([..."abcd"], 3, 4)).toBeUndefined();
  // An index of -1 is what a search for an unknown entry yields.
  expect(moveEntry([..."abcd"], -1, 0)).toBeUndefined();
});

const outlet = { account_type: "restaurant", settings: {} } as Restaurant;
/**
 * By default every right is granted, so what is missing is due to the restaurant alone.
 */
const offered = (restaurant: Restaurant | null, can = () => true) =>
  visibleNavEntries("restaurant", restaurant, can).map(({ to }) => to);

test("entries follow the restaurant and the person's rights", () => {
  expect(offered(null)).toEqual(["/daily-market", "/ad-market", "/support"]);
  expect(offered(outlet)).not.toContain("/academy");
  expect(offered({ ...outlet, account_type: "franchisee" })).toContain("/academy");
  expect(offered(outlet, () => false)).not.toContain("/pos");
});

test.each([
  ["/pos", "/pos/7", true],
  ["/pos", "/position", false],
  ["/franchise?tab=standards", "/franchise?tab=audits", true],
  ["/franchise?tab=health", "/franchise", true],
  ["/franchise?tab=menu", "/menu", true],
  ["/platform?tab=overview", "/platform", true],
  ["/platform?tab=team", "/platform?tab=team&page=2", true],
  ["/platform?tab=team", "/platform?tab=ads", false],
])("%s at %s: %s", (to, address, isActive) => {
  const [pathname = "", query = ""] = address.split("?");
  // Like the router's location, `search` starts with "?" or is empty.
  const location = { pathname, search: query && `?${query}` };
  expect(isNavEntryActive(to, location, "hq")).toBe(isActive);
});
