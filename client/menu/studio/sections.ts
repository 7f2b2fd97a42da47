import { type DietClass, matchesDietFilter } from "../dish";
import type { Dish, MenuCategory } from "../menu-data";

export type DishFilters = {
  search: string;
  /** `all` or a category's id. */
  category: string;
  diet: DietClass | "all";
  availability: "all" | "available" | "unavailable";
};
export const NO_FILTERS: DishFilters = {
  search: "",
  category: "all",
  diet: "all",
  availability: "all",
};

export type DishSection = { id: string; category: MenuCategory | null; dishes: Dish[] };

/** What a search looks through, made once for each dish and not at every letter typed. */
const searched = new WeakMap<Dish, string>();
function searchText(dish: Dish) {
  let text = searched.get(dish);
  if (text === undefined) {
    text = [dish.name, dish.item_number, dish.description].join("\n").toLowerCase();
    searched.set(dish, text);
  }
  return text;
}

export function filterDishes(dishes: readonly Dish[], filters: DishFilters): Dish[] {
  const words = filters.search.trim().toLowerCase();
  return dishes.filter(
    (dish) =>
      (filters.category === "all" || (dish.category_id ?? "") === filters.category) &&
      (filters.availability === "all" ||
        dish.available === (filters.availability === "available")) &&
      matchesDietFilter(dish.diet_labels, filters.diet) &&
      (!words || searchText(dish).includes(words)),
  );
}

/** One section a category that has dishes to show, and those without a category last. */
export function sectionsOf(
  categories: readonly MenuCategory[],
  dishes: readonly Dish[],
): DishSection[] {
  const sections = new Map<string | null, DishSection>(
    categories.map((category) => [category.id, { id: category.id, category, dishes: [] }]),
  );
  const others: DishSection = { id: "none", category: null, dishes: [] };
  for (const dish of dishes) (sections.get(dish.category_id) ?? others).dishes.push(dish);
  return [...sections.values(), others].filter(({ dishes }) => dishes.length > 0);
}

/** The list with one of its records at another's place; null when that changes nothing. */
export function moved<R>(list: readonly R[], from: number, to: number): R[] | null {
  const record = list[from];
  if (from === to || record === undefined || !(to in list)) return null;
  return list.toSpliced(from, 1).toSpliced(to, 0, record);
}
