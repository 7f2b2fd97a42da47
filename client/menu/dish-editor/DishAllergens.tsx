/*
 * Joins the allergen picker to the dish form and to an AI suggestion. Picking by hand changes the
 * form at once, while a suggestion waits in draft until someone applies or discards it. Applying
 * fills the form only; the dish itself is saved elsewhere.
 */
import { showToast } from "../../core/toast";
import { AiButton } from "./ai/AiButton";
import { AllergenSuggestion, type Suggestion } from "./ai/AllergenSuggestion";
import { type DishAi, useDraft } from "./ai/use-dish-ai";
import { Allergens } from "./FoodFacts";
import type { DishEditing } from "./use-dish-editor";

type Props = { editing: DishEditing; ai: DishAi };

/** The allergens that people choose, with what the AI would say. */
export function DishAllergens({ editing, ai }: Props) {
  const { form, change } = editing;
  const { isBusy, draft, setDraft, make } = useDraft<Suggestion>();

  /** What a person chose stays; nobody reads a suggestion against the recipe twice. */
  function apply({ allergens, diet, spice }: Suggestion) {
    // With ?? only null or undefined is filled in: a form with no diet and a spice of 0 takes the
    // suggested diet and keeps its 0.
    change({ allergens, diet: form.diet ?? diet, spice: form.spice ?? spice });
    setDraft(null);
    showToast("Allergen suggestion applied to form — verify ingredients before saving");
  }

  const { name, description } = form;
  return (
    <Allergens
      allergens={form.allergens}
      onAllergens={(allergens) => change({ allergens })}
      action={
        <AiButton
          label="Suggest allergens"
          busyLabel="Suggesting…"
          isBusy={isBusy}
          disabled={!ai.availability.available}
          onClick={() => make(() => ai.ask("allergen_suggest", { name, description }))}
        />
      }
    >
      {draft && (
        <AllergenSuggestion
          suggestion={draft}
          onApply={() => apply(draft)}
          onDiscard={() => setDraft(null)}
        />
      )}
    </Allergens>
  );
}
