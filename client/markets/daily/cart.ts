import { useEffect, useState } from "react";
import { modeStorageKey } from "../../core/backend/app-mode";
import { newId } from "../../core/new-id";
import { isPlainObject } from "../../core/plain-object";

/** Quantities by the product's id. */
export type GroceryCart = Record<string, number>;

const groceryCartKey = (userId: string | null | undefined) =>
  modeStorageKey(`dizodad_grocery_cart_${userId || "guest"}`);

export function readGroceryCart(key: string): GroceryCart {
  try {
    const stored: unknown = JSON.parse(sessionStorage.getItem(key) ?? "{}");
    if (!isPlainObject(stored)) return {};
    return Object.fromEntries(
      Object.entries(stored).filter(
        (entry): entry is [string, number] => typeof entry[1] === "number" && entry[1] > 0,
      ),
    );
  } catch {
    return {};
  }
}

/** The cart of whoever is signed in, or the visitors' own. It lasts as long as the browser's tab. */
export function useGroceryCart(userId: string | undefined) {
  const key = groceryCartKey(userId);
  const [kept, setKept] = useState(() => ({ key, cart: readGroceryCart(key) }));
  // Read before anything is written: the cart that was open belongs to somebody else.
  const current = kept.key === key ? kept : { key, cart: readGroceryCart(key) };
  if (current !== kept) setKept(current);

  useEffect(() => keep(current.key, current.cart), [current]);

  const change = (next: (cart: GroceryCart) => GroceryCart) =>
    setKept((before) => ({ key: before.key, cart: next(before.cart) }));
  return {
    cart: current.cart,
    setQuantity: (productId: string, quantity: number) =>
      change((cart) => {
        const { [productId]: _, ...others } = cart;
        // What is in the cart keeps its place.
        return quantity > 0 ? { ...cart, [productId]: Math.round(quantity * 1000) / 1000 } : others;
      }),
    empty: () => {
      // At once: who empties it leaves the page with the same tap.
      keep(key, {});
      keep(checkoutKey(key), {});
      change(() => ({}));
    },
  };
}

const checkoutKey = (cartKey: string) => `${cartKey}:checkout`;
const REMEMBERED_MS = 2 * 3_600_000;

/**
 * Names a cart to the server, which places it once however often it is sent: after a lost answer, or when the phone
 * has reloaded the page while its owner paid in another app. Another cart, or the same one tomorrow, is a new order.
 */
export function checkoutIdFor(userId: string, cart: GroceryCart, now = Date.now()): string {
  const key = checkoutKey(groceryCartKey(userId));
  const content = JSON.stringify(cart);
  const last = readKept(key);
  if (last.content === content && Number(last.until) > now) return String(last.id);
  const id = newId();
  keep(key, { id, content, until: now + REMEMBERED_MS });
  return id;
}

function readKept(key: string): Record<string, unknown> {
  try {
    const kept: unknown = JSON.parse(sessionStorage.getItem(key) ?? "{}");
    return isPlainObject(kept) ? kept : {};
  } catch {
    return {};
  }
}

function keep(key: string, value: object) {
  try {
    sessionStorage.setItem(key, JSON.stringify(value));
  } catch {
    // Without storage it lasts as long as the page.
  }
}
