/*
 * Checks how station codes are suggested and cleaned, and how dishes are counted by code.
 */
import { expect, test } from "vitest";
import { countDishesByStation, normaliseStationCode, suggestStationCode } from "./station-form";

// The third name shows the cut at twenty characters, which falls just after the underscore behind
// "bakery".
test.each([
  { name: "Grill & Rotisserie", code: "grill_rotisserie" },
  { name: "  Tandoor Oven #2 ", code: "tandoor_oven_2" },
  { name: "Desserts and Bakery Corner", code: "desserts_and_bakery_" },
])("the station $name is offered the code $code", ({ name, code }) => {
  expect(suggestStationCode(name)).toBe(code);
});

test("a typed code keeps only what a code may hold", () => {
  expect([" Hot-Line 1 ", "##"].map(normaliseStationCode)).toEqual(["hotline1", ""]);
});

// Null, the empty text and "kitchen" itself make up the 3.
test("dishes count for their station however its code is written, else for the kitchen", () => {
  const dishes = ["Grill", "grill", null, "", "kitchen"].map((station) => ({ station }));
  expect([...countDishesByStation(dishes)]).toEqual([
    ["grill", 2],
    ["kitchen", 3],
  ]);
});
