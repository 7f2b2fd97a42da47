import { useQuery } from "@tanstack/react-query";
import { allRows, rowsOrThrow } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { deleteRow } from "../../core/backend/write";
import { certain, saveForm } from "../../core/forms/row-form";
import { type DishForm, type DishStart, dishChanges, type RecipeLine } from "./dish-form";

export function useStockItems(restaurantId: string, isTracked: boolean) {
  const { data = [] } = useQuery({
    queryKey: ["stock", "items", restaurantId],
    enabled: isTracked,
    queryFn: () =>
      allRows(
        supabase
          .from("stock_items")
          .select("*")
          .eq("restaurant_id", restaurantId)
          .eq("active", true)
          .order("name")
          .order("id"),
      ),
  });
  return data;
}

/** Undefined until it is known. An old one is never shown meanwhile: a save would bring it back. */
export function useRecipe(dishId: string | undefined, isTracked: boolean) {
  const { data } = useQuery({
    queryKey: ["recipes", dishId],
    enabled: isTracked && Boolean(dishId),
    gcTime: 0,
    queryFn: async () =>
      rowsOrThrow(
        await supabase
          .from("recipes")
          .select("stock_item_id, qty")
          .eq("menu_item_id", dishId ?? ""),
      ),
  });
  if (!dishId) return [];
  return data?.map(({ stock_item_id, qty }) => ({ stockItemId: stock_item_id, qty: String(qty) }));
}

/** What was sent when no answer came. */
export type Tried = { form: DishForm; recipe?: readonly RecipeLine[] };
type Saved = {
  restaurantId: string;
  dishId: string;
  dish: DishStart;
  form: DishForm;
  /** The groups that the dish had when it was opened. */
  openedExtras: readonly string[];
  /** Missing when nobody touched it. */
  recipe?: readonly RecipeLine[];
  openedRecipe?: readonly RecipeLine[];
  tried?: Tried;
};

const recipeRows = (recipe?: readonly RecipeLine[]) =>
  recipe?.map(({ stockItemId, qty }) => ({
    stock_item_id: stockItemId || null,
    qty: Number(qty) || 0,
  }));

/** Of each stock item as much as all lines say. */
function amountsOf(recipe: readonly RecipeLine[] = []) {
  const amounts: Record<string, number> = {};
  for (const { stockItemId: id, qty } of recipe) {
    if (id && Number(qty) > 0) amounts[id] = (amounts[id] ?? 0) + Number(qty);
  }
  return amounts;
}

/** Answers what went wrong, if something did, and whether the server said so. */
export async function saveDish(saved: Saved): Promise<{ fault: string; isKnown: boolean } | null> {
  const { restaurantId, dishId, dish, form, openedExtras, recipe, openedRecipe, tried } = saved;
  const changes = dishChanges(dish, form, tried?.form);
  const uncertain = tried ? dishChanges(dish, tried.form) : {};
  const shown = Object.keys(changes)
    .filter((key) => !(key in uncertain))
    .map((key) => [key, dish[key as keyof DishStart] ?? null]);
  const openedAmounts = { recipe: amountsOf(openedRecipe) };
  const extras = tried ? [openedExtras, tried.form.extras] : [openedExtras];
  const { error, status } = await supabase.rpc("save_dish", {
    p_restaurant: restaurantId,
    p_dish: dishId,
    p_is_new: !dish.id,
    p_changes: changes,
    p_linked: form.extras.filter((id) => extras.some((known) => !known.includes(id))),
    p_unlinked: [...new Set(extras.flat())].filter((id) => !form.extras.includes(id)),
    p_recipe: recipeRows(recipe),
    p_shown: dish.id
      ? {
          ...Object.fromEntries(shown),
          ...(tried?.recipe
            ? certain({ recipe: amountsOf(tried.recipe) }, openedAmounts)
            : openedAmounts),
        }
      : undefined,
  });
  if (error) return { fault: error.message, isKnown: status !== 0 };
  await deleteUnusedFiles(restaurantId, form.media.removed);
  return null;
}

/** Adds a stored picture to a dish that exists: the others are left as colleagues have them by now. */
export function addDishPicture(
  dishId: string,
  path: string,
  list: "images" | "videos" = "images",
  isCover = false,
) {
  // The first picture becomes the cover, unless somebody has chosen one.
  const shown = { [list]: [], ...(!isCover && { image_path: path }) };
  const row = { image_path: path, [list]: [path] };
  return saveForm("menu_items", { id: dishId }, { row, shown, opened: {} });
}

/** The dish is saved by now: a file that stays behind is no reason to worry anybody. */
async function deleteUnusedFiles(restaurantId: string, removed: readonly string[]) {
  const own = removed.filter((path) => path.startsWith(`${restaurantId}/`));
  if (own.length === 0) return;
  const { data } = await supabase.rpc("unused_menu_files", {
    p_restaurant: restaurantId,
    p_paths: own,
  });
  if (data?.length) await supabase.storage.from("menu-images").remove(data);
}

export async function deleteDish(id: string): Promise<string | null> {
  const { error } = await deleteRow("menu_items", id, "Changing the menu requires a manager");
  return error?.message ?? null;
}
