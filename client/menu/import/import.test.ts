/*
 * Checks the way from a CSV text to the lines that saving an import sends. Most tests go through
 * two helpers: one parses the text into rows, the other also matches those rows to a menu made up
 * for the test and builds the lines. The tests for word meanings, matching and selection call
 * these steps one by one. Nothing here talks to a server, so the expected objects show exactly
 * which columns would be written.
 */
import { expect, test } from "vitest";
import { DEFAULT_KITCHEN_STATIONS } from "../../kitchen/stations";
import type { Dish, MenuCategory } from "../menu-data";
import { menuAsCsv } from "../studio/csv";
import { readCsvMenu } from "./csv-file";
import {
  findExistingDishes,
  importLines,
  isSelected,
  newRow,
  unknownWords,
  withMeanings,
} from "./draft";

/**
 * The columns that an import compares start out empty or at a plain default, and what a test
 * passes as more wins over them. The cast is needed because a whole Dish has more columns than
 * these.
 */
const dish = (id: string, name: string, more: Partial<Dish> = {}) =>
  ({
    ...{ id, name, price: 100, category_id: null, available: true, station: "kitchen" },
    ...{ diet_labels: [], allergens: [], description: null, item_number: null, stock_qty: null },
    ...{ prep_minutes: null, spice_level: null },
    ...more,
  }) as unknown as Dish;
const starters = { id: "s", name: "Starters" } as MenuCategory;

/**
 * Station names in the CSV are understood against the default kitchen stations.
 */
const read = (csv: string) => readCsvMenu(csv, DEFAULT_KITCHEN_STATIONS);
/** What confirming the whole list would send. */
function lines(csv: string, dishes: Dish[] = [], categories = [starters]) {
  // Ids made by newRow differ on each run, so rows are numbered by place here. None of them equals
  // the id of a test dish, and matching must therefore go by number or name.
  const rows = read(csv).map((row, place) => ({ ...row, id: `new ${place + 1}` }));
  return importLines(rows, findExistingDishes(rows, dishes, categories), categories);
}

// toThrow with a string looks for it inside the message. The last file has both columns and a
// line, but a line without a name is no row, so nothing is left of it.
test.each([
  ["", "File is empty"],
  ["Name,Price", "CSV must have a header row and at least one item"],
  ["Dish,Price\nDal,1", 'CSV must contain at least "Name" and "Price" columns'],
  ["Name,Price\n,12", "No valid menu rows found in CSV"],
])("the file %j is refused in words", (csv, refusal) => {
  expect(() => read(csv)).toThrow(refusal);
});

test("headings, prices and stations are understood as spreadsheets write them", () => {
  // With a comma for decimals the columns are split by semicolons: 1.299,50 is one cell and
  // becomes 1299.5. The price stays text, as somebody could have typed it.
  const [row] = read("Dish Name;Selling Price;Station\nCafé;1.299,50;Bar & Beverages");
  expect(row).toMatchObject({ name: "Café", price: "1299.5", station: "bar" });
});

test("columns come in any order, and one file writes its prices one way", () => {
  // 12.500 alone could be twelve and a half. Beside 3,20 its dot has to mark thousands, so 12500
  // is expected, while 2.50 with two digits after the dot is still 2.5.
  const rows = read(
    "Category name;Name;Price\nBanquets;Buffet;€ 12.500\nDrinks;Cola;3,20\n;Water;2.50",
  );
  expect(rows.map(({ name, categoryName, price }) => [name, categoryName, price])).toEqual([
    ["Buffet", "Banquets", "12500"],
    ["Cola", "Drinks", "3.2"],
    ["Water", "", "2.5"],
  ]);
});

test("a new dish has only what the list says, and no diet that nobody named", () => {
  // STARTERS takes the spelling of the category on the menu. Hot is on no menu yet, so its first
  // spelling holds for the later hot. The empty diet and availability cells leave no key at all.
  expect(
    lines("Name,Price,Category,Diet,Avail\nSoup,90,STARTERS,,No\nTea,20,Hot,veg,\nChai,20,hot,,"),
  ).toEqual([
    { id: "new 1", is_new: true, name: "Soup", price: 90, available: false, category: "Starters" },
    { id: "new 2", is_new: true, name: "Tea", price: 20, diet_labels: ["veg"], category: "Hot" },
    { id: "new 3", is_new: true, name: "Chai", price: 20, category: "Hot" },
  ]);
});

// Names in several languages, groups and single-letter codes end as our allergens, each once. A
// word that isn't known stays in lower case instead of being dropped, so that somebody can be
// asked about it. Letters count as codes when the cell has nothing else: beside other words, A
// stays "a". NO gives null, though N and O are both codes in the row of letters above.
test.each([
  ["Wheat, MILK", ["gluten", "dairy"]],
  ["Dairy / Milk; egg; Eggs", ["dairy", "eggs"]],
  ["गेहूँ, 계란, Crustaceans", ["gluten", "eggs", "shellfish"]],
  ["Tree nuts; Hazelnuts / Milk", ["nuts", "dairy"]],
  ["A, C, G", ["gluten", "eggs", "dairy"]],
  [
    "(BDEFHLMNOPR)",
    "shellfish fish peanuts soy nuts celery mustard sesame sulphites lupin molluscs".split(" "),
  ],
  ["Weizen, Eier", ["gluten", "eggs"]],
  ["HAFER", ["gluten"]],
  ["NO", null],
  ["Barley; Soybeans; almonds (Walnuts)", ["gluten", "soy", "nuts"]],
  [
    "Cereals containing gluten, Sulphur dioxide and sulphites, Milk and products thereof (including lactose), Sesame seeds",
    ["gluten", "sulphites", "dairy", "sesame"],
  ],
  ["Farine de blé / Milk, A", ["farine de blé", "dairy", "a"]],
  ["Poissons / Graines de sésame", ["poissons", "graines de sésame"]],
  ["小麦、卵・Milk", ["小麦", "卵", "dairy"]],
])("allergens written as %s hide the dish from whom they harm", (cell, allergens) => {
  // The quotes keep commas inside the one cell.
  expect(read(`Name,Price,Allergens\nNoodles,9,"${cell}"`)[0]?.allergens).toEqual(allergens);
});

test("a word that nobody knew is explained once, for all dishes, and for those on the menu", () => {
  const csv =
    'Name,Price,Allergens\nPain,3,"Blé, Maison"\nTarte,5,Blé\nThé,2,Maison\nCafé,2,Maison';
  const menu = [
    dish("t", "Thé", { price: 2, allergens: ["maison"] }),
    dish("c", "Café", { price: 2, allergens: ["dairy"] }),
  ];
  const rows = read(csv);
  // Words come in the order they are first met, with a count of dishes: Blé is in Pain and Tarte,
  // Maison in Pain, Thé and Café.
  expect(unknownWords(rows)).toEqual([
    ["blé", 2],
    ["maison", 3],
  ]);
  const existing = findExistingDishes(rows, menu, []);
  // Null says that the word is no allergen, which differs from a word missing here: that one would
  // stay as it is.
  const meant = new Map([["blé", "gluten"] as const, ["maison", null] as const]);
  const told = rows.map((row, place) => withMeanings(row, meant, existing[place]));
  // Nothing is left of Maison, so the dish's own list is used instead. Thé has just that word
  // stored and is emptied; Café has dairy, which equals what is stored, so it gets no line.
  expect(importLines(told, existing, [])).toMatchObject([
    { name: "Pain", allergens: ["gluten"] },
    { name: "Tarte", allergens: ["gluten"] },
    // It was nothing: Café keeps its milk.
    { id: "t", allergens: [] },
  ]);
});

test("a dish on the menu loses nothing that the list doesn't name, and is not opened again", () => {
  const soup = dish("a", "Soup", {
    ...{ available: false, category_id: "s", allergens: ["milk"], diet_labels: ["halal", "veg"] },
    description: "Hot\n\n[Hindi] सूप: गरम",
  });
  const header = "Name,Price,Category,Diet,Available,Description\n";
  // A price that can't be read keeps the stored one, and "yes" doesn't reopen a sold-out dish. The
  // name is matched without regard to case but compared exactly, so the new spelling is written.
  expect(lines(`${header}soup,ask us,,,yes,`, [soup])).toEqual([
    { id: "a", is_new: false, name: "soup" },
  ]);
  // Uncategorised is no category of this menu, so the dish stays in Starters. Its labels already
  // amount to veg, and writing the diet would have cost it halal. The new base text keeps the
  // Hindi part.
  expect(lines(`${header}Soup,110,Uncategorised,veg,yes,Warm`, [soup])).toEqual([
    { id: "a", is_new: false, price: 110, description: "Warm\n\n[Hindi] सूप: गरम" },
  ]);
});

test("an exported menu read back changes nothing, though two dishes share a name", () => {
  const menu = [
    dish("a", "Cola", { price: 80, category_id: "s", diet_labels: ["veg", "halal"] }),
    dish("b", "Cola", { price: 50, category_id: "s", stock_qty: 4, allergens: ["soy", "nuts"] }),
    dish("c", "Nachos", { item_number: "7", description: "Crisp\n\n[Korean] 나초: 바삭" }),
  ];
  // The reversed export puts the Cola for 50 first. Both share the category, worth 2 points, and
  // the equal price adds 1, so it finds "b" with 3 against 2. Taken by plain menu order it would
  // have overwritten "a".
  expect(lines(menuAsCsv(menu.toReversed(), [starters]), menu)).toEqual([]);
});

test("a number counts before a name, and what a first attempt has saved is found again", () => {
  // The first row fits "x" by name and "k" by number, where k7 and K7 count as equal. The second
  // shares nothing but its id with the saved dish.
  const rows = [newRow({ name: "Naan", itemNumber: "k7" }), newRow({ id: "saved", name: "Roti" })];
  const menu = [
    dish("x", "Naan"),
    dish("k", "Old naan", { item_number: "K7" }),
    dish("saved", "?"),
  ];
  expect(findExistingDishes(rows, menu, []).map((found) => found?.id)).toEqual(["k", "saved"]);
});

// An empty price is enough for a dish on the menu but not for a new one. Zero is a price; a
// negative one is refused even for a known dish.
test.each([
  [{ price: "" }, false, false],
  [{ price: "" }, true, true],
  [{ price: "0" }, false, true],
  [{ price: "-5" }, true, false],
  [{ price: "9", name: " " }, true, false],
  [{ price: "9", included: false }, true, false],
])("of %j, on the menu: %s, it is %s that it will be saved", (row, isKnown, isSaved) => {
  const known = isKnown ? dish("a", "Tea") : undefined;
  expect(isSelected(newRow({ name: "Tea", ...row }), known)).toBe(isSaved);
});
