/*
 * Keeps a guest's cart as an immutable list of lines. The functions on lines are pure: they take a
 * list and give back a list, and they return the same array where nothing changes. `openCart`
 * holds the current list for one table, stores it in the tab's session storage and tells its
 * subscribers. Callers compute the next list with the pure functions and hand it to `change`,
 * which compares by identity.
 */
import { modeStorageKey } from "../../core/backend/app-mode";
import { roundMoney } from "../../core/money";
import type { DishOption, GuestDish } from "./queries";

export type CartLine = {
  key: string;
  item: GuestDish;
  qty: number;
  mods: DishOption[];
  note: string;
};
type Lines = readonly CartLine[];

export const MOST_PER_LINE = 20;

/**
 * Sorting the ids makes the key independent of the order of choosing: options b and a on "pizza"
 * without a note give "pizza|a,b|". A different note makes a different key, and so a separate
 * line.
 */
export function guestCartLineKey(dishId: string, mods: readonly DishOption[], note: string) {
  const options = mods.map(({ id }) => id).sort();
  return `${dishId}|${options.join(",")}|${note}`;
}

export function guestCartUnitPrice({ item, mods }: Pick<CartLine, "item" | "mods">): number {
  // With `??`, a happy hour price of 0 counts as a price; only a missing one falls back to the
  // normal price.
  const price = item.happy_hour_price ?? item.price;
  // Options may lower the price, but not below 0. At a happy hour price of 80, an option of 20.5
  // gives 100.5.
  return roundMoney(
    Math.max(
      0,
      mods.reduce((sum, { price_delta }) => sum + price_delta, price),
    ),
  );
}

export const lineTotal = (line: CartLine) => roundMoney(guestCartUnitPrice(line) * line.qty);
export const countItems = (lines: Lines) => lines.reduce((count, { qty }) => count + qty, 0);
export const estimatedTotal = (lines: Lines) =>
  roundMoney(lines.reduce((sum, line) => sum + guestCartUnitPrice(line) * line.qty, 0));

export function addToCart(
  lines: Lines,
  item: GuestDish,
  mods: DishOption[] = [],
  qty = 1,
  note = "",
): Lines {
  const key = guestCartLineKey(item.id, mods, note);
  const line = lines.find((line) => line.key === key);
  // A repeated choice goes through `withQuantity`, so the limit applies to the sum: 15 + 15 gives
  // 20.
  if (line) return withQuantity(lines, key, line.qty + qty);
  return [...lines, { key, item, qty, mods, note }];
}

/** A line without a quantity leaves the cart. */
export function withQuantity(lines: Lines, key: string, qty: number): Lines {
  if (qty < 1) return lines.filter((line) => line.key !== key);
  return lines.map((line) =>
    line.key === key ? { ...line, qty: Math.min(MOST_PER_LINE, qty) } : line,
  );
}

export function withOneLess(lines: Lines, dishId: string): Lines {
  // Several lines can hold the same dish with other options or notes; the one added last gives way
  // first.
  const last = lines.findLast(({ item }) => item.id === dishId);
  return last ? withQuantity(lines, last.key, last.qty - 1) : lines;
}

/** Follows the menu: what can't be had any more leaves the cart, and prices are today's. */
export function reconcileCart(lines: Lines, menu: readonly GuestDish[]) {
  const dishes = new Map(menu.map((dish) => [dish.id, dish]));
  const kept = lines.flatMap((line) => {
    const item = dishes.get(line.item.id);
    const options = item?.groups.flatMap(({ options }) => options) ?? [];
    // An option that left the menu becomes an empty list and vanishes here, so the comparison of
    // lengths below notices the loss and drops the line.
    const mods = line.mods.flatMap(({ id }) => options.find((option) => option.id === id) ?? []);
    return item?.available && mods.length === line.mods.length ? [{ ...line, item, mods }] : [];
  });
  // Counts lines, not portions: one line of 20 pizzas is one item in the notice.
  const removed = lines.length - kept.length;
  const isRepriced = kept.some((line) => {
    // The key survives the update, so it still leads to the line with its earlier price.
    const before = lines.find(({ key }) => key === line.key);
    return before && guestCartUnitPrice(before) !== guestCartUnitPrice(line);
  });
  // A removal outranks a new price, since only one notice is returned.
  if (removed > 0) {
    const what =
      removed === 1
        ? "1 item in your order is no longer available and was removed"
        : `${removed} items in your order are no longer available and were removed`;
    return { lines: kept, notice: what };
  }
  if (isRepriced) return { lines: kept, notice: "Prices in your order were updated (Happy Hour)" };
  // The array that came in goes back, so passing it to `change` neither writes nor notifies.
  return { lines };
}

/** The cart of one table, kept for as long as the phone's tab is open. */
export function openCart(token: string) {
  const storageKey = modeStorageKey(`cart:${token}`);
  const listeners = new Set<() => void>();
  // `read` needs `storageKey`, so this has to come after it.
  let lines = read();

  function read(): Lines {
    try {
      const stored = JSON.parse(sessionStorage.getItem(storageKey) ?? "[]");
      // Anything stored that isn't a list counts as an empty cart; the lines themselves aren't
      // checked.
      return Array.isArray(stored) ? stored : [];
    } catch {
      return [];
    }
  }

  return {
    getLines: () => lines,
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    change(next: Lines) {
      if (next === lines) return;
      // Set before storing and notifying, so a listener that calls `getLines` sees the new lines
      // even if storage fails.
      lines = next;
      try {
        sessionStorage.setItem(storageKey, JSON.stringify(lines));
      } catch {
        // Without storage the cart lasts as long as the page.
      }
      for (const listener of listeners) listener();
    },
  };
}

export type Cart = ReturnType<typeof openCart>;
