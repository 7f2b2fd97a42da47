import { useState } from "react";
import { ALLERGENS } from "../../core/allergens";
import { AskUs } from "../dish";
import { AllergenButtons } from "../dish-editor/FoodFacts";

type Props = {
  who: string;
  allergens: readonly string[] | null;
  /** What the dish on the menu has: it stays where the draft says nothing. */
  known: readonly string[];
  isResearched: boolean;
  onChange: (allergens: string[]) => void;
};

/** Guests with an allergy rely on it: what was read or looked up is seen before it is saved. */
export function DraftAllergens({ who, allergens, known, isResearched, onChange }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  const named = allergens ?? known;
  const labels = ALLERGENS.filter(({ id }) => named.includes(id)).map(({ label }) => label);
  return (
    <div className="col-span-2 col-start-2 grid gap-2 sm:col-span-4 sm:col-start-2">
      <button
        type="button"
        className="btn btn-sm h-auto min-h-9 max-w-full justify-self-start whitespace-normal text-start"
        aria-expanded={isOpen}
        aria-label={`Allergens of ${who}`}
        onClick={() => setIsOpen(!isOpen)}
      >
        <span className="text-muted">Allergens:</span>
        {labels.length > 0 && <span>{labels.join(", ")}</span>}
        <AskUs allergens={named} />
        {named.length === 0 && <span>None named</span>}
        {isResearched && <span className="text-muted text-xs">✨ AI researched</span>}
      </button>
      {isOpen && <AllergenButtons allergens={named} onAllergens={onChange} />}
    </div>
  );
}
