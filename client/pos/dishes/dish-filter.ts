/*
 * Narrows the menu's dishes by category, diet and search words, and sorts the result into groups
 * for display under headings.
 */
import { type Dish, type MenuCategory, matchesDietFilter } from "../../menu";

export const ALL_COLOUR = "#6366f1";
export const NO_CATEGORY_COLOUR = "#94a3b8";

export const DIET_FILTERS = [
  { id: "veg", label: "🟢 Veg" },
  { id: "non-veg", label: "🔴 Non-Veg" },
  { id: "vegan", label: "🌿 Vegan" },
  { id: "jain", label: "🪷 Jain" },
] as const;

export type DishFilter = { categoryId: string; diet: string; search: string };

/** A number finds only the dish that has it; other words are looked for in the names. */
export function filterDishes(dishes: readonly Dish[], { categoryId, diet, search }: DishFilter) {
  // "#12" and "12" both become "12", which must equal the whole item number: 112 is not found by
  // it.
  const words = search.trim().toLowerCase().replace(/^#/, "");
  return dishes.filter(
    (dish) =>
      (categoryId === "all" || dish.category_id === categoryId) &&
      matchesDietFilter(dish.diet_labels, diet) &&
      (words === "" || dish.name.toLowerCase().includes(words) || dish.item_number === words),
  );
}

export type DishGroup = { id: string; name: string; colour: string; dishes: Dish[] };

export function groupByCategory(
  dishes: readonly Dish[],
  categories: readonly MenuCategory[],
): DishGroup[] {
  const known = new Set(categories.map(({ id }) => id));
  const groups = categories.map(({ id, name, color }) => ({
    id,
    name,
    colour: color || NO_CATEGORY_COLOUR,
    dishes: dishes.filter((dish) => dish.category_id === id),
  }));
  // Comes last and takes dishes without a category as well as those whose category is not in the
  // list; otherwise they would be in no group.
  groups.push({
    id: "uncategorised",
    name: "Other Dishes",
    colour: NO_CATEGORY_COLOUR,
    dishes: dishes.filter(({ category_id }) => !category_id || !known.has(category_id)),
  });
  // Drops categories left without a dish, so no heading stands over nothing.
  return groups.filter((group) => group.dishes.length > 0);
}
