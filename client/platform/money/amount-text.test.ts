/*
 * Pins down the exact text of an amount: Indian digit grouping, decimals dropped near a whole
 * number, null as zero, and a caller's own symbol.
 */
import { expect, test } from "vitest";
import { formatAmountWithSymbol } from "./amount-text";

test.each([
  { amount: 4790, text: "₹4,790" },
  { amount: 250075.5, text: "₹2,50,075.50" },
  { amount: 4790.004, text: "₹4,790" },
  { amount: null, text: "₹0" },
  { amount: 12.5, symbol: "USD ", text: "USD 12.50" },
])("$amount is $text", ({ amount, symbol, text }) => {
  expect(formatAmountWithSymbol(amount, symbol)).toBe(text);
});
