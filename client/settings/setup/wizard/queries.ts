/*
 * Reads the sample dish and writes the first dishes and tables. The two adding functions first
 * find or create the parent row, a category or a room, and then insert with its id. They answer
 * with a message or null instead of throwing on a reported error, which is the form `run` in the
 * setup actions expects.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../../core/backend/supabase";
import { addRow, addRows } from "../../../core/backend/write";
import type { SetupDraft } from "./draft";

/** The dish that the sample order shows. */
export function useSampleDish(restaurantId: string) {
  // `data` is null while loading, after a failed read and when the menu is empty, so callers can't
  // tell these apart. The restaurant id in the key keeps each restaurant's dish apart in the
  // cache.
  const { data = null } = useQuery({
    queryKey: ["menu", restaurantId, "sample_dish"],
    queryFn: async () => {
      const dishes = supabase.from("menu_items").select("name, price");
      // Ordering by `id` as well settles ties in `sort_order`, so the same dish is picked each
      // time.
      const first = dishes.eq("restaurant_id", restaurantId).order("sort_order").order("id");
      return (await first.limit(1).throwOnError()).data[0] ?? null;
    },
  });
  return data;
}

/**
 * Category and name are still as typed and get trimmed below; `price` must already be a checked
 * number.
 */
type NewDish = Pick<SetupDraft, "category" | "dish"> & { price: number; sortOrder: number };

/** Answers with what went wrong, if something did. A new category stays for the next try. */
export async function addStarterDish(restaurantId: string, dish: NewDish): Promise<string | null> {
  // The category comes first because the dish row needs its id. If the dish then fails, the next
  // try finds that category by name and doesn't make a second one.
  const category = await categoryFor(restaurantId, dish.category.trim());
  if (category.error) return `Could not create category: ${category.error.message}`;
  const { error } = await addRow("menu_items", {
    restaurant_id: restaurantId,
    category_id: category.id,
    name: dish.dish.trim(),
    price: dish.price,
    station: "kitchen",
    available: true,
    allergens: [],
    diet_labels: [],
    sort_order: dish.sortOrder,
  });
  // Without an error this gives null, which stands for success.
  return error && `Could not add dish: ${error.message}`;
}

async function categoryFor(restaurantId: string, name: string) {
  // A blank category is allowed: the dish is then stored with `category_id` null.
  if (!name) return { id: null, error: null };
  const known = await supabase
    .from("menu_categories")
    .select("id, name")
    .eq("restaurant_id", restaurantId);
  // A failed read stops here; going on would risk creating a category that already exists.
  if (known.error) return { id: null, error: known.error };
  // Case is ignored, so typing "mains" uses an existing "Mains".
  const same = known.data.find((row) => row.name.toLowerCase() === name.toLowerCase());
  if (same) return { id: same.id, error: null };
  const row = { restaurant_id: restaurantId, name, color: "#4f46e5", sort_order: 1 };
  const { data, error } = await addRow("menu_categories", row);
  return { id: data?.[0]?.id ?? null, error };
}

/**
 * `x` and `y` are the position on the floor plan; the size and shape are the same for all tables
 * added here.
 */
export type NewTable = { label: string; seats: number; x: number; y: number };

/** Puts tables into the first room, which is made when there is none. */
export async function addTables(restaurantId: string, tables: NewTable[]): Promise<string | null> {
  // Tables can't be placed without a room, so nothing is inserted when no room id comes back. All
  // tables then go in with one call.
  const { id: floor_plan_id, error: refusal } = await firstRoom(restaurantId);
  if (!floor_plan_id) return `Could not create floor plan: ${refusal?.message}`;
  const { error } = await addRows(
    "dining_tables",
    tables.map((table) => ({
      ...table,
      restaurant_id: restaurantId,
      floor_plan_id,
      shape: "square",
      w: 90,
      h: 90,
      status: "free",
    })),
  );
  return error && `Could not create table(s): ${error.message}`;
}

async function firstRoom(restaurantId: string) {
  const rooms = supabase.from("floor_plans").select("id").eq("restaurant_id", restaurantId);
  const known = await rooms.order("sort_order").limit(1);
  // Returns early for a room that was found and for a failed read, so an error doesn't lead to a
  // second "Main Dining".
  if (known.error || known.data[0]) return { id: known.data?.[0]?.id, error: known.error };
  const room = { restaurant_id: restaurantId, name: "Main Dining", sort_order: 1 };
  const { data, error } = await addRow("floor_plans", room);
  return { id: data?.[0]?.id, error };
}
