import { createContext, use, useSyncExternalStore } from "react";
import { type Cart, countDish } from "./cart";
import type { DishOption, GuestDish } from "./dishes";

export type Money = (amount: number) => string;

type GuestMenu = {
  cart: Cart;
  currency: string;
  money: Money;
  canOrder: boolean;
  /** Its guests decide alone at home: cards have a button to add a dish at once. */
  isStore?: boolean;
  /** Opens the dish with its pictures, options and note. */
  openDish: (dish: GuestDish) => void;
  addDish: (dish: GuestDish, mods?: DishOption[], qty?: number, note?: string) => void;
};

/** What the rows and cards of a menu need of the page around them. */
export const GuestMenuContext = createContext<GuestMenu | null>(null);

export function useGuestMenu() {
  const value = use(GuestMenuContext);
  if (!value) throw new Error("This belongs on a guest's page");
  return value;
}

/** How much of a dish is in the cart. Hundreds of rows ask, and only the one that changed is drawn again. */
export function useDishQuantity(dishId: string): number {
  const { cart } = useGuestMenu();
  return useSyncExternalStore(cart.subscribe, () => countDish(cart.getLines(), dishId));
}
