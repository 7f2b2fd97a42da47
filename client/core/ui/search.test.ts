/*
 * Checks that a search ignores case and accents, may find its words in different texts, and skips
 * a null text.
 */
import { expect, test } from "vitest";
import { matchesSearch } from "./search";

test.each([
  { search: "  ", finds: true },
  { search: "linden cafe", finds: true },
  { search: "CAFÉ", finds: true },
  { search: "98 linden", finds: true },
  { search: "linden bakery", finds: false },
])("$search finds Café Linden, 98765: $finds", ({ search, finds }) => {
  expect(matchesSearch(search, ["Café Linden", null, "98765"])).toBe(finds);
});
