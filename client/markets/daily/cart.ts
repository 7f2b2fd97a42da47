import { useMemo, useSyncExternalStore } from "react";
import { modeStorageKey } from "../../core/backend/app-mode";
import { newId } from "../../core/new-id";
import { isPlainObject } from "../../core/plain-object";

/** Quantities by the product's id. */
export type GroceryCart = Record<string, number>;
type Arrived = {
  checkout_id: string;
  orders: { items?: { product_id: string; quantity: number }[] | null }[];
};

/**
 * What is sent of a cart has a name: the server places it once, however often it comes. The name is as old as the first
 * product, so that a copy of the tab has it too, and lies beside the cart until an answer has come: also while the buyer pays in
 * another app, and his phone loads the page anew.
 */
type Sending = { id: string; isSent: boolean };
type Kept = { cart: GroceryCart; sending?: Sending };

const groceryCartKey = (userId: string | null | undefined) =>
  modeStorageKey(`dizodad_grocery_cart_${userId || "guest"}`);
const checkoutKey = (cartKey: string) => `${cartKey}:checkout`;

export function readGroceryCart(key: string): GroceryCart {
  return Object.fromEntries(
    Object.entries(readKept(key)).filter(
      (entry): entry is [string, number] => typeof entry[1] === "number" && entry[1] > 0,
    ),
  );
}

const rounded = (quantity: number) => Math.round(quantity * 1000) / 1000;

/** The cart of whoever is signed in, or the visitors' own. It lasts as long as the browser's tab. */
export function openGroceryCart(userId: string | undefined) {
  const key = groceryCartKey(userId);
  const listeners = new Set<() => void>();
  const { id, isSent } = readKept(checkoutKey(key));
  let kept: Kept = {
    cart: readGroceryCart(key),
    // Earlier versions kept the name once it was sent.
    sending: typeof id === "string" ? { id, isSent: isSent !== false } : undefined,
  };

  function change(cart: GroceryCart, sending = kept.sending) {
    const isNamed = sending?.isSent || Object.keys(cart).length > 0;
    kept = { cart, sending: isNamed ? (sending ?? { id: newId(), isSent: false }) : undefined };
    keep(key, cart);
    keep(checkoutKey(key), kept.sending ?? {});
    for (const listener of listeners) listener();
  }

  return {
    getKept: () => kept,
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    setQuantity(productId: string, quantity: number) {
      const { [productId]: _, ...others } = kept.cart;
      // What is in the cart keeps its place.
      change(quantity > 0 ? { ...kept.cart, [productId]: rounded(quantity) } : others);
    },
    /** The name under which the cart is sent now. */
    send() {
      const id = kept.sending?.id ?? newId();
      change(kept.cart, { id, isSent: true });
      return id;
    },
    /** Its orders are there: what is still in the cart is another order. False where that was known. */
    hasArrived({ checkout_id, orders }: Arrived) {
      if (kept.sending?.id !== checkout_id) return false;
      const rest = { ...kept.cart };
      for (const { product_id, quantity } of orders.flatMap(({ items }) => items ?? [])) {
        rest[product_id] = rounded((rest[product_id] ?? 0) - quantity);
      }
      kept = { cart: kept.cart };
      change(Object.fromEntries(Object.entries(rest).filter(([, quantity]) => quantity > 0)));
      return true;
    },
  };
}

export type OpenCart = ReturnType<typeof openGroceryCart>;

export function useGroceryCart(userId: string | undefined) {
  const store = useMemo(() => openGroceryCart(userId), [userId]);
  const { cart, sending } = useSyncExternalStore(store.subscribe, store.getKept);
  return { store, cart, sentId: sending?.isSent ? sending.id : undefined };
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
