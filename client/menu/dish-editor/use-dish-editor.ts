import { useState } from "react";
import { newId } from "../../core/new-id";
import type { Restaurant } from "../../core/session/app-context";
import { isInventoryEnabled } from "../../core/session/settings-sections";
import { showToast } from "../../core/toast";
import { useConfirm } from "../../core/ui/use-confirm";
import type { Station } from "../../kitchen";
import { withEndingOffers } from "../ending-offers";
import type { MenuData } from "../menu-data";
import {
  type DishForm,
  type DishStart,
  dishFault,
  openDishForm,
  type RecipeLine,
  recipeFault,
} from "./dish-form";
import { deleteDish, saveDish, type Tried, useRecipe, useStockItems } from "./queries";

type Options = {
  initial: DishStart;
  data: MenuData;
  restaurant: Restaurant;
  stations: readonly Station[];
  onSaved: () => Promise<void>;
};

/** The dish as it is being typed, and the way to save or delete it. */
export function useDishEditor({ initial, data, restaurant, stations, onSaved }: Options) {
  const isNew = !initial.id;
  // Uploads carry the dish's id, so a new dish has one before it is saved.
  const [dishId] = useState(() => initial.id ?? newId());
  /** What is stored, as far as this form knows. */
  const [opened, setOpened] = useState(initial);
  const [tried, setTried] = useState<Tried>();
  const [openedExtras] = useState(() =>
    data.links.filter(({ item_id }) => item_id === initial.id).map(({ group_id }) => group_id),
  );
  const [form, setForm] = useState(() => openDishForm(initial, openedExtras, stations[0]?.code));
  const [isBusy, setIsBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const { confirm, dialog } = useConfirm();

  const isStockTracked = isInventoryEnabled(restaurant);
  const stockItems = useStockItems(restaurant.id, isStockTracked);
  const storedRecipe = useRecipe(initial.id, isStockTracked);
  const [recipe, setRecipe] = useState<RecipeLine[]>();
  /** As it was before the first touch. */
  const [openedRecipe, setOpenedRecipe] = useState<RecipeLine[]>();

  /** Keeps the form open when something went wrong. */
  async function finish(write: () => Promise<string | null | undefined>, success: string) {
    setIsBusy(true);
    setError(null);
    const failure = await write();
    if (failure) setError(failure);
    else {
      showToast(success);
      await onSaved();
    }
    setIsBusy(false);
  }

  return {
    isNew,
    dishId,
    form,
    /** What comes from the form as it is by then: uploads and translations arrive late. */
    change: (changes: Partial<DishForm> | ((form: DishForm) => Partial<DishForm>)) =>
      setForm((old) => ({ ...old, ...(typeof changes === "function" ? changes(old) : changes) })),
    /** Missing where the restaurant counts no stock. */
    stock: isStockTracked ? { items: stockItems, recipe: recipe ?? storedRecipe } : undefined,
    setRecipe(lines: RecipeLine[]) {
      if (!recipe) setOpenedRecipe(storedRecipe);
      setRecipe(lines);
    },
    isBusy,
    error,
    /** For what is on the dish before the form is saved. */
    keep: (stored: (opened: DishStart) => Partial<DishStart>) =>
      setOpened((old) => ({ ...old, ...stored(old) })),
    save() {
      const fault = dishFault(opened, form) ?? recipeFault(recipe);
      if (fault) return setError(fault);
      const restaurantId = restaurant.id;
      const dish = { restaurantId, dishId, dish: opened, form, openedExtras, recipe };
      finish(
        async () => {
          const failed = await saveDish({ ...dish, openedRecipe, tried });
          if (failed && !failed.isKnown) setTried({ form, recipe });
          return failed?.fault;
        },
        isNew ? "Dish added to the menu" : "Dish saved",
      );
    },
    async remove() {
      const question = await withEndingOffers(
        `Delete “${initial.name}” from the menu? This can't be undone.`,
        { restaurantId: restaurant.id, dish: dishId },
      );
      if (question && (await confirm(question, "Delete")))
        finish(() => deleteDish(dishId), "Dish deleted");
    },
    dialog,
  };
}

export type DishEditing = ReturnType<typeof useDishEditor>;
