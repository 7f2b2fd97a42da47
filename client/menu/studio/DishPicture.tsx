/*
 * Wraps a dish's media for cards and rows, greys it out while the dish is unavailable, and puts a
 * film mark in the corner if it has videos.
 */
import { DishMedia } from "../dish";
import type { Dish, MenuCategory } from "../menu-data";

type Props = {
  dish: Dish;
  category: MenuCategory | null;
  playCoverVideo?: boolean;
  className: string;
  emojiClassName?: string;
};

/**
 * look carries playCoverVideo and emojiClassName on to DishMedia unchanged.
 */
export function DishPicture({ dish, category, className, ...look }: Props) {
  return (
    <span className="relative block shrink-0">
      <DishMedia
        path={dish.image_path}
        images={dish.images}
        videos={dish.videos}
        name={dish.name}
        category={category?.name}
        color={category?.color}
        className={`${className} ${dish.available ? "" : "opacity-60 grayscale"}`}
        {...look}
      />
      {dish.videos?.length ? <span className="absolute end-1 bottom-1 text-xs">🎬</span> : null}
    </span>
  );
}
