/*
 * Lets staff set the diet, spice level and allergens of a dish with rows of toggle buttons. The
 * caller holds these values: a press works out the next value, passes it to a callback, and the
 * buttons change once new props arrive. The only state kept here is the list of allergen words
 * outside the known ones, so that they can be pressed again after removal.
 */
import { type ReactNode, useState } from "react";
import { ALLERGENS, isAllergen } from "../../core/allergens";
import { DIET_ORDER, DIET_TYPES, type DietClass, SPICE_LEVELS } from "../dish";
import { Section } from "./Section";

/**
 * Styles both aria states, because diet and spice buttons are radios with aria-checked while
 * allergen buttons are toggles with aria-pressed. The highlight comes from those attributes alone.
 */
const CHOICE =
  "btn btn-sm aria-checked:border-brand-600 aria-checked:bg-brand-soft aria-checked:text-brand-text aria-pressed:border-brand-600 aria-pressed:bg-brand-soft aria-pressed:text-brand-text";

type DietProps = {
  diet: DietClass | null;
  onDiet: (diet: DietClass | null) => void;
  spice: number | null;
  onSpice: (spice: number | null) => void;
};

/**
 * Pressing the chosen button sends null: with spice at 2, a press on level 2 gives null and a
 * press on level 3 gives 3. Null means no choice, and the strict comparison keeps it apart from a
 * level of 0.
 */
export function DietAndSpice({ diet, onDiet, spice, onSpice }: DietProps) {
  return (
    <Section title="Diet & spice">
      <div role="radiogroup" aria-label="Diet" className="flex flex-wrap gap-2">
        {DIET_ORDER.map((type) => (
          // biome-ignore lint/a11y/useSemanticElements: a second press takes the choice back
          <button
            key={type}
            type="button"
            role="radio"
            aria-checked={diet === type}
            title={DIET_TYPES[type].description}
            className={CHOICE}
            onClick={() => onDiet(diet === type ? null : type)}
          >
            {DIET_TYPES[type].symbol} {DIET_TYPES[type].shortLabel}
          </button>
        ))}
      </div>
      {!diet && (
        <p className="text-muted text-sm">
          Not chosen: guests see no mark, and no diet filter finds this dish.
        </p>
      )}
      <div role="radiogroup" aria-label="Spice level" className="flex flex-wrap gap-2">
        {SPICE_LEVELS.map(({ level, label, short, icon }) => (
          // biome-ignore lint/a11y/useSemanticElements: a second press takes the choice back
          <button
            key={level}
            type="button"
            role="radio"
            aria-checked={spice === level}
            aria-label={label}
            className={CHOICE}
            onClick={() => onSpice(spice === level ? null : level)}
          >
            {icon} {short}
          </button>
        ))}
      </div>
    </Section>
  );
}

type AllergenProps = {
  allergens: readonly string[];
  onAllergens: (allergens: string[]) => void;
  action?: ReactNode;
  children?: ReactNode;
};

export function Allergens({ allergens, onAllergens, action, children }: AllergenProps) {
  return (
    <Section
      title="Allergens"
      hint="Select every allergen present in the kitchen recipe."
      action={action}
    >
      {children}
      <AllergenButtons allergens={allergens} onAllergens={onAllergens} />
    </Section>
  );
}

export function AllergenButtons({
  allergens,
  onAllergens,
}: Pick<AllergenProps, "allergens" | "onAllergens">) {
  // A word that a file brought stays on offer after it was taken off: the finger may have slipped.
  const [strange, setStrange] = useState<string[]>([]);
  // With allergens ["foo"], where "foo" is not a known id, and strange still empty, this gives
  // ["foo"]; once strange holds it, the result is empty.
  const news = allergens.filter((word) => !isAllergen(word) && !strange.includes(word));
  // State is set during render, so React renders this component again at once. The length check
  // ends that cycle and must stay.
  if (news.length > 0) setStrange([...strange, ...news]);

  // Draws known ids and strange words alike. Taking one off filters out each equal entry; adding
  // one puts it at the end of a new array, so the prop is never mutated.
  const choice = (id: string, label: ReactNode) => {
    const isChosen = allergens.includes(id);
    return (
      <button
        key={id}
        type="button"
        aria-pressed={isChosen}
        className={CHOICE}
        onClick={() =>
          onAllergens(isChosen ? allergens.filter((other) => other !== id) : [...allergens, id])
        }
      >
        {label}
      </button>
    );
  };
  return (
    <>
      <div className="flex flex-wrap gap-2">
        {ALLERGENS.map(({ id, label, icon }) => choice(id, `${icon} ${label}`))}
        {strange.map((word) => choice(word, <span translate="no">⚠️ {word}</span>))}
      </div>
      {allergens.some((word) => !isAllergen(word)) && (
        <p className="text-muted text-sm">
          Guests are told to ask about each ⚠️ word. Choose the allergens that it stands for, then
          take it off.
        </p>
      )}
    </>
  );
}
