import { openAllergens, readAllergens } from "../../core/allergens";
import type { Answer } from "../../core/backend/answer";
import { type DietClass, matchesDietFilter } from "../../menu/dish";
import { sortByNameOrOrder, sortMenuItems } from "../../menu/sorting";

/** A restaurant's menu as guests read it: at a table, in the online store and on a terminal. */

type Menu = Answer<"qr_get_state">["menu"];

/** Of their numbers, a `max` of 0 means as many as one likes. */
export type OptionGroup = Menu["items"][number]["groups"][number];
export type DishOption = OptionGroup["options"][number];

export type GuestDish = Menu["items"][number] & {
  /** In percent, where the page itself shows what comes on top of its prices. */
  tax_rate?: number;
};

export type GuestCategory = Menu["categories"][number];

export type DishFilter = {
  category: string;
  search: string;
  diet: DietClass | null;
  hiddenAllergens: readonly string[];
};

export const WHOLE_MENU: DishFilter = {
  category: "all",
  search: "",
  diet: null,
  hiddenAllergens: [],
};

const contains = ({ allergens }: GuestDish, hidden: readonly string[]) =>
  hidden.length > 0 && readAllergens(allergens ?? []).some((allergen) => hidden.includes(allergen));

/** A dish with other words that nobody has explained stays, and says so: one of them may mean what the guest hides. */
export const hasUnclearDish = (dishes: readonly GuestDish[], hidden: readonly string[]) =>
  hidden.length > 0 &&
  dishes.some((dish) => openAllergens(dish.allergens ?? []).length > 0 && !contains(dish, hidden));

export function filterDishes(dishes: readonly GuestDish[], filter: DishFilter): GuestDish[] {
  const words = filter.search.trim().toLowerCase();
  const found = dishes.filter(
    (dish) =>
      (filter.category === "all" || dish.category_id === filter.category) &&
      `${dish.name}\n${dish.description ?? ""}`.toLowerCase().includes(words) &&
      !contains(dish, filter.hiddenAllergens) &&
      matchesDietFilter(dish.diet_labels, filter.diet),
  );
  return sortMenuItems(found);
}

export type DishGroup = Pick<GuestCategory, "id" | "name"> & {
  color: string | null;
  dishes: GuestDish[];
};

/** By category, in the order of their names; what has none comes last. */
export function groupDishes(
  dishes: readonly GuestDish[],
  categories: readonly GuestCategory[],
  nameOfRest = "More Dishes",
): DishGroup[] {
  const groups = sortByNameOrOrder(categories).map(
    (category): DishGroup => ({
      ...category,
      dishes: [],
    }),
  );
  const rest: DishGroup = { id: "other", name: nameOfRest, color: null, dishes: [] };
  const byId = new Map(groups.map((group) => [group.id, group]));
  for (const dish of dishes) (byId.get(dish.category_id ?? "") ?? rest).dishes.push(dish);
  return [...groups, rest].filter(({ dishes }) => dishes.length > 0);
}

/** What guests may hide: also what only this restaurant names, such as pork or garlic. */
export const listAllergens = (dishes: readonly GuestDish[]): string[] =>
  readAllergens(dishes.flatMap(({ allergens }) => allergens ?? [])).sort();
