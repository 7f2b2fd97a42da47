/*
 * Checks the wording for a balanced, short and over count, including 0.1 + 0.2 against 0.3, which
 * differ as floating-point numbers until the difference is rounded.
 */
import { expect, test } from "vitest";
import { describeDifference } from "./report";

test.each([
  { counted: 500, expected: 500, text: "✓ Balanced" },
  { counted: 0.3, expected: 0.1 + 0.2, text: "✓ Balanced" },
  { counted: 480, expected: 500.5, text: "Short by 20.50" },
  { counted: 500.5, expected: 480, text: "Over by 20.50" },
])("$counted counted, $expected expected: $text", ({ counted, expected, text }) => {
  expect(describeDifference(counted, expected, (n) => n.toFixed(2)).text).toBe(text);
});
