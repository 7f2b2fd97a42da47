/*
 * Checks the filters, the list of allergens and the grouping of the guest menu on small made-up
 * dishes. The filter cases start from WHOLE_MENU and override single fields, and the expected
 * names are in sorted order, so they cover the sorting as well.
 */
import { expect, test } from "vitest";
import { openAllergens } from "../../core/allergens";
import {
  type DishFilter,
  filterDishes,
  type GuestDish,
  groupDishes,
  hasUnclearDish,
  listAllergens,
  WHOLE_MENU,
} from "./dishes";

/**
 * The name doubles as the id.
 */
const dish = (name: string, category_id: string | null, more: Partial<GuestDish> = {}) =>
  ({ id: name, name, category_id, description: null, ...more }) as GuestDish;
const dishes = [
  dish("Thali 10", "mains", { diet_labels: ["jain"], description: "Rice & more" }),
  dish("Thali 2", "mains", { diet_labels: ["veg"], allergens: ["dairy"] }),
  dish("Crab", "mains", { diet_labels: ["seafood"], allergens: ["shellfish"] }),
  dish("Lassi", "gone", { diet_labels: ["veg"], allergens: ["dairy"] }),
];
// Thali 2 comes before Thali 10, so numbers in names count as numbers. The search ignores case and
// outer spaces and also reads descriptions, and veg lets a jain dish through.
test.each<[Partial<DishFilter>, string[]]>([
  [{}, ["Crab", "Lassi", "Thali 2", "Thali 10"]],
  [{ search: " RICE " }, ["Thali 10"]],
  [{ diet: "veg" }, ["Lassi", "Thali 2", "Thali 10"]],
  [{ hiddenAllergens: ["dairy", "shellfish"] }, ["Thali 10"]],
  [{ category: "mains" }, ["Crab", "Thali 2", "Thali 10"]],
])("%j shows %j", (filter, names) => {
  const found = filterDishes(dishes, { ...WHOLE_MENU, ...filter });
  expect(found.map(({ name }) => name)).toEqual(names);
});

test("a guest who hides gluten sees no dish with wheat, and is told of what nobody has explained", () => {
  const menu = [
    dish("Noodles", null, { allergens: ["wheat"] }),
    dish("Tarte", null, { allergens: ["blé", "eggs"] }),
  ];
  // Wheat has to be read as gluten for the noodles to go. "Blé" is a word without a known meaning,
  // so the tarte stays and the word is reported as open.
  const [tarte, ...others] = filterDishes(menu, { ...WHOLE_MENU, hiddenAllergens: ["gluten"] });
  expect(others).toEqual([]);
  expect(openAllergens(tarte?.allergens ?? [])).toEqual(["Blé"]);
});

test("guests hide what only this restaurant names, however it is written, and hear of dishes that stay unclear", () => {
  // Tarte and Pain spell the same word with a combining accent and with a single character; it has
  // to be listed once.
  const menu = [
    dish("Curry", null, { allergens: ["Coconut", "dairy"] }),
    dish("Korma", null, { allergens: ["coconut  "] }),
    dish("Tarte", null, { allergens: ["ble\u0301"] }),
    dish("Pain", null, { allergens: ["bl\u00e9"] }),
    dish("Rice", null, { allergens: [] }),
  ];
  expect(listAllergens(menu)).toEqual(["blé", "coconut", "dairy"]);
  const hiddenAllergens = ["coconut"];
  const left = filterDishes(menu, { ...WHOLE_MENU, hiddenAllergens });
  expect(left.map(({ name }) => name)).toEqual(["Pain", "Rice", "Tarte"]);
  // With coconut hidden, Tarte and Pain are left with an unexplained word. Hiding that word
  // removes them too, and with nothing hidden there is nothing to warn of.
  expect(hasUnclearDish(menu, hiddenAllergens)).toBe(true);
  expect(hasUnclearDish(menu, ["blé", "coconut"])).toBe(false);
  expect(hasUnclearDish(menu, [])).toBe(false);
});

test("categories come by name, and dishes of a deleted one at the end", () => {
  const categories = ["starters", "mains"].map((id) => ({ id, name: id, color: "#112233" }));
  // Starters has no dishes and is left out, while Lassi, whose category is not in the list, goes
  // to the rest.
  expect(groupDishes(dishes, categories).map(({ name }) => name)).toEqual(["mains", "More Dishes"]);
});
