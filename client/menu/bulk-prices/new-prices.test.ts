/*
 * Runs newPrices on one dish at a time: a percentage up and down, a cut that stops at 0, and a
 * fractional amount.
 */
import { expect, test } from "vitest";
import { newPrices } from "./new-prices";

test.each([
  ["percent", 10, 99.99, 109.99, 10],
  ["percent", -10, 99.99, 89.99, -10],
  ["fixed", -5, 3, 0, -3],
  ["fixed", 1.5, 0.1, 1.6, 1.5],
] as const)("%s %d on %d gives %d", (kind, value, price, next, delta) => {
  const [change] = newPrices([{ id: "1", name: "Tea", price }], kind, value);
  expect(change).toMatchObject({ old: price, new: next, delta });
});
