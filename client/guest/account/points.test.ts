/*
 * Checks which amounts pointsOffer suggests when a point is worth 1.
 */
import { expect, test } from "vitest";
import { pointsOffer } from "./points";

// With 300 points on a bill of 60 the cap is 60: the pick of 100 drops out and 60 joins 50.
test.each([
  { available: 120, total: 180, choices: [50, 100, 120] },
  { available: 40, total: 180, choices: [10, 25, 40] },
  { available: 300, total: 60, choices: [50, 60] },
  { available: 8, total: 180, choices: [8] },
  { available: 500, total: 0, choices: [] },
  // What is used already counts as open.
  { available: 70, total: 20, loyalty_discount: 40, choices: [50, 60] },
])("$available points on a bill of $total", ({ available, choices, ...bill }) => {
  const offer = pointsOffer({ redeem_value: 1 }, available, { loyalty_discount: 0, ...bill });
  expect(offer.choices).toEqual(choices);
});
