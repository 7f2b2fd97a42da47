/*
 * Draws the row of small marks under a dish: diet, spice, extras, allergens, recipe cost and why
 * it is off. Marks with nothing to say are left out.
 */
import { clearAllergens } from "../../core/allergens";
import { AskUs, DietBadge, spiceLevelInfo } from "../dish";
import type { Dish } from "../menu-data";

type Props = {
  dish: Dish;
  extrasCount: number;
  /** What a portion costs by the head office's recipe. */
  bomCost?: string;
  /** What the head office has recalled, where that is why the dish is off. */
  recall?: string;
};

/**
 * The recall text appears only while the dish is not available; without one the row just says "Not
 * available".
 */
export function DishBadges({ dish, extrasCount, bomCost, recall }: Props) {
  const spice = spiceLevelInfo(dish.spice_level);
  // The count and tooltip use this reduced list, while AskUs gets the dish's allergens as stored
  // and decides from those.
  const allergens = clearAllergens(dish.allergens);
  return (
    <span className="flex flex-wrap items-center gap-x-2 gap-y-1 text-muted text-xs">
      <DietBadge dietLabels={dish.diet_labels} />
      {spice && (
        <span role="img" aria-label={spice.label} title={spice.label}>
          {spice.icon}
        </span>
      )}
      {extrasCount > 0 && <span>➕ {extrasCount} extras</span>}
      {allergens.length > 0 && (
        <span title={`Allergens: ${allergens.join(", ")}`}>⚠️ {allergens.length}</span>
      )}
      <AskUs allergens={dish.allergens} />
      {bomCost && <span>{`🧪 BOM ${bomCost}`}</span>}
      {!dish.available && (
        <span className="font-bold text-danger">
          {recall ? `⚠️ HQ recall: ${recall}` : "Not available"}
        </span>
      )}
    </span>
  );
}
