import type { Json } from "../../../backend/schema";
import { readAllergens } from "../../core/allergens";
import { type DietClass, dietClassFromTags } from "../dish";
import { composeDishDescription, parseDishTranslations, type Translations } from "../dish/text";
import type { Dish } from "../menu-data";
import { type MediaState, openMedia } from "./media-state";

/** A dish as it is typed in; it becomes a record only when it is saved. */
export type DishForm = {
  name: string;
  price: string;
  categoryId: string | null;
  taxRateId: string;
  station: string;
  prepMinutes: string;
  stockQty: string;
  itemNumber: string;
  description: string;
  translations: Translations;
  available: boolean;
  /** Null until somebody says what it is: a wrong mark is worse than none. */
  diet: DietClass | null;
  spice: number | null;
  allergens: string[];
  media: MediaState;
  /** The ids of the extras groups offered with it. */
  extras: string[];
};

export type RecipeLine = { stockItemId: string; qty: string };

/** A new dish is one without an id. */
export type DishStart = Partial<Dish>;

const text = (value: unknown) => String(value ?? "");
const number = (value: string) => (value.trim() === "" ? null : Number(value));

export function openDishForm(dish: DishStart, extras: string[], stationCode = "kitchen"): DishForm {
  const { base, translations } = parseDishTranslations(dish);
  return {
    name: text(dish.name),
    price: text(dish.price),
    categoryId: dish.category_id ?? null,
    taxRateId: text(dish.tax_rate_id),
    station: dish.station || stationCode,
    prepMinutes: text(dish.prep_minutes),
    stockQty: text(dish.stock_qty),
    itemNumber: text(dish.item_number),
    description: base,
    translations,
    available: dish.available ?? true,
    diet: dietClassFromTags(dish.diet_labels),
    spice: dish.spice_level ?? null,
    allergens: readAllergens(dish.allergens ?? []),
    media: openMedia(dish),
    extras,
  };
}

export function dishRecord(form: DishForm) {
  const { photos, videos, cover } = form.media;
  return {
    name: form.name.trim(),
    price: number(form.price),
    category_id: form.categoryId,
    tax_rate_id: form.taxRateId || null,
    station: form.station,
    prep_minutes: number(form.prepMinutes),
    stock_qty: number(form.stockQty),
    item_number: form.itemNumber.trim() || null,
    description: composeDishDescription(form.description.trim(), form.translations) || null,
    available: form.available,
    image_path: cover ?? photos[0] ?? videos[0] ?? null,
    images: photos,
    videos,
    diet_labels: form.diet ? [form.diet as string] : [],
    allergens: form.allergens,
    spice_level: form.spice,
  } satisfies Record<string, Json>;
}

/**
 * Only what differs from the dish as it was opened. The rest is not written: it may have changed meanwhile,
 * as the portions in stock do with every order. What was `tried` may have been stored, though no answer came.
 */
export function dishChanges(
  dish: DishStart,
  form: DishForm,
  tried?: DishForm,
): Record<string, Json> {
  const record = dishRecord(form);
  if (!dish.id) return record;
  const uncertain = tried ? Object.keys(dishChanges(dish, tried)) : [];
  // Imported dishes say it in words of their own, such as "chicken". They stay until somebody chooses.
  if (dietClassFromTags(dish.diet_labels) === form.diet)
    record.diet_labels = dish.diet_labels ?? [];
  const plain = (value: unknown) =>
    JSON.stringify(Array.isArray(value) && !value.length ? null : (value ?? null));
  return Object.fromEntries(
    Object.entries(record).filter(
      ([key, value]) => uncertain.includes(key) || plain(value) !== plain(dish[key as keyof Dish]),
    ),
  );
}

export const canBeSaved = ({ name, price }: DishForm) => name.trim() !== "" && price.trim() !== "";

/** What is wrong with the numbers that would be written, in a sentence. */
export function dishFault(dish: DishStart, form: DishForm): string | null {
  const { price, prep_minutes, stock_qty } = dishChanges(dish, form);
  const isCount = (value: Json | undefined) => value == null || /^\d+$/.test(String(value));
  if (Number(price ?? 0) < 0) return "The price can't be below 0.";
  if (!isCount(prep_minutes)) return "The prep time is a whole number of minutes.";
  if (!isCount(stock_qty)) return "Portions in stock are counted in whole numbers from 0.";
  return null;
}

export const recipeFault = (recipe: readonly RecipeLine[] = []) =>
  recipe.some(({ qty }) => Number(qty) < 0) ? "A recipe can't use less than nothing." : null;
