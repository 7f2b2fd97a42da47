/*
 * Checks the form logic of loyalty programs: the restaurants that a kind brings, the step from
 * clock times to instants, and zeros that must survive loading. The tests share three restaurants,
 * with "b" as the current one, and a form whose start is fixed, because a new form would begin at
 * the present time.
 */
import { expect, test } from "vitest";
import type { LoyaltyProgram } from "./program";
import { problemIn, programForm, windowOf, withKind, withRestaurant } from "./program-form";

/**
 * Five and a half hours ahead of UTC all year, so 10:00 here is 04:30 in UTC.
 */
const zone = "Asia/Kolkata";
const places = {
  restaurants: ["a", "b", "c"].map((id) => ({ id })),
  currentRestaurantId: "b",
  zone,
};
const form = {
  ...programForm(null, "single_restaurant", places),
  name: "Club",
  start: "2026-05-31T10:00",
};

test("a program's kind brings its restaurants", () => {
  expect(form.restaurantIds).toEqual(["b"]);
  const group = withKind(form, "restaurant_group", places);
  expect(group.restaurantIds).toEqual(["a", "b", "c"]);
  expect(group.groupName).not.toBe("");
  // Two restaurants are a choice of their own, which a group keeps; a single program falls back to
  // "b", though it wasn't among them.
  const two = { ...group, restaurantIds: ["a", "c"] };
  expect(withKind(two, "restaurant_group", places).restaurantIds).toEqual(["a", "c"]);
  expect(withKind(two, "single_restaurant", places).restaurantIds).toEqual(["b"]);
  expect(withRestaurant(["a"], "a")).toEqual(["a"]);
  expect(withRestaurant(["a", "b"], "a")).toEqual(["b"]);
});

test("a program's hours are those of the restaurant's clock", () => {
  // The end lies years before the start and must be ignored, because the program is ongoing.
  expect(windowOf({ ...form, isOngoing: true, end: "2020-01-01T00:00" }, zone)).toEqual({
    from: "2026-05-31T04:30:00.000Z",
    until: null,
  });
  const problem = (end: string) => problemIn({ ...form, isOngoing: false, end }, zone);
  expect(problem("2026-05-31T10:00")).toMatch("strictly after");
  expect(problem("")).toMatch("strictly after");
  expect(problem("2026-05-31T10:01")).toBeUndefined();
});

test("a stored 0 stays 0", () => {
  const stored = {
    name: "Club",
    min_redeem: 0,
    welcome_bonus_points: 0,
    valid_from: "2026-05-31T04:30:00Z",
    valid_until: null,
    loyalty_program_restaurants: [],
  } as unknown as LoyaltyProgram;
  expect(programForm(stored, "restaurant_group", places)).toMatchObject({
    minRedeem: 0,
    welcomeBonus: 0,
    start: "2026-05-31T10:00",
    isOngoing: true,
    restaurantIds: ["b"],
  });
});
