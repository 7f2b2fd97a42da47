/*
 * Checks how cart lines merge, are capped and disappear, and how reconcileCart follows a changed
 * menu. The carts are opened without a name, so nothing is stored and each test starts empty.
 * reconcileCart returns new lines and leaves the cart alone, so one cart can be compared with
 * several menus.
 */
import { expect, test } from "vitest";
import { countItems, estimatedTotal, openCart, reconcileCart } from "./cart";
import type { GuestDish } from "./dishes";

const dish = (id: string, more: Partial<GuestDish> = {}) =>
  ({ id, name: id, price: 100, available: true, groups: [], ...more }) as unknown as GuestDish;
/**
 * The ids sort in the opposite order to the names, so the key has to sort them for both orders to
 * match.
 */
const cheese = { id: "b", name: "Cheese", price_delta: 20.5 };
const chilli = { id: "a", name: "Chilli", price_delta: 0 };

test("the same dish with the same options and note is one line, whatever the order of choosing", () => {
  const pizza = dish("pizza");
  const cart = openCart({ mostPerLine: 20 });
  const quantities = () => cart.getLines().map(({ qty }) => qty);
  cart.add(pizza, [cheese, chilli], 15);
  cart.add(pizza, [chilli, cheese], 15);
  cart.add(pizza, [chilli, cheese], 1, "well done");
  // 15 and 15 make 30, capped at 20; the note makes a line of its own.
  expect(quantities()).toEqual([20, 1]);
  expect(countItems(cart.getLines())).toBe(21);
  // 20 at 120.5 are 2410, and one more makes 2530.5.
  expect(estimatedTotal(cart.getLines(), "INR")).toBe(2530.5);

  // Soup is not in the cart, so nothing happens; pizza loses its newest line, the one with the
  // note.
  cart.takeOne("soup");
  cart.takeOne("pizza");
  expect(quantities()).toEqual([20]);
});

test("options follow the menu too: at today's price, or the dish goes with them", () => {
  const pizza = (...options: { id: string; name: string; price_delta: number }[]) =>
    dish("pizza", { groups: [{ id: "g", name: "Toppings", min: 0, max: 0, options }] });
  const cart = openCart();
  cart.add(pizza(cheese), [cheese]);
  const dearer = reconcileCart(cart.getLines(), [pizza({ ...cheese, price_delta: 30 })]);
  expect(estimatedTotal(dearer.lines, "INR")).toBe(130);
  // The line goes as a whole, not just its cheese.
  expect(reconcileCart(cart.getLines(), [pizza(chilli)]).lines).toEqual([]);
});

// In the third case a price changes too, but the notice of the removal takes precedence.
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
  const cart = openCart();
  cart.add(dish("a"));
  cart.add(dish("b"));
  const followed = reconcileCart(cart.getLines(), menu);
  expect(followed.lines.map(({ item }) => item.id)).toEqual(left);
  expect(followed.notice).toBe(notice);
});
