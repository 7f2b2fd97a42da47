/*
 * Checks the pure rules of the stock list: rounding, reorder levels, matching of names, grouping
 * and the text of an order. Plain objects are enough, as none of it touches the backend.
 */
import { expect, test } from "vitest";
import {
  formatStockQty,
  groupStock,
  isLowStock,
  matchByName,
  purchaseOrderText,
  type StockItem,
  type Supplier,
  suggestedOrderQty,
} from "./stock";

// Halves go up, towards plus infinity: 0.0005 becomes 0.001, but -0.0005 becomes 0.
test.each([
  [3, "3"],
  [1.23456, "1.235"],
  [1.0005, "1.001"],
  [0.0005, "0.001"],
  [-0.0005, "0"],
  [-2.5, "-2.5"],
])("%s is written as %s", (qty, text) => {
  expect(formatStockQty(qty)).toBe(text);
});

// Without a par_qty the target is twice min_qty: 2 × 5 - 3.2 = 6.8, so 7 are ordered. The third
// row is over its target and still gets the least order, 1. In the last, a min_qty of 0 switches
// the warning off even below zero.
test.each([
  { min_qty: 5, par_qty: null, qty: 3.2, order: 7, low: true },
  { min_qty: 2, par_qty: 20, qty: -2, order: 22, low: true },
  { min_qty: 2, par_qty: 10, qty: 12, order: 1, low: false },
  // In a computer's fractions, 2.2 less 1.2 is a little more than 1.
  { min_qty: 1.2, par_qty: 2.2, qty: 1.2, order: 1, low: true },
  { min_qty: 0, par_qty: null, qty: -3, order: 3, low: false },
])("of $qty left, at a level of $min_qty, $order are ordered", ({ order, low, ...item }) => {
  expect(suggestedOrderQty(item)).toBe(order);
  expect(isLowStock(item)).toBe(low);
});

test("a written name finds the item of that name before one that only resembles it", () => {
  const items = ["Basmati rice", "Milk", "Milk powder", "Rice"].map((name) => ({ name }));
  expect(matchByName(" RICE ", items)?.name).toBe("Rice");
  // Both "Milk" and "Milk powder" are held by this text, and the earlier item wins.
  expect(matchByName("milk powder 1kg", items)?.name).toBe("Milk");
  expect(matchByName("  ", items)).toBeUndefined();
});

test("items lie with their category, their supplier or the rest", () => {
  const item = (name: string, category: string | null, supplier_id: string | null = null) =>
    ({ name, category, supplier_id }) as StockItem;
  const suppliers = [{ id: "d", name: "Dairy" }] as Supplier[];
  // Butter's category is trimmed and Milk takes the name of supplier "d", so both meet under
  // "Dairy". The supplier "gone" isn't in the list, which leaves Cups to the rest.
  const items = [item("Butter", " Dairy "), item("Cups", null, "gone"), item("Milk", null, "d")];
  const groups = groupStock(items, suppliers);
  expect(groups.map(({ title, items }) => [title, items.length])).toEqual([
    ["Dairy", 2],
    ["General Stock", 1],
  ]);
});

test("an order is a message that a supplier can read", () => {
  const lines = [{ qty_ordered: 2.5, item: { name: "Rice", unit: "kg" } }];
  expect(purchaseOrderText("Corner", "Asha", lines)).toBe(
    "Hello Asha, order from Corner:\n• 2.5 kg Rice\nThank you!",
  );
});
