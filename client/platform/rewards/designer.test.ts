/*
 * Pins down the designer's pure functions with small inputs: the points a bill earns, the
 * restaurants a scope selects, the next tier, and the row made from a stored or templated design.
 * Three made-up restaurants and the default tiers serve throughout, so changing those defaults
 * changes the expected numbers.
 */
import { expect, test } from "vitest";
import type { PlatformRewardProgram } from "../../marketing";
import {
  designFromTemplate,
  designOf,
  EMPTY_DESIGN,
  newDesign,
  nextTier,
  restaurantsForScope,
  rowOfDesign,
  simulateRewardBill,
  toggledButLast,
} from "./designer";

const restaurants = ["a", "b", "c"].map((id) => ({ id, name: id.toUpperCase() }));

// The bills of 1099 and 1100 show both roundings: 109.9 is cut to 109 and becomes 136.25, then
// 136, while 110 becomes 137.5, then 138. Place 9 does not exist and gives the result of the first
// tier.
test.each([
  { bill: 1000, tier: 0, points: 100, worth: 100, maxDiscount: 250, returns: "10.0" },
  { bill: 1099, tier: 1, points: 136, worth: 136, maxDiscount: 274.75, returns: "12.4" },
  { bill: 1100, tier: 1, points: 138, worth: 138, maxDiscount: 275, returns: "12.5" },
  { bill: 1000, tier: 9, points: 100, worth: 100, maxDiscount: 250, returns: "10.0" },
  { bill: 0, tier: 0, points: 0, worth: 0, maxDiscount: 0, returns: "0.0" },
])("a bill of $bill brings $points points", ({ bill, tier, returns, ...result }) => {
  const simulated = simulateRewardBill(EMPTY_DESIGN, bill, tier);
  expect(simulated).toMatchObject(result);
  // Compared as text with one decimal, since the exact percentage is a long fraction, such as
  // 12.37… for 136 out of 1099.
  expect(simulated.returnPct.toFixed(1)).toBe(returns);
});

test("part of a spending step earns its part of the points", () => {
  // 820 × 15 / 100 is 123. Counting whole steps of 100 first would give 8 × 15 = 120.
  expect(simulateRewardBill({ ...EMPTY_DESIGN, earnPoints: 15 }, 820, 0).points).toBe(123);
});

test("a scope brings its restaurants", () => {
  expect(newDesign("single_restaurant", restaurants)).toMatchObject({
    name: "A VIP Club",
    restaurantIds: ["a"],
  });
  expect(restaurantsForScope("restaurant_group", ["b"], restaurants)).toEqual(["a", "b", "c"]);
  expect(restaurantsForScope("global", ["b", "c"], restaurants)).toEqual(["b", "c"]);
  expect(restaurantsForScope("single_restaurant", ["b", "c"], restaurants)).toEqual(["b"]);
  expect(toggledButLast(["a"], "a")).toEqual(["a"]);
});

test("tiers go on from the last", () => {
  expect(nextTier(EMPTY_DESIGN.tiers)).toMatchObject({ name: "Tier 5", min_points: 4500 });
  expect(nextTier(EMPTY_DESIGN.tiers.slice(0, 1))).toMatchObject({ min_points: 2500 });
});

test("what a stored program says is kept, what it lacks is filled in", () => {
  const stored = {
    id: "p",
    name: "Pass",
    status: "paused",
    welcome_bonus_points: 0,
    tiers: [],
    eligible_channels: ["qr"],
    participating_restaurant_ids: [],
  } as unknown as PlatformRewardProgram;
  // The stored row has no scope, so the group name typed before must be dropped and the empty
  // restaurant list filled with all three.
  const row = rowOfDesign({ ...designOf(stored), groupName: "Typed before" }, restaurants);
  expect(row).toMatchObject({
    status: "paused",
    welcome_bonus_points: 0,
    group_name: null,
    eligible_channels: ["qr"],
    participating_restaurant_ids: ["a", "b", "c"],
  });
  expect(row.tiers).toHaveLength(4);
  const club = designFromTemplate("group_club", restaurants);
  expect(rowOfDesign({ ...club, groupName: " " }, restaurants).group_name).toBe("Restaurant Group");
});
