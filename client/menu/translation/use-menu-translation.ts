import { useQueryClient } from "@tanstack/react-query";
import { useSyncExternalStore } from "react";
import { runAiTask } from "../../ai";
import { supabase } from "../../core/backend/supabase";
import { recordsChanged } from "../../core/records/changes";
import { showToast } from "../../core/toast";
import type { Dish } from "../menu-data";
import { isUntranslated, translateDishes } from "./translate-dishes";

type Run = { done: number; total: number; isStopping: boolean };

/** A restaurant may ask 60 times a minute: a quick AI would otherwise end the run after thirty dishes. */
const PACE_MS = 1100;

/** A run outlives its screen. Whoever comes back finds it here, and can't start a second one beside it. */
const runs = new Map<string, Run>();
const listeners = new Set<() => void>();
const subscribe = (listener: () => void) => {
  listeners.add(listener);
  return () => void listeners.delete(listener);
};

function setRun(restaurantId: string, change: Partial<Run> | null) {
  const run = runs.get(restaurantId) ?? { done: 0, total: 0, isStopping: false };
  if (change) runs.set(restaurantId, { ...run, ...change });
  else runs.delete(restaurantId);
  for (const listener of listeners) listener();
}

/** Hindi and Korean for every dish that lacks them. */
export function useMenuTranslation(restaurantId: string) {
  const cache = useQueryClient();
  const run = useSyncExternalStore(subscribe, () => runs.get(restaurantId));

  async function translateMenuBatch(items: readonly Dish[]) {
    const dishes = items.filter(isUntranslated);
    if (dishes.length === 0 || runs.has(restaurantId)) return;
    setRun(restaurantId, { total: dishes.length });
    const { saved, problem } = await translateDishes({
      dishes,
      async ask(input) {
        const pace = new Promise((resolve) => setTimeout(resolve, PACE_MS));
        const answer = await runAiTask({ restaurantId, task: "menu_translation", input });
        await pace;
        return answer;
      },
      async save({ id, name, description }, translated) {
        const { data } = await supabase.rpc("save_dish_translations", {
          p_dish: id,
          p_name: name,
          p_was: description,
          p_description: translated,
        });
        return data === true;
      },
      onDish: (done) => setRun(restaurantId, { done }),
      isStopped: () => runs.get(restaurantId)?.isStopping === true,
    });
    setRun(restaurantId, null);
    const result = saved && `✓ Translated ${saved} dish(es) into Hindi & Korean via AI`;
    // One toast replaces the other, and neither half should be lost.
    const said = [result, problem].filter(Boolean).join(". ");
    if (said) showToast(said, problem ? "err" : "ok");
    if (saved) await recordsChanged(cache, "menu_items");
  }

  return { run, translateMenuBatch, stop: () => setRun(restaurantId, { isStopping: true }) };
}
