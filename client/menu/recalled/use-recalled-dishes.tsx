import { useQuery } from "@tanstack/react-query";
import { useCallback, useMemo } from "react";
import { supabase } from "../../core/backend/supabase";
import type { Restaurant } from "../../core/session/app-context";
import { useConfirm } from "../../core/ui/use-confirm";

type Switched = { id?: string; name?: string | null; available?: boolean | null };

/** Dishes that a head office's recall holds off sale: why, and the question before one is put back. */
export function useRecalledDishes({
  id,
  parent_franchise_id,
}: Pick<Restaurant, "id" | "parent_franchise_id">) {
  const { confirm, dialog } = useConfirm();
  const { data } = useQuery({
    queryKey: ["menu", id, "recalled"],
    enabled: Boolean(parent_franchise_id),
    queryFn: async () =>
      (await supabase.rpc("get_recalled_dishes", { p_restaurant: id }).throwOnError()).data,
  });
  const recalls = useMemo(() => new Map(data?.map((one) => [one.menu_item_id, one])), [data]);

  /** What was recalled, of a dish that is off for it. */
  const recallOf = useCallback(
    (dish: Switched) => {
      const recall = dish.available ? undefined : recalls.get(dish.id ?? "");
      return recall && `${recall.item_name} (${recall.lot_number})`;
    },
    [recalls],
  );
  /** The outlet may decide, knowing what it does. */
  const mayPutBack = useCallback(
    async (dish: Switched) => {
      const recall = recallOf(dish);
      if (!recall) return true;
      const question = `“${dish.name}” is off sale because your head office has recalled ${recall}. Use nothing of this lot. Put the dish back on sale?`;
      return confirm(question, "Put back on sale");
    },
    [recallOf, confirm],
  );
  return { recallOf, mayPutBack, dialog };
}
