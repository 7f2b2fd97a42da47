/*
 * Draws one dish as a list row: texts and price on one side, picture on the other, and a small
 * control laid over the picture's lower edge. Tapping the row opens the dish through the table
 * context. The control depends on the dish and the table: a notice when the dish is unavailable,
 * order buttons when ordering is allowed, otherwise a button that opens the details.
 */
import { memo } from "react";
import { DietBadge, DishMedia, dishMediaList, localizeDish, spiceLevelInfo } from "../../menu/dish";
import { withOneLess } from "./cart";
import { DishPrice } from "./DishPrice";
import type { GuestDish } from "./queries";
import { useDishQuantity, useTableContext } from "./table-context";

type Props = { dish: GuestDish; category: string; color: string };

/**
 * memo skips a new render while dish, category and color stay identical, so callers should pass
 * the same dish object as long as nothing changed. Changes in the table context still get through.
 */
export const DishRow = memo(function DishRow({ dish, category, color }: Props) {
  const { canOrder, openDish } = useTableContext();
  const { name, description } = localizeDish(dish);
  const spice = spiceLevelInfo(dish.spice_level);
  // Without a picture the row is lower, so that a menu of words reads like one.
  const hasPicture = dishMediaList(dish).length > 0;
  // Conditions that fail leave false behind, which the filter removes. A dish with left at 3 and
  // option groups gives "Only 3 left · Customisable"; a null left gives no stock remark, and an
  // unavailable dish gets no remarks at all.
  const remarks = [
    dish.available && dish.left !== null && `Only ${dish.left} left`,
    dish.available && dish.groups.length > 0 && "Customisable",
  ].filter(Boolean);

  // The control is a sibling of the large button, since HTML does not allow a button inside
  // another. It is placed absolutely, so its top offset has to change together with the picture's
  // height.
  return (
    <article className="relative border-line border-b last:border-0">
      <button
        type="button"
        disabled={!dish.available}
        onClick={() => openDish(dish)}
        className={`flex w-full items-start gap-3 py-4 text-start ${dish.available ? "" : "opacity-60"}`}
      >
        <span className="grid min-w-0 flex-1 justify-items-start gap-1">
          <span className="flex items-center gap-1.5 empty:hidden">
            <DietBadge dietLabels={dish.diet_labels} />
            {spice && <span title={spice.label}>{spice.icon}</span>}
          </span>
          <span className="line-clamp-4 hyphens-auto font-bold text-[1.0625rem] leading-snug [overflow-wrap:anywhere]">
            {name}
          </span>
          <DishPrice dish={dish} />
          {description && (
            <span className="line-clamp-1 text-muted text-sm leading-snug">{description}</span>
          )}
          {remarks.length > 0 && (
            <span className="font-semibold text-sm text-warning">{remarks.join(" · ")}</span>
          )}
        </span>
        <span
          className={`w-28 shrink-0 overflow-hidden rounded-2xl ${hasPicture ? "mb-5 h-28" : "mb-8 h-15"} ${dish.available ? "" : "grayscale"}`}
        >
          <DishMedia
            path={dish.image_path}
            images={dish.images}
            videos={dish.videos}
            name={dish.name}
            category={category}
            color={color}
            className={hasPicture ? "size-full" : "size-full pb-2"}
          />
        </span>
      </button>
      <div className={`absolute end-1 grid w-26 ${hasPicture ? "top-26" : "top-17"}`}>
        {!dish.available ? (
          <span className="chip justify-center">Not available</span>
        ) : canOrder ? (
          <OrderButtons dish={dish} name={name} />
        ) : (
          <button
            type="button"
            className="btn btn-sm justify-self-end"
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

/**
 * Mounted only for an available dish at a table that may order, so neither is checked again here.
 */
function OrderButtons({ dish, name }: { dish: GuestDish; name: string }) {
  const { cart, openDish, addDish } = useTableContext();
  const quantity = useDishQuantity(dish.id);
  // A dish with groups needs its options picked first, so both Add and + open the dish instead of
  // adding it straight away.
  const addOne = () => (dish.groups.length > 0 ? openDish(dish) : addDish(dish));

  if (quantity === 0) {
    return (
      <button
        type="button"
        className="btn kv-menu-btn min-h-10 rounded-xl shadow-md"
        aria-label={`Add ${name}`}
        onClick={addOne}
      >
        Add
      </button>
    );
  }
  // Minus reads the lines from the cart at the moment of the tap, not from the last render, and
  // stores what withOneLess makes of them. When the quantity is back at 0, the branch above shows
  // Add again.
  return (
    <div className="kv-menu-btn flex items-center rounded-xl font-extrabold shadow-md">
      <button
        type="button"
        className="h-10 flex-1 text-xl leading-none"
        aria-label={`Decrease ${name}`}
        onClick={() => cart.change(withOneLess(cart.getLines(), dish.id))}
      >
        −
      </button>
      <output className="min-w-6 text-center">{quantity}</output>
      <button
        type="button"
        className="h-10 flex-1 text-xl leading-none"
        aria-label={`Increase ${name}`}
        onClick={addOne}
      >
        +
      </button>
    </div>
  );
}
