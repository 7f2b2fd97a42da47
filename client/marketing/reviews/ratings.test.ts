/*
 * Checks the edge of the 30-day window and the order in which dishes are ranked, with a fixed
 * clock in place of the real one.
 */
import { expect, test } from "vitest";
import { type Review, rankDishes, ratingsOfMonth } from "./ratings";

const NOW = Date.parse("2026-05-31T12:00Z");
const review = (rating: number, created_at: string, item_ratings: unknown = null) =>
  ({ id: created_at, rating, created_at, item_ratings, status: "new" }) as Review;

test("the month's figures leave older reviews out", () => {
  // Noon on 1 May is exactly 30 days before NOW and falls out; one second later still counts. That
  // leaves (5 + 2) / 2 = 3.5.
  const reviews = [review(5, "2026-05-30T12:00Z"), review(2, "2026-05-01T12:00:01Z")];
  const month = ratingsOfMonth([...reviews, review(1, "2026-05-01T12:00Z")], NOW);
  expect(month).toMatchObject({ count: 2, average: 3.5 });
  expect(month.distribution.map(({ count }) => count)).toEqual([1, 0, 0, 1, 0]);
  expect(ratingsOfMonth([], NOW).average).toBe(0);
});

test("dishes are ranked by their votes, one vote alone doesn't count", () => {
  const votes = (...names: string[]) =>
    names.map((name) => ({ name: name.slice(1), up: name.startsWith("+") }));
  const { favourites, needAttention } = rankDishes([
    review(5, "1", votes("+Dal", "+Naan", "-Soup")),
    review(4, "2", votes("+Dal", "-Naan", "-Soup", "+Kulfi")),
    review(3, "3"),
  ]);
  // Dal scores 3/4, Naan 2/4 and Soup 1/4. Kulfi has a single vote and drops out.
  expect(favourites.map(({ name }) => name)).toEqual(["Dal", "Naan", "Soup"]);
  expect(needAttention).toEqual([
    { name: "Soup", up: 0, down: 2 },
    { name: "Naan", up: 1, down: 1 },
  ]);
});
