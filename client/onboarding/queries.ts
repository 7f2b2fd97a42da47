/*
 * Reads what a restaurant already has and adds dishes to its menu. The snapshot hook gathers
 * tables, stations and menu under one query key. Starter packs and typed dishes are brought into
 * one shape and go through addDishes, which reads the menu afresh instead of relying on the
 * snapshot. Writing leaves the cached snapshot as it is, and venueKey is the key by which a caller
 * can refresh it.
 */
import { useQuery } from "@tanstack/react-query";
import { allRows } from "../core/backend/rows";
import { supabase } from "../core/backend/supabase";
import { addRow } from "../core/backend/write";
import { STARTER_MENU_PACKS, starterDishPrice, stationForCategory } from "./starter-menu";

export const venueKey = (restaurantId: string) => ["onboarding_venue_data", restaurantId] as const;

/** Undefined when they can't be read. */
export async function fetchActiveStations(restaurantId: string) {
  const { data } = await supabase
    .from("kitchen_stations")
    .select("code")
    .eq("restaurant_id", restaurantId)
    .eq("is_active", true);
  // The stored code "hot" is handed on as "kitchen", the name that addDishes falls back to.
  return data?.map(({ code }) => (code === "hot" ? "kitchen" : code));
}

/** What stands at the restaurant already. What can't be read counts as nothing. */
export function useVenueSnapshot(restaurantId: string) {
  return useQuery({
    queryKey: venueKey(restaurantId),
    queryFn: async () => {
      // Each menu or table read catches its own failure, so one that fails doesn't empty the
      // others. The stations need no catch for a reported error, since that comes back as
      // undefined.
      const [tables, stations, categories, items] = await Promise.all([
        allRows(
          supabase
            .from("dining_tables")
            .select("label")
            .eq("restaurant_id", restaurantId)
            .order("id"),
        ).catch(() => []),
        fetchActiveStations(restaurantId),
        menuRows("menu_categories", restaurantId).catch(() => []),
        menuRows("menu_items", restaurantId).catch(() => []),
      ]);
      // Labels that begin with a capital B or P are left out of the count: of "T1", "B2" and "P3"
      // only "T1" is a main table.
      return {
        mainTables: tables.filter(({ label }) => !/^[BP]/.test(label)).length,
        activeStations: stations ?? [],
        categories,
        items,
      };
    },
  });
}
export type VenueSnapshot = NonNullable<ReturnType<typeof useVenueSnapshot>["data"]>;

/**
 * The cast gives the rows of both tables one type, so rely only on columns that both have. The id
 * settles the order between rows with an equal sort_order.
 */
const menuRows = <Name extends "menu_categories" | "menu_items">(
  table: Name,
  restaurantId: string,
) =>
  allRows(
    supabase
      .from(table as "menu_items")
      .select("*")
      .eq("restaurant_id", restaurantId)
      .order("sort_order")
      .order("id"),
  );

/**
 * The form in which names are compared: " Pizza " and "pizza" are the same.
 */
const same = (name: string) => name.trim().toLowerCase();

type NewDish = {
  category: string;
  categoryColor?: string;
  name: string;
  description?: string;
  price: number;
  diet: string;
  station: string;
  allergens?: string[];
};

/**
 * Adds what isn't on the menu yet, each with its category. A dish for a counter that the restaurant doesn't have
 * is made in the kitchen. What was written before a failure stays.
 */
async function addDishes(restaurantId: string, dishes: NewDish[], stations: readonly string[]) {
  // Unlike in the snapshot, a failed read ends the work here. A menu wrongly taken as empty would
  // have its dishes added a second time.
  const found = await Promise.all([
    menuRows("menu_categories", restaurantId),
    menuRows("menu_items", restaurantId),
  ]).catch((error: Error) => error);
  if (found instanceof Error) return { added: 0, error: found.message };
  const [categories, items] = found;
  const categoryIds = new Map(categories.map(({ id, name }) => [same(name), id]));
  const names = new Set(items.map(({ name }) => same(name)));
  // The 0 keeps the maximum finite when there are no categories, and the first new one then gets
  // 1.
  let lastCategory = Math.max(0, ...categories.map(({ sort_order }) => sort_order));
  let place = items.length + 1;
  let added = 0;

  for (const dish of dishes) {
    const { category, categoryColor = "#f97316", diet, station, ...written } = dish;
    // Only the name decides, not the category. Names written in this run are added to the set, so
    // a dish listed twice goes in once.
    if (names.has(same(dish.name))) continue;
    let category_id = categoryIds.get(same(category));
    // A category is made only when a new dish needs it, and is remembered at once so that the next
    // dish of that category finds it.
    if (!category_id) {
      lastCategory += 1;
      const row = { restaurant_id: restaurantId, name: category.trim(), color: categoryColor };
      const made = await addRow("menu_categories", { ...row, sort_order: lastCategory });
      if (made.error) return { added, error: made.error.message };
      category_id = made.data[0]?.id ?? "";
      categoryIds.set(same(category), category_id);
    }
    // The dish's own fields come after the empty allergen list and replace it where they have one.
    // The columns below them win over anything in the dish.
    const { error } = await addRow("menu_items", {
      allergens: [],
      ...written,
      restaurant_id: restaurantId,
      category_id,
      station: stations.includes(station) ? station : "kitchen",
      available: true,
      diet_labels: [diet],
      sort_order: place,
    });
    if (error) return { added, error: error.message };
    names.add(same(dish.name));
    place += 1;
    added += 1;
  }
  return { added };
}

type Place = { restaurantId: string; currency: string; stations: readonly string[] };

/**
 * An unknown pack has no dishes, so nothing is added.
 */
export function insertStarterDishes({ restaurantId, currency, stations }: Place, packId: string) {
  const pack = STARTER_MENU_PACKS.find(({ id }) => id === packId);
  const dishes = (pack?.dishes ?? []).map(({ basePrice, inrPrice, ...dish }) => ({
    ...dish,
    price: starterDishPrice({ basePrice, inrPrice }, currency),
  }));
  return addDishes(restaurantId, dishes, stations);
}

type TypedDish = { category: string; name: string; price: number; diet: string };

/**
 * The station follows from the category after the blank one has become "Mains", so it fits what is
 * stored.
 */
export function insertTypedDish({ restaurantId, stations }: Place, dish: TypedDish) {
  const category = dish.category.trim() || "Mains";
  const written = {
    ...dish,
    category,
    name: dish.name.trim(),
    station: stationForCategory(category),
  };
  return addDishes(restaurantId, [written], stations);
}
