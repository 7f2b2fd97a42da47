import type { AiTaskInput, AiTaskResult } from "../../ai";
import { TRANSLATED_LANGUAGES } from "../../core/language/interface-language";
import { composeDishDescription, parseDishTranslations, type Translations } from "../dish/text";
import type { Dish } from "../menu-data";

type Described = Pick<Dish, "id" | "name" | "description" | "attributes">;

const missingLanguages = (dish: Described) => {
  const { translations } = parseDishTranslations(dish);
  return TRANSLATED_LANGUAGES.filter(({ code }) => !translations[code]?.name);
};
export const isUntranslated = (dish: Described) => missingLanguages(dish).length > 0;

type Batch<D extends Described> = {
  dishes: readonly D[];
  ask: (input: AiTaskInput<"menu_translation">) => Promise<AiTaskResult<"menu_translation">>;
  /** Answers whether the dish still was as the translation found it, and has it now. */
  save: (dish: D, description: string) => Promise<boolean>;
  onDish: (done: number) => void;
  isStopped: () => boolean;
};

/** One dish after the other, each saved at once: whatever ends the run, the next one goes on from there. */
export async function translateDishes<D extends Described>(batch: Batch<D>) {
  const { dishes, ask, save, onDish, isStopped } = batch;
  let saved = 0;
  for (const [place, dish] of dishes.entries()) {
    onDish(place);
    const { base } = parseDishTranslations(dish);
    const added: Translations = {};
    for (const { code, label: targetLanguage } of missingLanguages(dish)) {
      if (isStopped()) return { saved };
      const answer = await ask({ name: dish.name, description: base, targetLanguage });
      if (!answer.ok) return { saved, problem: answer.message };
      const { name, description } = answer.output;
      added[code] = { name: name.trim(), description: description.trim() };
    }
    if (await save(dish, composeDishDescription(dish, added))) saved++;
  }
  return { saved };
}
