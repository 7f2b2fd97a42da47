import { useState } from "react";
import {
  type AiTask,
  type AiTaskInput,
  type AiTaskOutput,
  runAiTask,
  useAiAvailability,
} from "../../../ai";
import type { Restaurant } from "../../../core/session/app-context";
import { showToast } from "../../../core/toast";

/** Dishes are known to the AI by their name: without one there is nothing to ask. */
export function hasDishName(name: string): boolean {
  if (name.trim()) return true;
  showToast("Type the dish name first.", "err");
  return false;
}

export type DishAi = ReturnType<typeof useDishAi>;

/** Asks the AI about the dish that is being edited. What fails is said in a toast and changes nothing. */
export function useDishAi(restaurant: Restaurant) {
  const availability = useAiAvailability(restaurant);
  async function ask<Task extends AiTask>(
    task: Task,
    input: AiTaskInput<Task> & { name: string },
  ): Promise<AiTaskOutput<Task> | undefined> {
    if (!hasDishName(input.name) || !availability.available) return undefined;
    const result = await runAiTask({ restaurantId: restaurant.id, task, input });
    if (result.ok) return result.output;
    showToast(result.message, "err");
    return undefined;
  }
  return { restaurant, availability, ask };
}

/** One tool's work at a time, and what it found. */
export function useDraft<Draft>() {
  const [isBusy, setIsBusy] = useState(false);
  const [draft, setDraft] = useState<Draft | null>(null);
  async function make(work: () => Promise<Draft | undefined>) {
    setIsBusy(true);
    const found = await work();
    setIsBusy(false);
    // A failure leaves the draft before it.
    if (found !== undefined) setDraft(found);
  }
  return { isBusy, draft, setDraft, make };
}
