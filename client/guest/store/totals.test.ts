/*
 * Checks the sums of `storeTotals` and the sentences of `checkoutProblem` around their limits.
 * Both tables start from shared base values, and a row names just what it changes and what it
 * expects.
 */
import { expect, test } from "vitest";
import type { GuestDish } from "../menu/dishes";
import { type CheckoutForm, checkoutProblem, storeTotals } from "./totals";

const line = (price: number, qty = 1, tax_rate = 5) => ({
  key: `${price}`,
  item: { price, tax_rate } as GuestDish,
  qty,
  mods: [],
  note: "",
});
const rules = { delivery_fee: 40, free_delivery_above: 500, min_order: 300 };
const india = { currency: "INR", price_includes_tax: true };

// At 499.99 the order is a hundredth short of free delivery and pays 40; two at 250 reach 500
// exactly and pay nothing. `free: 0` switches free delivery off. In the mixed row 52.5 at 5% gives
// 2.63 and at 18% gives 9.45, so tax is 12.08 and the total 105 + 12.08 + 40. Yen have no
// decimals: 33.3 becomes 33.
test.each([
  { lines: [line(499.99)], deliveryFee: 40, total: 539.99 },
  { lines: [line(250, 2)], deliveryFee: 0, total: 500 },
  { lines: [line(500)], free: 0, deliveryFee: 40, total: 540 },
  { lines: [line(105)], place: { price_includes_tax: false }, tax: 5.25, total: 150.25 },
  // Each dish is taxed at its own rate, and rounded as the server does it.
  {
    lines: [line(52.5), line(52.5, 1, 18)],
    place: { price_includes_tax: false },
    tax: 12.08,
    total: 157.08,
  },
  {
    lines: [line(333, 1, 10)],
    place: { price_includes_tax: false, currency: "JPY" },
    tax: 33,
    total: 406,
  },
])("an order of $lines.0.key costs $total", ({ lines, place, free = 500, ...expected }) => {
  const store = {
    restaurant: { ...india, ...place },
    direct_online: { ...rules, free_delivery_above: free },
  };
  // Compares only the fields that a row names, so rows without `tax` leave it unchecked.
  expect(storeTotals(lines, store, true)).toMatchObject(expected);
  expect(storeTotals(lines, store, false).deliveryFee).toBe(0);
});

const form = {
  phone: "+91 98000-00001",
  isDelivery: true,
  address: "12 Lake Road",
} as CheckoutForm;

// 299.99 passes because a gap of one hundredth is tolerated; 299.98 is short by two.
test.each([
  { change: {}, subtotal: 299.99, problem: undefined },
  { change: {}, subtotal: 299.98, problem: "Minimum order amount is 300." },
  { change: { phone: "98 00" }, subtotal: 400, problem: /valid phone number/ },
  { change: { address: " 12 " }, subtotal: 400, problem: /full delivery address/ },
  { change: { address: "", isDelivery: false }, subtotal: 400, problem: undefined },
])("with $change and $subtotal the store says $problem", ({ change, subtotal, problem }) => {
  const said = checkoutProblem({ ...form, ...change }, subtotal, rules, String);
  if (problem) expect(said).toMatch(problem);
  else expect(said).toBeUndefined();
});
