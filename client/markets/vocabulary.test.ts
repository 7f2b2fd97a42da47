/*
 * Checks how a stored cart is read back, damaged contents included, and how the copy status text
 * alternates.
 */
import { expect, test, vi } from "vitest";
import { lastCopyStatusText, nextCopyStatusText, readGroceryCart } from "./vocabulary";

test.each([
  { stored: null, cart: {} },
  { stored: "no json", cart: {} },
  { stored: "[3]", cart: {} },
  { stored: "null", cart: {} },
  { stored: '{"a":2,"b":0,"c":-1,"d":"3","e":0.5,"f":null}', cart: { a: 2, e: 0.5 } },
])("a stored cart $stored holds $cart", ({ stored, cart }) => {
  // A stub with getItem alone is enough, because readGroceryCart calls nothing else on the
  // storage.
  vi.stubGlobal("sessionStorage", { getItem: () => stored });
  expect(readGroceryCart("cart")).toEqual(cart);
  vi.unstubAllGlobals();
});

test("copying again and again changes the text each time", () => {
  // Relies on lastCopyStatusText still being empty, as the module creates it.
  const said = [true, true, true, false].map((ok) => nextCopyStatusText(lastCopyStatusText, ok));
  expect(said).toEqual(["Copied", "Copied\u00a0", "Copied", "Copy failed"]);
});
