/**
 * Orders dishes, categories and extras for display. Small comparators build on each other: price
 * or position decides first, then the name, then the id, so that records with different ids never
 * tie and the order does not depend on how the rows arrived. Both sort functions return a new
 * array.
 */
export type SortMode = "az" | "za" | "price_asc" | "price_desc" | "custom";

type Named = { id: string; name: string | null; sort_order?: number | null };
type Priced = Named & { price: number | null };

// Creating one for every comparison would take most of the time of a long list.
const names = new Intl.Collator(undefined, { sensitivity: "base", numeric: true });

/**
 * Null and undefined become empty text, so a record without a name sorts ahead of the named ones.
 */
const text = (value: unknown) => String(value ?? "");

/** As people look names up: Item 2 before Item 10, cafe beside Café. */
export function compareNamesNatural(nameA: unknown, nameB: unknown, idA?: unknown, idB?: unknown) {
  // The collator gives 0 for cafe and Café, and the ids then decide.
  return names.compare(text(nameA).trim(), text(nameB).trim()) || compareIds(text(idA), text(idB));
}

const compareIds = (a: string, b: string) => (a === b ? 0 : a < b ? -1 : 1);

const byName = (a: Named, b: Named) => compareNamesNatural(a.name, b.name, a.id, b.id);
const byPosition = (a: Named, b: Named) => (a.sort_order ?? 0) - (b.sort_order ?? 0);
const byPlace = (a: Named, b: Named) => byPosition(a, b) || byName(a, b);
/**
 * A missing or unreadable price counts as 0: first in price_asc, last in price_desc.
 */
const price = (dish: Priced) => Number(dish.price) || 0;

const DISH_ORDERS: Record<SortMode, (a: Priced, b: Priced) => number> = {
  az: byName,
  // Swapping the arguments turns the id tie-break round as well, so this is the exact reverse of
  // az.
  za: (a, b) => byName(b, a),
  price_asc: (a, b) => price(a) - price(b) || byName(a, b),
  price_desc: (a, b) => price(b) - price(a) || byName(a, b),
  custom: byPlace,
};

export function sortMenuItems<D extends Priced>(dishes: readonly D[], mode: SortMode = "az"): D[] {
  // Copies first, because sort() works in place and the list may belong to the query cache. The
  // fallback covers a mode that is not one of the known ones at run time.
  return [...dishes].sort(DISH_ORDERS[mode] ?? byName);
}

export function sortByNameOrOrder<R extends Named>(
  records: readonly R[],
  mode: SortMode = "az",
): R[] {
  // These records have no price, so every mode but custom means A to Z, "za" included.
  return [...records].sort(mode === "custom" ? byPlace : byName);
}
