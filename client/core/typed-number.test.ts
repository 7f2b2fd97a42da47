/*
 * Checks how typed text is read: "1,250" is grouped, "12,50" is decimal, and "5-6" gives null
 * although it has digits.
 */
import { expect, test } from "vitest";
import { readTypedNumber } from "./typed-number";

test.each([
  ["₹ 1,250.50", 1250.5],
  ["1.250,50 €", 1250.5],
  ["12,50", 12.5],
  ["1,250", 1250],
  ["1,25,000", 125000],
  ["1.250.000", 1250000],
  ["0,125", 0.125],
  ["Rs. 120/-", 120],
  [".5", 0.5],
  ["-3", -3],
  ["5-6", null],
  ["market price", null],
  ["", null],
])("%s is %s", (text, number) => {
  expect(readTypedNumber(text)).toBe(number);
});
