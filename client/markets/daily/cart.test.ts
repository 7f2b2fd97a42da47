/*
 * Feeds readGroceryCart missing, broken and mixed stored texts through a stubbed sessionStorage,
 * and expects only numbers above 0 to survive, fractions included.
 */
import { expect, test, vi } from "vitest";
import { readGroceryCart } from "./cart";

test.each([
  { stored: null, cart: {} },
  { stored: "no json", cart: {} },
  { stored: "[3]", cart: {} },
  { stored: "null", cart: {} },
  { stored: '{"a":2,"b":0,"c":-1,"d":"3","e":0.5,"f":null}', cart: { a: 2, e: 0.5 } },
])("a stored cart $stored holds $cart", ({ stored, cart }) => {
  vi.stubGlobal("sessionStorage", { getItem: () => stored });
  expect(readGroceryCart("cart")).toEqual(cart);
  vi.unstubAllGlobals();
});
