/*
 * Shows an AI proposal for allergens, diet and spice, with buttons to apply or discard it. It
 * changes nothing itself: both decisions go to the caller, which holds the suggestion and the
 * form.
 */
import type { AiTaskOutput } from "../../../ai";
import { DIET_TYPES, SPICE_LEVELS } from "../../dish";

/**
 * Follows the output type of the allergen task, so a change there reaches this component at
 * compile time.
 */
export type Suggestion = AiTaskOutput<"allergen_suggest">;
type Props = { suggestion: Suggestion; onApply: () => void; onDiscard: () => void };

/** Guests with an allergy rely on it: a person checks it against the recipe first. */
export function AllergenSuggestion({ suggestion, onApply, onDiscard }: Props) {
  const { allergens, diet, spice } = suggestion;
  // Looks up the row to get its label. A spice value without a matching row gives undefined and
  // the spice line is left out; testing the row, not the number, means a level of 0 would still
  // show.
  const level = SPICE_LEVELS.find((row) => row.level === spice);
  return (
    <section
      aria-label="AI allergen suggestion review"
      className="tone-warning grid gap-2 rounded-xl p-3 text-sm"
    >
      <p className="font-bold">
        AI suggestion — staff must verify ingredients before saving (never a safety guarantee)
      </p>
      <p>
        Suggested from dish title and description only; hidden sauces, stocks, and fryer
        cross-contact are unknown to AI.
      </p>
      <p>
        Suggested allergens:{" "}
        <strong>{allergens.join(", ") || "None detected from title/description"}</strong>
      </p>
      {diet && (
        <p>
          Suggested diet: <strong>{DIET_TYPES[diet].shortLabel}</strong>
        </p>
      )}
      {level && (
        <p>
          Suggested spice: <strong>{level.label}</strong>
        </p>
      )}
      <div className="flex flex-wrap gap-2">
        <button type="button" className="btn btn-primary btn-sm" onClick={onApply}>
          Confirm & apply to form
        </button>
        <button type="button" className="btn btn-sm" onClick={onDiscard}>
          Discard suggestion
        </button>
      </div>
    </section>
  );
}
