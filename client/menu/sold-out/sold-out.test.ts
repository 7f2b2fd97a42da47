/*
 * Checks shortagesOf against a small fixed stock, with each expected shortage written as "line
 * left of ordered".
 */
import { expect, test } from "vitest";
import { shortagesOf } from "./sold-out";

const STOCK: Record<string, { available: boolean; stock_qty: number | null }> = {
  soup: { available: true, stock_qty: null },
  fish: { available: false, stock_qty: null },
  tart: { available: true, stock_qty: 3 },
  // Switched off by hand, whatever was counted.
  cake: { available: false, stock_qty: 5 },
};

// Three tarts for lines of 2, 2 and 1: the first takes 2, the second gets 1 of 2, the third 0 of
// 1. A dish without stock data, like "deleted", is not reported.
test.each([
  { ordered: { soup: 40 }, missing: [] },
  { ordered: { soup: 1, fish: 2 }, missing: ["fish 0 of 2"] },
  { ordered: { tart: 3 }, missing: [] },
  { ordered: { tart: 2, tart2: 2, tart3: 1 }, missing: ["tart2 1 of 2", "tart3 0 of 1"] },
  { ordered: { cake: 1, deleted: 1 }, missing: ["cake 0 of 1"] },
])("of $ordered the kitchen misses $missing", ({ ordered, missing }) => {
  const lines = Object.entries(ordered).map(([id, qty]) => {
    // Dropping the digit makes tart, tart2 and tart3 separate lines of the same dish.
    const dish = id.replace(/\d/, "");
    return { id, menu_item_id: dish, name: dish, qty };
  });
  const found = shortagesOf(lines, (dish) => STOCK[dish]);
  expect(found.map(({ line, left }) => `${line.id} ${left} of ${line.qty}`)).toEqual(missing);
});
