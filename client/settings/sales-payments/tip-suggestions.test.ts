/*
 * Pins down the parser: blank pieces vanish, duplicates stay, decimals are rounded, and one bad
 * piece rejects everything.
 */
import { expect, test } from "vitest";
import { parseTipSuggestions } from "./tip-suggestions";

test.each([
  ["5, 10,15", [5, 10, 15]],
  [" , ", []],
  ["7.125, 0, 5, 5", [7.13, 0, 5, 5]],
  ["5, 150", null],
  ["5%", null],
  ["-1", null],
])("“%s” is %j", (text, percentages) => {
  expect(parseTipSuggestions(text)).toEqual(percentages);
});
