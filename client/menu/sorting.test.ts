/*
 * Checks the sort orders on five dishes whose one-digit ids, joined together, spell the resulting
 * order.
 */
import { expect, test } from "vitest";
import { type SortMode, sortByNameOrOrder, sortMenuItems } from "./sorting";

const dish = (id: string, name: string, price: number | null, sort_order = 0) => ({
  id,
  name,
  price,
  sort_order,
});
/**
 * Listed out of order, with ties in name, price and position, a missing price and a leading space.
 */
const dishes = [
  dish("5", "Item 10", 90, 2),
  dish("4", "Item 2", 90, 2),
  dish("3", " zebra", null, 1),
  dish("2", "Café", 40, 9),
  dish("1", "cafe", 40, 9),
];

// For price_asc the missing price counts as 0, so 3 leads; 1 and 2 tie at 40 and go by id, then
// Item 2 before Item 10 at 90: 31245. An unknown mode falls back to A to Z.
test.each<[SortMode, string]>([
  ["az", "12453"],
  ["za", "35421"],
  ["price_asc", "31245"],
  ["price_desc", "45123"],
  ["custom", "34512"],
  ["anything" as SortMode, "12453"],
])("dishes in the order %s", (mode, ids) => {
  expect(
    sortMenuItems(dishes, mode)
      .map(({ id }) => id)
      .join(""),
  ).toBe(ids);
});

test("categories keep A to Z under every order but their own", () => {
  const order = (mode: SortMode) => sortByNameOrOrder(dishes, mode).map(({ id }) => id);
  expect(order("price_desc")).toEqual(order("az"));
  expect(order("za")).toEqual(order("az"));
  expect(order("custom").join("")).toBe("34512");
});
