import { createContext, use, useSyncExternalStore } from "react";
import { type Cart, countItems } from "./cart";
import type { Money } from "./menu";
import type { DishOption, GuestDish } from "./queries";

type TableContextValue = {
  cart: Cart;
  money: Money;
  canOrder: boolean;
  /** Opens the dish with its pictures, options and note. */
  openDish: (dish: GuestDish) => void;
  addDish: (dish: GuestDish, mods?: DishOption[], qty?: number, note?: string) => void;
};

export const TableContext = createContext<TableContextValue | null>(null);

export function useTableContext() {
  const value = use(TableContext);
  if (!value) throw new Error("This belongs on a table's page");
  return value;
}

/** How much of a dish is in the cart. Hundreds of rows ask, and only the one that changed is drawn again. */
export function useDishQuantity(dishId: string): number {
  const { cart } = useTableContext();
  return useSyncExternalStore(cart.subscribe, () =>
    countItems(cart.getLines().filter(({ item }) => item.id === dishId)),
  );
}
