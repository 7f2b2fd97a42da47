/*
 * Turns a table's menu and offers into what the guest sees. A `MenuFilter` holds all his choices:
 * `withoutEnded` clears those that the current menu no longer has, `filterDishes` applies them,
 * and `groupDishes` can then put the dishes under their categories. The remaining functions choose
 * which offers to show and put them into words. Nothing here keeps state or changes its input.
 */
import { type DietClass, matchesDietFilter } from "../../menu/dish";
import { sortByNameOrOrder, sortMenuItems } from "../../menu/sorting";
import type { GuestCategory, GuestDish, Offer, TableState } from "./queries";

export type MenuFilter = {
  /**
   * The value "all" stands for no choice and is compared as such, so it can't serve as a
   * category's id.
   */
  category: string;
  search: string;
  hiddenAllergens: readonly string[];
  diet: DietClass | null;
  offer: string | null;
};

export const NO_FILTER: MenuFilter = {
  category: "all",
  search: "",
  hiddenAllergens: [],
  diet: null,
  offer: null,
};

export function filterDishes(
  dishes: readonly GuestDish[],
  filter: MenuFilter,
  offers: readonly Offer[],
) {
  const words = filter.search.trim().toLowerCase();
  // An unknown or null id finds no offer, and the check below then lets every dish through.
  const offer = offers.find(({ id }) => id === filter.offer);
  // An empty search is part of any text, so it excludes nothing. The line break between name and
  // description keeps a search from matching across the two.
  const found = dishes.filter(
    (dish) =>
      (filter.category === "all" || dish.category_id === filter.category) &&
      `${dish.name}\n${dish.description ?? ""}`.toLowerCase().includes(words) &&
      !dish.allergens?.some((allergen) => filter.hiddenAllergens.includes(allergen)) &&
      matchesDietFilter(dish.diet_labels, filter.diet) &&
      (!offer || isInOffer(dish, offer)),
  );
  return sortMenuItems(found);
}

function isInOffer(dish: GuestDish, offer: Offer): boolean {
  if (offer.applies_to === "all") return true;
  if (offer.applies_to === "category") {
    // Without the null check, an offer that lacks a category would match the dishes that have
    // none.
    return offer.category_id !== null && offer.category_id === dish.category_id;
  }
  // A missing list of items, or an unknown kind of offer, matches no dish.
  return offer.applies_to === "items" && Boolean(offer.item_ids?.includes(dish.id));
}

export type DishGroup = { id: string; name: string; color: string | null; dishes: GuestDish[] };

/** By category, in the order of their names; what has none comes last. */
export function groupDishes(
  dishes: readonly GuestDish[],
  categories: readonly GuestCategory[],
): DishGroup[] {
  const groups = sortByNameOrOrder(categories).map(
    (category): DishGroup => ({
      ...category,
      dishes: [],
    }),
  );
  const other: DishGroup = { id: "other", name: "More Dishes", color: null, dishes: [] };
  // The map holds the same objects as `groups`, so a dish added through it appears in the result.
  const byId = new Map(groups.map((group) => [group.id, group]));
  // Dishes keep the order they came in, so sort them before grouping. A category that isn't listed
  // counts like none.
  for (const dish of dishes) (byId.get(dish.category_id ?? "") ?? other).dishes.push(dish);
  return [...groups, other].filter(({ dishes }) => dishes.length > 0);
}

export function listAllergens(dishes: readonly GuestDish[]): string[] {
  return [...new Set(dishes.flatMap(({ allergens }) => allergens ?? []))].sort();
}

/** The menu changes while a guest reads it: a category or offer that ended holds him no longer. */
export function withoutEnded(
  filter: MenuFilter,
  categories: readonly GuestCategory[],
  offers: readonly Offer[],
): MenuFilter {
  // "All" is normally not in the list either, and falls back to itself.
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
  // The happy hour stands in only when there are no offers; without either, the list is empty.
  const active = offers.length > 0 || !happy_hour ? offers : [happy_hour];
  return { active, all: all_offers.length > 0 ? all_offers : active };
}

export function discountText({ discount_type, discount_value }: Offer, money: Money): string {
  return discount_type === "percent" ? `${discount_value}%` : money(discount_value);
}

const WEEKDAYS = ["Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"];

/**
 * Days count from Sunday as 0, and unknown numbers are dropped: [0, 5, 9] gives "Sun, Fri". No
 * days, or none that are known, reads as all days.
 */
export function offerDays({ days }: Offer): string {
  return (days ?? []).flatMap((day) => WEEKDAYS[day] ?? []).join(", ") || "All days";
}

export type Money = (amount: number) => string;
