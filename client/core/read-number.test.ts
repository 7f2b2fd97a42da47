import { expect, test } from "vitest";
import { readNumber } from "./read-number";

test.each([
  ["₹1,299.00", 1299],
  ["1,250", 1250],
  ["1,25,000", 125_000],
  ["12,50", 12.5],
  ["1.299,00 €", 1299],
  ["1 299,5", 1299.5],
  ["0,125", 0.125],
  ["Rs. 450/-", 450],
  ["$.50", 0.5],
  ["-5", -5],
  ["1.299.000", 1_299_000],
  ["market price", null],
  ["", null],
])("%j is read as %s", (text, number) => {
  expect(readNumber(text)).toBe(number);
});
