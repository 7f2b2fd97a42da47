import { type DietClass, matchesDietFilter } from "../../menu/dish";
import { sortByNameOrOrder, sortMenuItems } from "../../menu/sorting";

/** A restaurant's menu as guests read it: at a table, in the online store and on a terminal. */

export type DishOption = { id: string; name: string; price_delta: number };
export type OptionGroup = {
  id: string;
  name: string;
  min: number;
  /** 0 means as many as one likes. */
  max: number;
  options: DishOption[];
};

export type GuestDish = {
  id: string;
  category_id: string | null;
  name: string;
  description: string | null;
  attributes: unknown;
  price: number;
  diet_labels: string[] | null;
  image_path: string | null;
  images: string[];
  videos: string[];
  available: boolean;
  groups: OptionGroup[];
  prep_minutes?: number | null;
  allergens?: string[] | null;
  spice_level?: number | null;
  /** How many are left when they are few. */
  left?: number | null;
  /** While an offer runs for this dish. */
  happy_hour_price?: number | null;
  happy_hour_discount?: number | null;
  offer_name?: string | null;
  /** In percent, where the page itself shows what comes on top of its prices. */
  tax_rate?: number;
};

export type GuestCategory = { id: string; name: string; color: string | null };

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

export function filterDishes(dishes: readonly GuestDish[], filter: DishFilter): GuestDish[] {
  const words = filter.search.trim().toLowerCase();
  const found = dishes.filter(
    (dish) =>
      (filter.category === "all" || dish.category_id === filter.category) &&
      `${dish.name}\n${dish.description ?? ""}`.toLowerCase().includes(words) &&
      !dish.allergens?.some((allergen) => filter.hiddenAllergens.includes(allergen)) &&
      matchesDietFilter(dish.diet_labels, filter.diet),
  );
  return sortMenuItems(found);
}

export type DishGroup = GuestCategory & { dishes: GuestDish[] };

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

export function listAllergens(dishes: readonly GuestDish[]): string[] {
  return [...new Set(dishes.flatMap(({ allergens }) => allergens ?? []))].sort();
}
