import { useState } from "react";
import { ALLERGENS } from "../../core/allergens";
import { AllergenButtons } from "../dish-editor/FoodFacts";

type Props = {
  who: string;
  allergens: readonly string[];
  /** What the dish on the menu has: it stays where the draft names none. */
  known: readonly string[];
  isResearched: boolean;
  onChange: (allergens: string[]) => void;
};

const labelOf = (id: string) => ALLERGENS.find((allergen) => allergen.id === id)?.label ?? id;

/** Guests with an allergy rely on it: what was read or looked up is seen before it is saved. */
export function DraftAllergens({ who, allergens, known, isResearched, onChange }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  const named = allergens.length ? allergens : known;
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
        <span>{named.map(labelOf).join(", ") || "None named"}</span>
        {isResearched && <span className="text-muted text-xs">✨ AI researched</span>}
      </button>
      {isOpen && <AllergenButtons allergens={named} onAllergens={onChange} />}
    </div>
  );
}
