import { memo } from "react";
import { Switch } from "../../core/ui/Switch";
import { DishMedia, localizeDish } from "../dish";
import type { Dish, MenuCategory } from "../menu-data";
import { DishBadges } from "./DishBadges";
import type { DishActions } from "./DishRow";

type Props = {
  dish: Dish;
  category: MenuCategory | null;
  price: string;
  extrasCount: number;
  actions: DishActions;
};

export const DishCard = memo(function DishCard({
  dish,
  category,
  price,
  extrasCount,
  actions,
}: Props) {
  const { name, description } = localizeDish(dish);
  return (
    <div className="flex flex-col overflow-hidden rounded-2xl border border-line bg-surface">
      <button
        type="button"
        aria-label={`Edit ${name}`}
        onClick={() => actions.open(dish)}
        className="flex flex-1 flex-col text-start -outline-offset-3"
      >
        <span className="relative block w-full">
          <DishMedia
            path={dish.image_path}
            images={dish.images}
            videos={dish.videos}
            playCoverVideo={dish.available}
            name={dish.name}
            category={category?.name}
            color={category?.color}
            className={`aspect-[4/3] w-full ${dish.available ? "" : "opacity-60 grayscale"}`}
            emojiClassName="text-6xl"
          />
          {dish.videos?.length ? <span className="absolute end-2 bottom-2">🎬</span> : null}
        </span>
        <span className="grid w-full gap-1 p-3 pb-1">
          <span lang="en" className="line-clamp-2 font-bold leading-snug">
            {name}
          </span>
          {description && (
            <span lang="en" className="truncate text-muted text-sm">
              {description}
            </span>
          )}
          <DishBadges dish={dish} extrasCount={extrasCount} />
        </span>
      </button>
      <div className="flex items-center justify-between px-3 pb-1">
        <span className="font-bold">{price}</span>
        <Switch
          checked={dish.available}
          onChange={() => actions.toggleAvailability(dish)}
          label={`${name} available`}
          caption={dish.available ? "On" : "Off"}
          title={
            dish.available ? "Available — tap to switch off" : "Not available — tap to switch on"
          }
        />
      </div>
    </div>
  );
});
