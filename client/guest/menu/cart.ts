import { useSyncExternalStore } from "react";
import { modeStorageKey } from "../../core/backend/app-mode";
import { roundMoney } from "../../core/money";
import { type TaxRules, withTax } from "../../core/taxes";
import type { DishOption, GuestDish } from "./dishes";

export type CartLine = {
  key: string;
  item: GuestDish;
  qty: number;
  mods: DishOption[];
  note: string;
};
type Lines = readonly CartLine[];

export function guestCartLineKey(dishId: string, mods: readonly DishOption[], note: string) {
  const options = mods.map(({ id }) => id).sort();
  return `${dishId}|${options.join(",")}|${note}`;
}

export function guestCartUnitPrice({ item, mods }: Pick<CartLine, "item" | "mods">): number {
  const price = item.happy_hour_price ?? item.price;
  return roundMoney(
    Math.max(
      0,
      mods.reduce((sum, { price_delta }) => sum + price_delta, price),
    ),
  );
}

export const lineTotal = (line: CartLine) => roundMoney(guestCartUnitPrice(line) * line.qty);
export const countItems = (lines: Lines) => lines.reduce((count, { qty }) => count + qty, 0);
export const countDish = (lines: Lines, dishId: string) =>
  countItems(lines.filter(({ item }) => item.id === dishId));
export const estimatedTotal = (lines: Lines) =>
  roundMoney(lines.reduce((sum, line) => sum + guestCartUnitPrice(line) * line.qty, 0));

/** What the dishes cost, line by line as the server counts. It has the last word. */
export function taxedTotals(lines: Lines, rules: TaxRules) {
  const taxed = lines.map((line) => withTax(lineTotal(line), line.item.tax_rate ?? 0, rules));
  const sum = (part: "net" | "tax" | "total") =>
    roundMoney(taxed.reduce((sum, line) => sum + line[part], 0));
  return { net: sum("net"), tax: sum("tax"), total: sum("total") };
}

/** As servers take an order. They set the prices; ours only tell what the guest was shown. */
export const orderedItems = (lines: Lines) =>
  lines.map(({ item, qty, mods, note }) => ({
    menu_item_id: item.id,
    qty,
    modifier_ids: mods.map(({ id }) => id),
    note: note || null,
    price: guestCartUnitPrice({ item, mods }),
  }));

/** Follows the menu: what can't be had any more leaves the cart, and prices are today's. */
export function reconcileCart(lines: Lines, menu: readonly GuestDish[]) {
  const dishes = new Map(menu.map((dish) => [dish.id, dish]));
  const kept = lines.flatMap((line) => {
    const item = dishes.get(line.item.id);
    const options = item?.groups.flatMap(({ options }) => options) ?? [];
    const mods = line.mods.flatMap(({ id }) => options.find((option) => option.id === id) ?? []);
    return item?.available && mods.length === line.mods.length ? [{ ...line, item, mods }] : [];
  });
  const removed = lines.length - kept.length;
  const isRepriced = kept.some((line) => {
    const before = lines.find(({ key }) => key === line.key);
    return before && guestCartUnitPrice(before) !== guestCartUnitPrice(line);
  });
  if (removed > 0) {
    const what =
      removed === 1
        ? "1 item in your order is no longer available and was removed"
        : `${removed} items in your order are no longer available and were removed`;
    return { lines: kept, notice: what };
  }
  if (isRepriced) return { lines: kept, notice: "Prices in your order were updated (Happy Hour)" };
  return { lines };
}

type Rules = {
  /** Under this name the cart outlives a reload of the tab. Without one it is as old as the page. */
  name?: string;
  mostPerLine?: number;
};

export function openCart({ name, mostPerLine = Number.POSITIVE_INFINITY }: Rules = {}) {
  let storageKey = name && modeStorageKey(`cart:${name}`);
  const listeners = new Set<() => void>();
  let lines = storageKey ? readStored(storageKey) : [];

  function change(next: Lines) {
    lines = next;
    try {
      if (storageKey) sessionStorage.setItem(storageKey, JSON.stringify(lines));
    } catch {
      // Without storage the cart lasts as long as the page.
    }
    for (const listener of listeners) listener();
  }
  function rename(next: string) {
    if (storageKey) sessionStorage.removeItem(storageKey);
    storageKey = modeStorageKey(`cart:${next}`);
    change(lines);
  }
  /** A line without a quantity leaves the cart. */
  function setQuantity(key: string, wanted: number) {
    const qty = Math.min(mostPerLine, wanted);
    const others = lines.filter((line) => line.key !== key);
    change(qty < 1 ? others : lines.map((line) => (line.key === key ? { ...line, qty } : line)));
  }

  return {
    mostPerLine,
    getLines: () => lines,
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    add(item: GuestDish, mods: DishOption[] = [], qty = 1, note = "") {
      const key = guestCartLineKey(item.id, mods, note);
      const line = lines.find((line) => line.key === key);
      if (line) setQuantity(key, line.qty + qty);
      else change([...lines, { key, item, qty, mods, note }]);
    },
    setQuantity,
    /** One less of the line that was added last. */
    takeOne(dishId: string) {
      const last = lines.findLast(({ item }) => item.id === dishId);
      if (last) setQuantity(last.key, last.qty - 1);
    },
    replace: change,
    rename,
    clear: () => change([]),
  };
}

export type Cart = ReturnType<typeof openCart>;

function readStored(storageKey: string): Lines {
  try {
    const stored = JSON.parse(sessionStorage.getItem(storageKey) ?? "[]");
    return Array.isArray(stored) ? stored : [];
  } catch {
    return [];
  }
}

export const useCartLines = (cart: Cart) => useSyncExternalStore(cart.subscribe, cart.getLines);
