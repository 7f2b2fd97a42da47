import { useSyncExternalStore } from "react";
import { modeStorageKey } from "../../core/backend/app-mode";
import { roundMoney } from "../../core/money";
import { newId } from "../../core/new-id";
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

export function guestCartLineKey(
  dishId: string,
  mods: readonly Pick<DishOption, "id">[],
  note: string,
) {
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

/** As the server rounds it: a price can have decimals left from a currency that had cents. */
export const lineTotal = (line: CartLine, currency: string | undefined) =>
  roundMoney(guestCartUnitPrice(line) * line.qty, currency);
export const countItems = (lines: Lines) => lines.reduce((count, { qty }) => count + qty, 0);
export const countDish = (lines: Lines, dishId: string) =>
  countItems(lines.filter(({ item }) => item.id === dishId));
export const estimatedTotal = (lines: Lines, currency: string | undefined) =>
  roundMoney(lines.reduce((sum, line) => sum + lineTotal(line, currency), 0));

/** What the dishes cost, line by line as the server counts. It has the last word. */
export function taxedTotals(lines: Lines, rules: TaxRules) {
  const taxed = lines.map((line) =>
    withTax(lineTotal(line, rules.currency), line.item.tax_rate ?? 0, rules),
  );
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

/** What a server says that it has taken. */
export type ArrivedLine = {
  menu_item_id: string;
  qty: number;
  modifier_ids: string[];
  note: string | null;
};

/** What was added since. */
export function withoutArrived(lines: Lines, arrived: readonly ArrivedLine[]): Lines {
  const counts = new Map<string, number>();
  for (const { menu_item_id, modifier_ids, note, qty } of arrived) {
    const mods = modifier_ids.map((id) => ({ id }));
    const key = guestCartLineKey(menu_item_id, mods, note ?? "");
    counts.set(key, (counts.get(key) ?? 0) + qty);
  }
  return lines
    .map((line) => ({ ...line, qty: line.qty - (counts.get(line.key) ?? 0) }))
    .filter(({ qty }) => qty > 0);
}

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

/**
 * What is sent of a cart has a name: the server takes it once, however often it comes. The name is as old as the first
 * dish, so that a copy of the tab has it too, and lies beside the dishes until an answer has come.
 */
type Sending = { orderKey: string; isSent: boolean };

export function openCart({ name, mostPerLine = Number.POSITIVE_INFINITY }: Rules = {}) {
  let storageKey = name && modeStorageKey(`cart:${name}`);
  const listeners = new Set<() => void>();
  let { lines, sending } = readStored(storageKey);

  function change(next: Lines) {
    lines = next;
    if (lines.length === 0 && !sending?.isSent) sending = undefined;
    else sending ??= { orderKey: newId(), isSent: false };
    try {
      if (storageKey) sessionStorage.setItem(storageKey, JSON.stringify({ lines, sending }));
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
    /** The name under which the cart is sent now. */
    send() {
      const { orderKey } = sending ?? { orderKey: newId() };
      sending = { orderKey, isSent: true };
      change(lines);
      return orderKey;
    },
    /** Of what was sent last, where no answer has come. */
    unansweredKey: () => (sending?.isSent ? sending.orderKey : undefined),
    /** An answer has come: what is still in the cart is another order. False where that was known. */
    hasArrived(orderKey: string, arrived: readonly ArrivedLine[]) {
      if (sending?.orderKey !== orderKey) return false;
      sending = undefined;
      change(withoutArrived(lines, arrived));
      return true;
    },
    clear() {
      sending = undefined;
      change([]);
    },
  };
}

export type Cart = ReturnType<typeof openCart>;

type Stored = { lines: Lines; sending?: Sending };

function readStored(storageKey: string | undefined): Stored {
  try {
    const stored = JSON.parse((storageKey && sessionStorage.getItem(storageKey)) || "[]");
    // Earlier versions kept the dishes alone.
    const { lines, sending }: Stored = Array.isArray(stored) ? { lines: stored } : stored;
    return { lines: Array.isArray(lines) ? lines : [], sending };
  } catch {
    return { lines: [] };
  }
}

export const useCartLines = (cart: Cart) => useSyncExternalStore(cart.subscribe, cart.getLines);
