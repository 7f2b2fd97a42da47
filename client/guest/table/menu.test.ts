/*
 * Checks what a guest sees of the menu under filters, offers and categories that change. The
 * dishes and offers above the tests are shared, and each row of the table changes only some fields
 * of `NO_FILTER`. The helpers fill in just the fields that the code under test reads and cast the
 * rest away.
 */
import { expect, test } from "vitest";
import {
  filterDishes,
  groupDishes,
  type MenuFilter,
  NO_FILTER,
  offerDays,
  withoutEnded,
} from "./menu";
import type { GuestDish, Offer } from "./queries";

const dish = (name: string, category_id: string | null, more: Partial<GuestDish> = {}) =>
  ({ id: name, name, category_id, description: null, ...more }) as GuestDish;
const dishes = [
  dish("Thali 10", "mains", { diet_labels: ["jain"], description: "Rice & more" }),
  dish("Thali 2", "mains", { diet_labels: ["veg"], allergens: ["dairy"] }),
  dish("Crab", "mains", { diet_labels: ["seafood"], allergens: ["shellfish"] }),
  dish("Lassi", "gone", { diet_labels: ["veg"], allergens: ["dairy"] }),
];
const offer = (id: string, more: Partial<Offer>) =>
  ({ id, category_id: null, item_ids: null, ...more }) as Offer;
const offers = [
  offer("all", { applies_to: "all" }),
  offer("mains", { applies_to: "category", category_id: "mains" }),
  offer("no category", { applies_to: "category" }),
  offer("no items", { applies_to: "items" }),
];

// Names sort by the value of their numbers, so Thali 2 comes before Thali 10. The search ignores
// case and outer spaces and finds "Rice" in a description. The veg diet takes in jain dishes, and
// a dish without listed allergens is never hidden for them. An offer that is no longer there
// filters nothing, while one without a category or items matches nothing.
test.each<[Partial<MenuFilter>, string[]]>([
  [{}, ["Crab", "Lassi", "Thali 2", "Thali 10"]],
  [{ search: " RICE " }, ["Thali 10"]],
  [{ diet: "veg" }, ["Lassi", "Thali 2", "Thali 10"]],
  [{ hiddenAllergens: ["dairy", "shellfish"] }, ["Thali 10"]],
  [{ category: "mains", offer: "all" }, ["Crab", "Thali 2", "Thali 10"]],
  [{ offer: "mains" }, ["Crab", "Thali 2", "Thali 10"]],
  [{ offer: "no category" }, []],
  [{ offer: "no items" }, []],
  [{ offer: "over since" }, ["Crab", "Lassi", "Thali 2", "Thali 10"]],
])("%j shows %j", (filter, names) => {
  const found = filterDishes(dishes, { ...NO_FILTER, ...filter }, offers);
  expect(found.map(({ name }) => name)).toEqual(names);
});

test("whoever looks at an offer or a category that ends gets the menu back", () => {
  const filter = { ...NO_FILTER, search: "rice", category: "mains", offer: "all" };
  const mains = { id: "mains", name: "Mains", color: null };
  expect(withoutEnded(filter, [mains], offers)).toEqual(filter);
  // Only the category and the offer fall back; the words searched for stay.
  expect(withoutEnded(filter, [], [])).toEqual({ ...NO_FILTER, search: "rice" });
});

test("categories come by name, and dishes of a deleted one at the end", () => {
  const categories = ["starters", "mains"].map((id) => ({ id, name: id, color: null }));
  // Starters has no dishes and is left out, and Lassi lands in the last group.
  expect(groupDishes(dishes, categories).map(({ name }) => name)).toEqual(["mains", "More Dishes"]);
});

test("an offer names its weekdays", () => {
  // There is no weekday 9, so it is skipped.
  expect(offerDays(offer("", { days: [0, 5, 9] }))).toBe("Sun, Fri");
  expect(offerDays(offer("", { days: [] }))).toBe("All days");
});
