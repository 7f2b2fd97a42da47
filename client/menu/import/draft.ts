import type { Json } from "../../../backend/schema";
import { type AllergenId, isAllergen } from "../../core/allergens";
import { newId } from "../../core/new-id";
import { readNumber } from "../../core/read-number";
import { type DietClass, dietClassFromTags } from "../dish";
import { composeDishDescription, parseDishTranslations, type Translations } from "../dish/text";
import type { Dish, MenuCategory } from "../menu-data";

/** A dish as a spreadsheet or a paper menu has it. What the source doesn't say is empty, and is never written. */
export type MenuImportRow = {
  /** A new dish gets it: a second attempt then finds what the first has saved. */
  id: string;
  included: boolean;
  itemNumber: string;
  name: string;
  categoryName: string;
  price: string;
  station: string | null;
  available: boolean;
  stockQty: number | null;
  prepMinutes: number | null;
  /** Null where nothing is said of them, which doesn't say that there are none. */
  allergens: readonly string[] | null;
  diet: DietClass | null;
  spice: number | null;
  description: string;
  translations: Translations;
  /** What the AI found out or guessed, and nobody has printed or typed. */
  researched: readonly ResearchedField[];
};
export const RESEARCHED_FIELDS = [
  ...(["categoryName", "description", "diet", "spice", "allergens", "station"] as const),
];
export type ResearchedField = (typeof RESEARCHED_FIELDS)[number];

export const UNCATEGORISED = "Uncategorised";

export const newRow = (said: Partial<MenuImportRow>): MenuImportRow => ({
  id: newId(),
  included: true,
  itemNumber: "",
  name: "",
  categoryName: "",
  price: "",
  station: null,
  available: true,
  stockQty: null,
  prepMinutes: null,
  allergens: null,
  diet: null,
  spice: null,
  description: "",
  translations: {},
  researched: [],
  ...said,
});

const key = (text: string | null | undefined) => (text ?? "").trim().toLowerCase();

function dishesBy(word: (dish: Dish) => string | null, dishes: readonly Dish[]) {
  const groups = new Map<string, Dish[]>();
  for (const dish of dishes) {
    const group = groups.get(key(word(dish)));
    if (group) group.push(dish);
    else groups.set(key(word(dish)), [dish]);
  }
  return groups;
}

/**
 * The dish on the menu that each row stands for: by number, else by name. One dish is taken once, so that two
 * rows called "Cola" stay two dishes when the same list is read again.
 */
export function findExistingDishes(
  rows: readonly MenuImportRow[],
  dishes: readonly Dish[],
  categories: readonly MenuCategory[],
): (Dish | undefined)[] {
  const ids = new Map(dishes.map((dish) => [dish.id, dish]));
  const numbers = dishesBy(({ item_number }) => item_number, dishes);
  const names = dishesBy(({ name }) => name, dishes);
  const categoryNames = new Map(categories.map(({ id, name }) => [id, key(name)]));
  const taken = new Set<Dish>();

  return rows.map((row) => {
    const isFree = (dish: Dish) => !taken.has(dish);
    const sameNumber = key(row.itemNumber) ? numbers.get(key(row.itemNumber)) : undefined;
    const sameName = key(row.name) ? names.get(key(row.name))?.filter(isFree) : undefined;
    const likeness = ({ category_id, price }: Dish) =>
      Number(categoryNames.get(category_id ?? "") === key(row.categoryName)) * 2 +
      Number(price === readNumber(row.price));
    const dish =
      ids.get(row.id) ??
      sameNumber?.find(isFree) ??
      sameName?.toSorted((a, b) => likeness(b) - likeness(a))[0];
    if (dish) taken.add(dish);
    return dish;
  });
}

/** What somebody types is no research any more. */
export const changedRow = (row: MenuImportRow, change: Partial<MenuImportRow>): MenuImportRow => ({
  ...row,
  ...change,
  researched: row.researched.filter((field) => !(field in change)),
});

/** Research fills the gaps of a dish on the menu. What people have entered there stays, above all its allergens. */
export function withoutNeedlessResearch(row: MenuImportRow, dish?: Dish): MenuImportRow {
  if (!dish || row.researched.length === 0) return row;
  const known: Record<ResearchedField, boolean> = {
    categoryName: dish.category_id !== null,
    description: parseDishTranslations(dish).base !== "",
    diet: dish.diet_labels.length > 0,
    spice: dish.spice_level !== null,
    allergens: dish.allergens.length > 0,
    station: true,
  };
  const needless = row.researched.filter((field) => known[field]);
  const blank = newRow({});
  return { ...row, ...Object.fromEntries(needless.map((field) => [field, blank[field]])) };
}

/** What somebody has said that words of the file stand for. Null is no allergen. */
export type WordMeanings = ReadonlyMap<string, AllergenId | null>;

/** The words that name no allergen of ours, with the number of their dishes. */
export function unknownWords(rows: readonly MenuImportRow[]): [string, number][] {
  const words = new Map<string, number>();
  for (const word of rows.flatMap(({ allergens }) => allergens ?? [])) {
    if (!isAllergen(word)) words.set(word, (words.get(word) ?? 0) + 1);
  }
  return [...words];
}

export function withMeanings(row: MenuImportRow, meanings: WordMeanings, dish?: Dish) {
  const meant = (words: readonly string[]) => [
    ...new Set(words.flatMap((word) => (meanings.has(word) ? (meanings.get(word) ?? []) : word))),
  ];
  const named = row.allergens ?? dish?.allergens ?? [];
  if (!named.some((word) => meanings.has(word))) return row;
  // That a word is no allergen doesn't say that the dish has none.
  const allergens = meant(named).length > 0 ? meant(named) : meant(dish?.allergens ?? []);
  return changedRow(row, { allergens });
}

/** Ticked, with a name and a price. A dish that is on the menu already may keep its price. */
export function isSelected({ included, name, price }: MenuImportRow, dish?: Dish): boolean {
  if (!included || !name.trim()) return false;
  return price.trim() ? Number(price) >= 0 : dish !== undefined;
}

/** What saving a row writes: of a dish on the menu, only what the row says differently. */
export function importedDish(row: MenuImportRow, dish: Dish | undefined, category?: string) {
  const stored = parseDishTranslations(dish);
  const description = composeDishDescription(row.description.trim() || stored.base, {
    ...stored.translations,
    ...row.translations,
  });
  const said: Record<string, Json> = {
    name: row.name.trim(),
    price: row.price.trim() ? Number(row.price) : null,
    item_number: row.itemNumber.trim() || null,
    station: row.station,
    // Only people open a dish again that is sold out.
    available: row.available ? null : false,
    stock_qty: row.stockQty,
    prep_minutes: row.prepMinutes,
    allergens: row.allergens && [...row.allergens],
    diet_labels: row.diet && row.diet !== dietClassFromTags(dish?.diet_labels) ? [row.diet] : null,
    spice_level: row.spice,
    description: description || null,
  };
  const changes = Object.entries(said).filter(
    ([column, value]) =>
      value !== null && JSON.stringify(value) !== JSON.stringify(dish?.[column as keyof Dish]),
  );
  return { ...Object.fromEntries(changes), ...(category && { category }) };
}

/** The selected rows as the server takes them; what is on the menu just so already is left out. */
export function importLines(
  rows: readonly MenuImportRow[],
  existing: readonly (Dish | undefined)[],
  categories: readonly MenuCategory[],
) {
  // Starters and starters are one category, written as it was first.
  const names = new Map(categories.map(({ name }) => [key(name), name]));
  const ids = new Map(categories.map(({ id, name }) => [key(name), id]));
  return rows.flatMap((read, place) => {
    const dish = existing[place];
    const row = withoutNeedlessResearch(read, dish);
    if (!isSelected(row, dish)) return [];
    const wanted = key(row.categoryName);
    const isNamed = wanted !== "" && (wanted !== key(UNCATEGORISED) || ids.has(wanted));
    if (isNamed && !names.has(wanted)) names.set(wanted, row.categoryName.trim());
    const isMoved = isNamed && (!dish || dish.category_id !== ids.get(wanted));
    const changes = importedDish(row, dish, isMoved ? names.get(wanted) : undefined);
    if (dish && Object.keys(changes).length === 0) return [];
    return [{ id: dish?.id ?? row.id, is_new: !dish, ...changes }];
  });
}
