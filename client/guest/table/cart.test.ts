/*
 * Checks the cart's pure functions: equal choices merge into one line, totals add up, one portion
 * can be taken away, and a changed menu is followed. The first test is one story, with the cart
 * passed from call to call, so its steps depend on their order. `openCart` isn't used here, so no
 * storage is needed.
 */
import { expect, test } from "vitest";
import {
  addToCart,
  type CartLine,
  countItems,
  estimatedTotal,
  reconcileCart,
  withOneLess,
} from "./cart";
import type { GuestDish } from "./queries";

const dish = (id: string, more: Partial<GuestDish> = {}) =>
  ({
    id,
    name: id,
    price: 100,
    happy_hour_price: null,
    available: true,
    groups: [],
    ...more,
  }) as GuestDish;
const cheese = { id: "b", name: "Cheese", price_delta: 20.5 };
const chilli = { id: "a", name: "Chilli", price_delta: 0 };

test("the same dish with the same options and note is one line, whatever the order of choosing", () => {
  const pizza = dish("pizza");
  let cart: readonly CartLine[] = addToCart([], pizza, [cheese, chilli], 15);
  cart = addToCart(cart, pizza, [chilli, cheese], 15);
  cart = addToCart(cart, pizza, [chilli, cheese], 1, "well done");
  // 15 + 15 stops at 20, the most a line takes when it grows; the note gives the last pizza a line
  // of its own.
  expect(cart.map(({ qty }) => qty)).toEqual([20, 1]);
  expect(countItems(cart)).toBe(21);
  // One pizza costs 100 + 20.5 + 0 = 120.5, so the lines add up to 20 × 120.5 + 1 × 120.5 =
  // 2530.5.
  expect(estimatedTotal(cart)).toBe(2530.5);

  cart = withOneLess(cart, "pizza");
  // The last pizza line is the one that shrinks: its quantity goes from 1 to 0, and it leaves.
  expect(cart.map(({ qty }) => qty)).toEqual([20]);
  // `toBe` asks for the very same array, by which `change` knows that nothing happened.
  expect(withOneLess(cart, "soup")).toBe(cart);
});

test("options follow the menu too: at today's price, or the dish goes with them", () => {
  const pizza = (...options: { id: string; name: string; price_delta: number }[]) =>
    dish("pizza", { groups: [{ id: "g", name: "Toppings", min: 0, max: 0, options }] });
  const cart = addToCart([], pizza(cheese), [cheese]);
  const dearer = reconcileCart(cart, [pizza({ ...cheese, price_delta: 30 })]);
  expect(estimatedTotal(dearer.lines)).toBe(130);
  // The pizza itself is still available, but without its cheese the whole line goes.
  expect(reconcileCart(cart, [pizza(chilli)]).lines).toEqual([]);
});

test.each([
  { menu: [dish("a"), dish("b")], left: ["a", "b"], notice: undefined },
  {
    menu: [dish("a", { happy_hour_price: 80 }), dish("b")],
    left: ["a", "b"],
    notice: "Prices in your order were updated (Happy Hour)",
  },
  {
    menu: [dish("a", { happy_hour_price: 80 }), dish("b", { available: false })],
    left: ["a"],
    notice: "1 item in your order is no longer available and was removed",
  },
  { menu: [], left: [], notice: "2 items in your order are no longer available and were removed" },
])("a cart follows the menu: $notice", ({ menu, left, notice }) => {
  const cart = reconcileCart(addToCart(addToCart([], dish("a")), dish("b")), menu);
  expect(cart.lines.map(({ item }) => item.id)).toEqual(left);
  expect(cart.notice).toBe(notice);
});
