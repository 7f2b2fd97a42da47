import { createContext, use, useSyncExternalStore } from "react";
import type { OrderLine } from "../order/lines";

/** How many of each dish are on the order. Each dish listens for itself, so a tap draws one anew, not hundreds. */
export function createQuantities() {
  let counts: ReadonlyMap<string, number> = new Map();
  const listeners = new Set<() => void>();
  return {
    of: (dishId: string) => counts.get(dishId) ?? 0,
    set(live: readonly OrderLine[]) {
      const next = new Map<string, number>();
      for (const { menu_item_id: dish, qty } of live) {
        if (dish) next.set(dish, (next.get(dish) ?? 0) + qty);
      }
      counts = next;
      for (const listener of listeners) listener();
    },
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
export type Quantities = ReturnType<typeof createQuantities>;

const nothing = createQuantities();
export const QuantitiesContext = createContext<Quantities>(nothing);

export function useQuantityOnOrder(dishId: string): number {
  const quantities = use(QuantitiesContext);
  return useSyncExternalStore(quantities.subscribe, () => quantities.of(dishId));
}
