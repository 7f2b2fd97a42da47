/*
 * Draws a dish as a large card with its picture, labels, facts and price, and opens the dish when
 * pressed. The menu context decides between two shapes: normally the whole card is one button with
 * a plus sign as decoration, while in store mode the card becomes an article that holds that
 * button and a separate one for ordering. The quantity in the cart is read only by the separate
 * button, through its own hook.
 */
import { memo } from "react";
import { clearAllergens } from "../../core/allergens";
import {
  AskUs,
  DietBadge,
  DishMedia,
  dishMediaList,
  isVideoUrl,
  spiceLevelInfo,
  useDishTexts,
} from "../../menu/dish";
import type { GuestDish } from "./dishes";
import { useDishQuantity, useGuestMenu } from "./menu-context";

type Props = { dish: GuestDish; category: string; color: string };

export const DishCard = memo(function DishCard({ dish, category, color }: Props) {
  const { money, canOrder, openDish, isStore } = useGuestMenu();
  const { name, description } = useDishTexts(dish);
  const spice = spiceLevelInfo(dish.spice_level);
  // Tests the type and not the truth of the value, so an offer price of 0 still counts as an
  // offer.
  const isOffer = typeof dish.happy_hour_price === "number";
  // Conditions that don't hold leave false, 0, null or undefined behind, and the filter drops
  // them: 0 preparation minutes give no chip. The stock is tested by type instead, so an available
  // dish with left at 0 would read "Only 0 left". The texts also serve as React keys below, so two
  // equal ones would clash.
  const facts = [
    ...clearAllergens(dish.allergens ?? []).map((allergen) => `⚠ ${allergen}`),
    dish.prep_minutes && `⏱ ${dish.prep_minutes} min`,
    dish.available && typeof dish.left === "number" && `Only ${dish.left} left`,
    isOffer && `🏷️ ${dish.offer_name || "Special Offer"}`,
  ].filter(Boolean);

  // The frame belongs to whichever element is outermost: the button itself, or in store mode the
  // article around it.
  const look = "kv-menu-card flex flex-col overflow-hidden rounded-3xl border border-line";
  // Everything inside is built from spans because a button may hold only inline-level content. An
  // unavailable dish disables the button, so its details can't be opened from here. The discount
  // percentage is taken from the dish as it is and not worked out from the two prices.
  const card = (
    <button
      type="button"
      disabled={!dish.available}
      onClick={() => openDish(dish)}
      className={`text-start ${isStore ? "flex flex-1 flex-col" : look}`}
    >
      <span className="relative block w-full">
        <DishMedia
          path={dish.image_path}
          images={dish.images}
          videos={dish.videos}
          playCoverVideo={dish.available}
          name={dish.name}
          category={category}
          color={color}
          className={`aspect-video w-full ${dish.available ? "" : "grayscale"}`}
          emojiClassName="text-6xl"
        />
        <MediaHint dish={dish} />
      </span>
      <span className="flex w-full flex-1 gap-3 p-4">
        <span className="grid min-w-0 flex-1 content-start justify-items-start gap-1.5">
          <span className="flex items-center gap-1.5 empty:hidden">
            <DietBadge dietLabels={dish.diet_labels} />
            {spice && <span title={spice.label}>{spice.icon}</span>}
          </span>
          <span translate="no" className="font-bold text-lg leading-snug [overflow-wrap:anywhere]">
            {name}
          </span>
          {!dish.available && <span className="font-semibold text-danger">🚫 Not available</span>}
          {description && <span className="line-clamp-2 text-muted text-sm">{description}</span>}
          <span className="flex flex-wrap gap-1 empty:hidden">
            <AskUs allergens={dish.allergens} className="chip tone-warning min-h-0 px-2 text-xs" />
            {facts.map((fact) => (
              <span key={String(fact)} className="chip min-h-0 px-2 text-xs">
                {fact}
              </span>
            ))}
          </span>
        </span>
        <span className="grid shrink-0 content-start justify-items-end gap-0.5">
          {isOffer && <s className="text-muted text-sm">{money(dish.price)}</s>}
          <span className="font-extrabold text-lg">
            {money(dish.happy_hour_price ?? dish.price)}
          </span>
          {isOffer && (
            <span className="font-bold text-sm text-success">−{dish.happy_hour_discount}%</span>
          )}
          {!dish.available ? (
            <span className="text-muted text-sm">Not available</span>
          ) : (
            canOrder &&
            !isStore && (
              <span
                aria-hidden
                className="kv-menu-btn mt-1 grid size-11 place-items-center rounded-full text-2xl leading-none"
              >
                +
              </span>
            )
          )}
        </span>
      </span>
    </button>
  );
  // A button can't be nested in another button, so the ordering button has to be a sibling of the
  // card, and both need the article around them.
  if (!isStore) return card;
  return (
    <article className={look}>
      {card}
      {canOrder && <AddToOrder dish={dish} />}
    </article>
  );
});

/**
 * A dish with option groups opens its details first, since the guest may have choices to make
 * there; one without groups goes straight into the cart. The label counts what is there already:
 * with 2 it ends in "(2 in cart)", with 0 nothing is added.
 */
function AddToOrder({ dish }: { dish: GuestDish }) {
  const { openDish, addDish } = useGuestMenu();
  const quantity = useDishQuantity(dish.id);
  return (
    <button
      type="button"
      className="btn kv-menu-btn m-3 mt-0"
      onClick={() => (dish.groups.length > 0 ? openDish(dish) : addDish(dish))}
    >
      + Add to Order{quantity > 0 && ` (${quantity} in cart)`}
    </button>
  );
}

function MediaHint({ dish }: { dish: GuestDish }) {
  // Counted over the combined media list, so videos in it don't add to the number of photos.
  const photos = dishMediaList(dish).filter(({ type }) => type === "photo").length;
  // The main image path can itself point to a video, so an empty videos list alone doesn't rule
  // one out.
  const hasVideo = dish.videos.length > 0 || isVideoUrl(dish.image_path);
  // The first match wins: unavailability hides the media hints, and a video hides the photo count.
  // Three photos without a video give "📷 3"; a single photo gives false, and then no badge is
  // drawn.
  const hint = !dish.available
    ? "Not available"
    : hasVideo
      ? "▶ Video"
      : photos > 1 && `📷 ${photos}`;
  if (!hint) return null;
  return (
    <span className="absolute end-3 top-3 rounded-full bg-black/65 px-2.5 py-1 font-semibold text-sm text-white">
      {hint}
    </span>
  );
}
