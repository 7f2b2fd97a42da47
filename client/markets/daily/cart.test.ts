import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { checkoutIdFor, readGroceryCart } from "./cart";

const HOUR = 3_600_000;

beforeEach(() => {
  const kept = new Map<string, string>();
  vi.stubGlobal("sessionStorage", {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => kept.set(key, value),
  });
});
afterEach(() => vi.unstubAllGlobals());

test("a cart is the same checkout until it changes, or its day is over", () => {
  const first = checkoutIdFor("ann", { rice: 2 }, 0);
  expect(checkoutIdFor("ann", { rice: 2 }, HOUR)).toBe(first);
  expect(checkoutIdFor("ben", { rice: 2 }, HOUR)).not.toBe(first);
  expect(checkoutIdFor("ann", { rice: 2 }, 3 * HOUR)).not.toBe(first);
  expect(checkoutIdFor("ann", { rice: 3 }, HOUR)).not.toBe(first);
});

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
