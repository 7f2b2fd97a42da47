/*
 * Runs the option rules of a dish without any interface, on a group of three free options, a, b
 * and c. Taps are replayed one by one, each on the set that the last one returned.
 */
import { expect, test } from "vitest";
import type { OptionGroup } from "./dishes";
import { chosenOptions, firstChoice, missingGroup, pickHint, toggleOption } from "./options";

const group = (min: number, max: number): OptionGroup => ({
  id: "g",
  name: "Group",
  min,
  max,
  options: ["a", "b", "c"].map((id) => ({ id, name: id, price_delta: 0 })),
});

// In the third row c and a fill the group of 2, so b is refused. The result reads "ac" and not
// "ca", as options come out in the menu's order.
test.each([
  { rule: group(1, 1), taps: "ab", chosen: "b" },
  { rule: group(1, 1), taps: "aa", chosen: "" },
  { rule: group(0, 2), taps: "cab", chosen: "ac" },
  { rule: group(0, 0), taps: "cab", chosen: "abc" },
])("$rule.min to $rule.max: taps on $taps leave $chosen", ({ rule, taps, chosen }) => {
  let now: ReadonlySet<string> = new Set();
  for (const option of taps) now = toggleOption(now, rule, option);
  expect(
    chosenOptions([rule], now)
      .map(({ id }) => id)
      .join(""),
  ).toBe(chosen);
  // Only the second row falls short: its second tap on "a" clears the choice, and 0 < 1.
  expect(missingGroup([rule], now)).toBe(chosen.length < rule.min ? rule : undefined);
});

test("whoever begins with the first choices changes his mind, but never has none", () => {
  const [size, extras] = [group(1, 1), group(0, 2)];
  let now = firstChoice([size, extras]);
  expect(chosenOptions([size], now).map(({ id }) => id)).toEqual(["a"]);
  now = toggleOption(now, size, "a", true);
  expect(now.has("a")).toBe(true);
  now = toggleOption(now, size, "b", true);
  expect(chosenOptions([size], now).map(({ id }) => id)).toEqual(["b"]);
});

test("a group says how many it wants", () => {
  expect(pickHint(group(1, 1))).toBe("Required — pick 1 of 3");
  expect(pickHint(group(1, 2))).toBe("Required — pick 1–2 of 3");
});
