/*
 * Draws one dish of the menu studio as a picture card for the card view. The large upper part is a
 * button that hands the dish to actions.open, while the recipe button and the availability switch
 * sit below it, because a button may not hold other buttons. The card keeps no state: price and
 * costs arrive as finished text, and each press goes back to the parent through actions.
 */
import { memo } from "react";
import { useDishTexts } from "../dish";
import type { Dish, MenuCategory } from "../menu-data";
import { AvailabilitySwitch } from "./AvailabilitySwitch";
import { DishBadges } from "./DishBadges";
import { DishPicture } from "./DishPicture";
import { BomButton, type DishActions } from "./DishRow";

type Props = {
  dish: Dish;
  category: MenuCategory | null;
  price: string;
  extrasCount: number;
  bomCost?: string;
  recall?: string;
  bomUse?: "define" | "view";
  actions: DishActions;
};

/**
 * memo compares props one by one by identity, so a card is skipped while its dish, category and
 * actions stay the same objects and its texts are equal.
 */
export const DishCard = memo(function DishCard({
  dish,
  category,
  price,
  extrasCount,
  bomCost,
  recall,
  bomUse,
  actions,
}: Props) {
  // The shown texts come with their own language, which goes into the lang attributes for screen
  // readers.
  const { name, description, lang } = useDishTexts(dish);
  return (
    <div className="flex flex-col overflow-hidden rounded-2xl border border-line bg-surface">
      <button
        type="button"
        onClick={() => actions.open(dish)}
        className="flex flex-1 flex-col text-start -outline-offset-3"
      >
        <DishPicture
          dish={dish}
          category={category}
          playCoverVideo={dish.available}
          className="aspect-[4/3] w-full"
          emojiClassName="text-6xl"
        />
        <span className="grid w-full gap-1 p-3 pb-1">
          <span className="sr-only">Edit</span>
          <span translate="no" lang={lang} className="line-clamp-2 font-bold leading-snug">
            {name}
          </span>
          {description && (
            <span lang={lang} className="truncate text-muted text-sm">
              {description}
            </span>
          )}
          <DishBadges dish={dish} extrasCount={extrasCount} bomCost={bomCost} recall={recall} />
        </span>
      </button>
      <div className="flex items-center justify-between px-3 pb-1">
        <span className="font-bold">{price}</span>
        <BomButton dish={dish} bomUse={bomUse} actions={actions} />
        <AvailabilitySwitch
          name={name}
          isAvailable={dish.available}
          recall={recall}
          onToggle={() => actions.toggleAvailability(dish)}
        />
      </div>
    </div>
  );
});
