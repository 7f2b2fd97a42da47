import { useEffect, useState } from "react";
import { newId } from "../../core/new-id";
import { type GroceryCart, groceryCartKey, readGroceryCart } from "../vocabulary";

type Kept = {
  key: string;
  cart: GroceryCart;
  /** Names this very cart to the server, which places it once however often it is sent. */
  checkoutId: string;
};

const read = (key: string): Kept => ({ key, cart: readGroceryCart(key), checkoutId: newId() });

/** The cart of whoever is signed in, or the visitors' own. It lasts as long as the browser's tab. */
export function useGroceryCart(userId: string | undefined) {
  const key = groceryCartKey(userId);
  const [kept, setKept] = useState(() => read(key));
  // Read before anything is written: the cart that was open belongs to somebody else.
  const current = kept.key === key ? kept : read(key);
  if (current !== kept) setKept(current);

  useEffect(() => {
    try {
      sessionStorage.setItem(current.key, JSON.stringify(current.cart));
    } catch {
      // Without storage the cart lasts as long as the page.
    }
  }, [current]);

  const change = (next: (cart: GroceryCart) => GroceryCart) =>
    setKept((before) => ({ key: before.key, cart: next(before.cart), checkoutId: newId() }));
  return {
    cart: current.cart,
    checkoutId: current.checkoutId,
    setQuantity: (productId: string, quantity: number) =>
      change((cart) => {
        const { [productId]: _, ...others } = cart;
        // What is in the cart keeps its place.
        return quantity > 0 ? { ...cart, [productId]: Math.round(quantity * 1000) / 1000 } : others;
      }),
    empty: () => change(() => ({})),
  };
}
