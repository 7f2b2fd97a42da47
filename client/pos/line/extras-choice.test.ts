/*
 * Replays a string of taps through toggleExtra, starting from an empty choice, and then checks the
 * rule text, the options left in the group and whether the group is complete. Each row of the
 * table is one such run.
 */
import { expect, test } from "vitest";
import { type ExtrasChoice, groupRule, isComplete, toggleExtra } from "./extras-choice";

const group = (min_select: number, max_select: number) => ({ id: "g", min_select, max_select });

test.each([
  { rule: "· pick 2", min: 2, max: 2, taps: "a b c", chosen: ["a", "b"], isReady: true },
  { rule: "· pick 2–3", min: 2, max: 3, taps: "a", chosen: ["a"], isReady: false },
  { rule: "· pick 1", min: 1, max: 1, taps: "a b", chosen: ["b"], isReady: true },
  { rule: "· pick 1", min: 1, max: 1, taps: "a a", chosen: [], isReady: false },
  { rule: "· optional, up to 2", min: 0, max: 2, taps: "", chosen: undefined, isReady: true },
  { rule: "· optional", min: 0, max: 0, taps: "a b c", chosen: ["a", "b", "c"], isReady: true },
])("$rule, tapped $taps: $chosen", ({ rule, min, max, taps, chosen, isReady }) => {
  const extras = group(min, max);
  // Splitting an empty string gives one empty string, so without the filter the row with no taps
  // would choose an option with an empty id.
  const choice = taps
    .split(" ")
    .filter(Boolean)
    .reduce<ExtrasChoice>((made, id) => toggleExtra(made, extras, id), {});
  expect(groupRule(extras)).toBe(rule);
  expect(choice.g).toEqual(chosen);
  expect(isComplete(choice, extras)).toBe(isReady);
});
