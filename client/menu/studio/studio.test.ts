/*
 * Checks the studio's plain functions for filtering, sections, moving and CSV, along with the menu
 * rights, without rendering or a backend. Most cases share one small menu of three dishes, so
 * changing a dish there shifts several expectations.
 */
import { expect, test } from "vitest";
import type { Restaurant } from "../../core/session/app-context";
import type { Dish, MenuCategory } from "../menu-data";
import { menuRights } from "../menu-rights";
import { menuAsCsv } from "./csv";
import { filterDishes, moved, NO_FILTERS, sectionsOf } from "./sections";

/**
 * The name serves as id too. Fields left out, such as station, are undefined, which the cast hides
 * from the type checker.
 */
const dish = (name: string, more: Partial<Dish> = {}) =>
  ({
    id: name,
    name,
    price: 100,
    available: true,
    category_id: null,
    diet_labels: [],
    allergens: [],
    ...more,
  }) as unknown as Dish;
/**
 * The comma in the name is needed by the CSV test, where it forces quotes around the field.
 */
const mains = { id: "m", name: "Mains, hot" } as MenuCategory;
const drinks = { id: "d", name: "Drinks" } as MenuCategory;

const menu = [
  dish("Dal", { category_id: "m", diet_labels: ["veg"], description: 'Slow, "black"' }),
  dish("Naan"),
  dish("Korma", { category_id: "m", available: false, item_number: "K7" }),
];
const names = (dishes: readonly Dish[]) => dishes.map(({ name }) => name);

test("dishes are found by name, number or description, within the other filters", () => {
  const found = (filters: Partial<typeof NO_FILTERS>) =>
    names(filterDishes(menu, { ...NO_FILTERS, ...filters }));
  // The search is trimmed and lowercased to "k7", and the item number "K7" is lowercased as well.
  expect(found({ search: " k7 " })).toEqual(["Korma"]);
  expect(found({ search: "BLACK" })).toEqual(["Dal"]);
  // Dal and Korma are both in "m", but Korma is unavailable.
  expect(found({ category: "m", availability: "available" })).toEqual(["Dal"]);
  expect(found({ diet: "veg" })).toEqual(["Dal"]);
});

test("sections follow the categories, skip empty ones and end with what has none", () => {
  // Drinks comes first but has no dishes, so its section is dropped. Naan has a null category and
  // lands in "none".
  const sections = sectionsOf([drinks, mains], menu);
  expect(sections.map(({ id, dishes }) => [id, names(dishes)])).toEqual([
    ["m", ["Dal", "Korma"]],
    ["none", ["Naan"]],
  ]);
});

test("a record takes another's place, and nothing moves without a place to go", () => {
  // Taking out "a" leaves b, c, and inserting at 2 puts it last: the target is an index in the
  // finished list.
  expect(moved(["a", "b", "c"], 0, 2)).toEqual(["b", "c", "a"]);
  for (const [from, to] of [
    [1, 1],
    [0, 3],
    [-1, 0],
  ] as const) {
    // In turn: the same place, a target past the end, and a source that holds no record.
    expect(moved(["a", "b", "c"], from, to)).toBeNull();
  }
});

test("commas and quotes survive the way through a spreadsheet", () => {
  // The first line holds the headers, so Dal is the second.
  const [, row] = menuAsCsv(menu, [mains]).split("\r\n");
  // The five empty fields between "veg" and "yes" are item number, station, stock, prep minutes
  // and allergens.
  expect(row).toBe('Dal,100,"Mains, hot",veg,,,,,,yes,"Slow, ""black"""');
});

// The three results stand for menu, prices and specials, in that order. can_modify_menu brings
// specials but not prices, and the "readonly" override takes both menu and specials away again.
test.each([
  ["restaurant", {}, [true, true, true]],
  ["franchisee", {}, [false, false, false]],
  ["franchisee", { can_modify_prices: true }, [false, true, false]],
  ["franchisee", { allow_local_specials: true }, [false, false, true]],
  ["franchisee", { can_modify_menu: true }, [true, false, true]],
  [
    "franchisee",
    { can_modify_menu: true, policy_overrides: { "menu.edit_items": "readonly" } },
    [false, false, false],
  ],
])(
  "a %s with the terms %j may edit menu and prices, and add specials: %j",
  (type, policies, may) => {
    const restaurant = { id: "r", account_type: type, franchise_policies: policies };
    const rights = menuRights(restaurant as unknown as Restaurant, []);
    expect([rights.canEditMenu, rights.canEditPrices, rights.canAddSpecials]).toEqual(may);
  },
);
