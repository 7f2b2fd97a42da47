/*
 * Works out figures from reviews that are already loaded, without fetching or storing anything.
 * Dish votes come in as unchecked data, pass through dishRatings, and are tallied by name before
 * they are ranked.
 */
import type { Database } from "../../../backend/schema";

type Feedback = Database["public"]["Tables"]["feedback"]["Row"];
export type Review = Pick<
  Feedback,
  "id" | "rating" | "comment" | "table_id" | "status" | "created_at"
> & { item_ratings: unknown };
export type DishTally = { name: string; up: number; down: number };
type DishRating = { name: string; up: boolean };

const THIRTY_DAYS_MS = 2_592_000_000;

/**
 * Anything but an array, such as null, counts as no votes. The entries themselves aren't checked.
 */
export const dishRatings = ({ item_ratings }: Pick<Review, "item_ratings">): DishRating[] =>
  Array.isArray(item_ratings) ? item_ratings : [];

export const stars = (rating: number) => "★".repeat(rating) + "☆".repeat(5 - rating);

export const REVIEW_FILTERS = {
  all: () => true,
  attention: ({ rating, status }: Review) => rating <= 3 && status === "new",
  five: ({ rating }: Review) => rating === 5,
};
export type ReviewFilter = keyof typeof REVIEW_FILTERS;

/** What the last 30 days' ratings come to. */
export function ratingsOfMonth(reviews: readonly Review[], now = Date.now()) {
  const recent = reviews.filter(({ created_at }) => now - Date.parse(created_at) < THIRTY_DAYS_MS);
  const sum = recent.reduce((total, { rating }) => total + rating, 0);
  return {
    count: recent.length,
    average: recent.length ? sum / recent.length : 0,
    distribution: [5, 4, 3, 2, 1].map((rating) => ({
      rating,
      count: recent.filter((review) => review.rating === rating).length,
    })),
  };
}

/** The dishes that guests like and dislike most. One vote alone says nothing. */
export function rankDishes(reviews: readonly Review[]) {
  const tallies = new Map<string, DishTally>();
  // Votes are joined by the exact name, so two spellings make two dishes.
  for (const { name, up } of reviews.flatMap(dishRatings)) {
    const tally = tallies.get(name) ?? { name, up: 0, down: 0 };
    tallies.set(name, tally);
    if (up) tally.up++;
    else tally.down++;
  }
  // The added votes, one up and one down, temper small samples: 2 of 2 scores 3/4, but 9 of 10
  // scores 10/12 and ranks higher.
  const score = ({ up, down }: DishTally) => (up + 1) / (up + down + 2);
  const ranked = [...tallies.values()].filter(({ up, down }) => up + down >= 2);
  // toSorted copies, so both lists start from the same untouched ranking, and with few dishes one
  // can appear in both.
  return {
    favourites: ranked.toSorted((a, b) => score(b) - score(a)).slice(0, 3),
    needAttention: ranked
      .filter(({ down }) => down > 0)
      .toSorted((a, b) => score(a) - score(b))
      .slice(0, 3),
  };
}
