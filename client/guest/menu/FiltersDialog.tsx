/*
 * Lets a guest narrow the menu to one diet and hide dishes by allergen. The dialog keeps no state:
 * the filter comes in as a prop, and each choice reports through onChange just the fields that
 * differ, which the caller has to merge into the rest. Choices are therefore reported at once, and
 * the wide button in the footer merely closes the dialog.
 */
import { isAllergen } from "../../core/allergens";
import { Modal } from "../../core/ui/Modal";
import { DIET_ORDER, DIET_TYPES } from "../../menu/dish";
import type { DishFilter } from "./dishes";

type Props = {
  open: boolean;
  onClose: () => void;
  /**
   * The choices on offer. When empty, the whole section is left out, and the warning that belongs
   * to hasUnclear with it.
   */
  allergens: readonly string[];
  /** Of some dishes that are left only the kitchen can say what they contain. */
  hasUnclear: boolean;
  filter: DishFilter;
  onChange: (change: Partial<DishFilter>) => void;
  dishCount: number;
};

export function FiltersDialog(props: Props) {
  const { open, onClose, allergens, hasUnclear, filter, onChange, dishCount } = props;
  const { diet, hiddenAllergens } = filter;
  // Makes a new array, since the current one is readonly and belongs to the caller. With dairy
  // hidden, pressing eggs reports dairy and eggs, while pressing dairy reports an empty list.
  const toggleAllergen = (allergen: string) =>
    onChange({
      hiddenAllergens: hiddenAllergens.includes(allergen)
        ? hiddenAllergens.filter((hidden) => hidden !== allergen)
        : [...hiddenAllergens, allergen],
    });
  // Clear names only the two fields that this dialog offers, so a category or search text is not
  // part of the change.
  const footer = (
    <div className="flex gap-3">
      <button
        type="button"
        className="btn"
        onClick={() => onChange({ diet: null, hiddenAllergens: [] })}
      >
        Clear
      </button>
      <button type="button" className="btn kv-menu-btn flex-1" onClick={onClose}>
        Show {dishCount} dishes
      </button>
    </div>
  );
  // Diets exclude each other, and pressing the chosen one again reports null, the same as All.
  // Allergens are switched one by one.
  return (
    <Modal open={open} onClose={onClose} title="Filters" footer={footer}>
      <div className="grid gap-5">
        <fieldset>
          <legend className="mb-2 font-bold">Dietary Classification</legend>
          <div className="flex flex-wrap gap-2">
            <Choice isChosen={diet === null} onPress={() => onChange({ diet: null })}>
              All
            </Choice>
            {DIET_ORDER.map((id) => (
              <Choice
                key={id}
                isChosen={diet === id}
                onPress={() => onChange({ diet: diet === id ? null : id })}
              >
                {DIET_TYPES[id].symbol} {DIET_TYPES[id].label}
              </Choice>
            ))}
          </div>
        </fieldset>
        {allergens.length > 0 && (
          <fieldset>
            <legend className="mb-2 font-bold">Hide dishes containing</legend>
            <div className="flex flex-wrap gap-2">
              {allergens.map((allergen) => {
                // Compares exact strings, so the filter must hold the names in the same spelling
                // as the list on offer.
                const isHidden = hiddenAllergens.includes(allergen);
                // A word that isAllergen doesn't know is marked as not to be translated, so that
                // browser translation leaves it as it is written.
                return (
                  <Choice
                    key={allergen}
                    isChosen={isHidden}
                    onPress={() => toggleAllergen(allergen)}
                  >
                    {isHidden && "🚫 "}
                    <span
                      translate={isAllergen(allergen) ? undefined : "no"}
                      className="[overflow-wrap:anywhere] first-letter:uppercase"
                    >
                      {allergen}
                    </span>
                  </Choice>
                );
              })}
            </div>
            {hasUnclear && (
              <p className="mt-2 font-semibold text-warning">
                Dishes that say “Ask us” may contain it, too.
              </p>
            )}
          </fieldset>
        )}
      </div>
    </Modal>
  );
}

type ChoiceProps = { isChosen: boolean; onPress: () => void; children: React.ReactNode };

/**
 * The state is given by aria-pressed as well as by colour, so that screen readers announce it.
 */
function Choice({ isChosen, onPress, children }: ChoiceProps) {
  return (
    <button
      type="button"
      className={`btn btn-sm ${isChosen ? "kv-menu-btn" : ""}`}
      aria-pressed={isChosen}
      onClick={onPress}
    >
      {children}
    </button>
  );
}
