/*
 * Draws one dish of the guest menu as a row: a wide button with picture, texts and price that
 * opens the dish, and next to it a small area for ordering. The two are siblings because a button
 * must not contain another button. What the small area shows depends on the dish first and the
 * menu context second: a notice when the dish is unavailable, an arrow to the details where
 * nothing can be ordered, and OrderButtons otherwise, which change the cart or open the dish.
 */
import { memo } from "react";
import {
  AskUs,
  DietBadge,
  DishMedia,
  dishMediaList,
  spiceLevelInfo,
  useDishTexts,
} from "../../menu/dish";
import type { GuestDish } from "./dishes";
import { useDishQuantity, useGuestMenu } from "./menu-context";

type Props = { dish: GuestDish; category: string; color: string };

/** As low as its picture, or as its words without one, so that a phone shows several dishes at once. */
export const DishRow = memo(function DishRow({ dish, category, color }: Props) {
  const { canOrder, money, openDish } = useGuestMenu();
  const { name, description } = useDishTexts(dish);
  const spice = spiceLevelInfo(dish.spice_level);
  // Decides the layout of the picture box. DishMedia is positioned absolutely and gives the box no
  // height, so a picture needs the fixed one; without a picture the box stretches to the height of
  // the texts beside it.
  const hasPicture = dishMediaList(dish).length > 0;
  // Tested by type and not by truth, so that an offer price of 0 still counts as an offer. With a
  // price of 100 and an offer of 80, the row shows 80 and strikes out 100.
  const isOffer = typeof dish.happy_hour_price === "number";
  // Conditions that fail leave false in the list, and the filter has to drop it: otherwise the
  // list would never be empty. A dish with 3 left and one option group reads "Only 3 left ·
  // Customisable", with another dot if a description follows.
  const remarks = [
    dish.available && typeof dish.left === "number" && `Only ${dish.left} left`,
    dish.available && dish.groups.length > 0 && "Customisable",
  ].filter(Boolean);

  // The order area lies over the bottom corner of the wide button, so the price line keeps padding
  // free at its end; a wider order area needs more of it.
  return (
    <article className="relative border-line border-b last:border-0">
      <button
        type="button"
        disabled={!dish.available}
        onClick={() => openDish(dish)}
        className={`flex w-full gap-2.5 py-1.5 text-start ${dish.available ? "" : "opacity-60"}`}
      >
        <span
          className={`relative w-21 shrink-0 overflow-hidden rounded-xl ${hasPicture ? "h-18" : ""} ${dish.available ? "" : "grayscale"}`}
        >
          <DishMedia
            path={dish.image_path}
            images={dish.images}
            videos={dish.videos}
            name={dish.name}
            category={category}
            color={color}
            className={`absolute inset-0 size-full ${hasPicture ? "" : "pb-4"}`}
            emojiClassName="text-2xl"
          />
          {isOffer && (
            <span className="chip tone-success absolute start-1 top-1 min-h-0 px-1.5 text-xs">
              −{dish.happy_hour_discount}%
            </span>
          )}
          <span className="absolute inset-x-0 bottom-1 grid justify-items-center">
            <DietBadge dietLabels={dish.diet_labels} />
          </span>
        </span>
        <span className="flex min-w-0 flex-1 flex-col">
          <span
            translate="no"
            className="line-clamp-3 hyphens-auto font-bold leading-5 [overflow-wrap:anywhere]"
          >
            {name}
          </span>
          <AskUs
            allergens={dish.allergens}
            className="line-clamp-2 font-semibold text-sm text-warning leading-5"
          />
          <span className="truncate text-muted text-sm leading-5 empty:hidden">
            {spice && <span title={spice.label}>{spice.icon} </span>}
            {remarks.length > 0 && (
              <span className="font-semibold text-warning">
                {remarks.join(" · ")}
                {description && " · "}
              </span>
            )}
            {description}
          </span>
          <span className="mt-auto flex min-h-8 items-center gap-1.5 pe-26 font-bold">
            {money(dish.happy_hour_price ?? dish.price)}
            {isOffer && <s className="font-normal text-muted text-sm">{money(dish.price)}</s>}
          </span>
        </span>
      </button>
      <div className="absolute end-0 bottom-1.5 grid w-24">
        {!dish.available ? (
          <span className="chip justify-center px-0">Not available</span>
        ) : canOrder ? (
          <OrderButtons dish={dish} name={name} />
        ) : (
          <button
            type="button"
            className={`btn btn-sm min-h-8.5 justify-self-end ${LARGER_TO_TOUCH}`}
            aria-label={`View ${name} details`}
            onClick={() => openDish(dish)}
          >
            ›
          </button>
        )}
      </div>
    </article>
  );
});

/** Drawn low, touched high. */
const LARGER_TO_TOUCH = "relative after:absolute after:inset-x-0 after:-inset-y-1.5";

/**
 * A component of its own, so that only rows that can be ordered call useDishQuantity.
 */
function OrderButtons({ dish, name }: { dish: GuestDish; name: string }) {
  const { cart, openDish, addDish, isStore } = useGuestMenu();
  const quantity = useDishQuantity(dish.id);
  const hasOptions = dish.groups.length > 0;
  // Options have to be chosen in the dialog first; a dish without them goes straight into the
  // cart.
  const addOne = () => (hasOptions ? openDish(dish) : addDish(dish));

  // In the store a dish with options keeps this button after it was added and carries its count,
  // as in "+ Add (2)". Other dishes change to minus and plus from the first one on.
  if (quantity === 0 || (isStore && hasOptions)) {
    return (
      <button
        type="button"
        className={`btn kv-menu-btn min-h-8.5 whitespace-nowrap rounded-lg px-1 ${LARGER_TO_TOUCH}`}
        aria-label={`Add ${name}`}
        onClick={addOne}
      >
        {isStore ? "+ Add" : "Add"}
        {quantity > 0 && ` (${quantity})`}
      </button>
    );
  }
  // Minus takes from the line of this dish that was added last, whatever its options, and a line
  // that reaches 0 leaves the cart.
  return (
    <div className="kv-menu-btn flex items-center rounded-lg font-extrabold">
      <button
        type="button"
        className={`h-8.5 flex-1 text-xl leading-none ${LARGER_TO_TOUCH}`}
        aria-label={`Decrease ${name}`}
        onClick={() => cart.takeOne(dish.id)}
      >
        −
      </button>
      <output className="min-w-6 text-center">{quantity}</output>
      <button
        type="button"
        className={`h-8.5 flex-1 text-xl leading-none ${LARGER_TO_TOUCH}`}
        aria-label={`Increase ${name}`}
        onClick={addOne}
      >
        +
      </button>
    </div>
  );
}
