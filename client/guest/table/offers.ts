/*
 * Adds offers to the menu's own dish filter and puts them into words. `TableFilter` extends that
 * filter with the chosen offer, `dishesOfOffer` narrows the dishes by it, and `withoutEnded`
 * resets choices that the current menu no longer has. The other functions pick the offers to show
 * and write out their discounts and days.
 */
import { type DishFilter, type GuestCategory, type GuestDish, WHOLE_MENU } from "../menu/dishes";
import type { Money } from "../menu/menu-context";
import type { Offer, TableState } from "./queries";

export type TableFilter = DishFilter & { offer: string | null };
/**
 * Built on `WHOLE_MENU`, so the category that `withoutEnded` falls back to is the menu's own
 * default.
 */
export const NO_FILTER: TableFilter = { ...WHOLE_MENU, offer: null };

/** Without an offer that still runs, everything. */
export function dishesOfOffer(
  dishes: readonly GuestDish[],
  offers: readonly Offer[],
  chosen: string | null,
): readonly GuestDish[] {
  const offer = offers.find(({ id }) => id === chosen);
  // Without an offer, the same array comes back, not a copy.
  return offer ? dishes.filter((dish) => isInOffer(dish, offer)) : dishes;
}

function isInOffer(dish: GuestDish, offer: Offer): boolean {
  if (offer.applies_to === "all") return true;
  if (offer.applies_to === "category") {
    // Two nulls are equal, so without the first check an offer lacking its category would take in
    // each dish that has none.
    return offer.category_id !== null && offer.category_id === dish.category_id;
  }
  return offer.applies_to === "items" && Boolean(offer.item_ids?.includes(dish.id));
}

/** The menu changes while a guest reads it: a category or offer that ended holds him no longer. */
export function withoutEnded(
  filter: TableFilter,
  categories: readonly GuestCategory[],
  offers: readonly Offer[],
): TableFilter {
  const isKnown = categories.some(({ id }) => id === filter.category);
  const isRunning = offers.some(({ id }) => id === filter.offer);
  return {
    ...filter,
    category: isKnown ? filter.category : NO_FILTER.category,
    offer: isRunning ? filter.offer : null,
  };
}

type OfferLists = Pick<TableState, "offers" | "happy_hour" | "all_offers">;

export function offersOf({ offers, happy_hour, all_offers }: OfferLists) {
  // The happy hour is used only when the list of offers is empty.
  const active = offers.length > 0 || !happy_hour ? offers : [happy_hour];
  return { active, all: all_offers.length > 0 ? all_offers : active };
}

export function discountText({ discount_type, discount_value }: Offer, money: Money): string {
  // A percentage of 20 reads "20%"; any other kind is an amount, written by the caller's `money`.
  return discount_type === "percent" ? `${discount_value}%` : money(discount_value);
}

const WEEKDAYS = ["Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"];

export function offerDays({ days }: Offer): string {
  // A number outside 0 to 6 has no name and is skipped; if nothing is left, the text is "All
  // days".
  return (days ?? []).flatMap((day) => WEEKDAYS[day] ?? []).join(", ") || "All days";
}
