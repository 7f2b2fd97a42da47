/*
 * Checks how numbers are read from loose text and from typed input, and that a written number is
 * read back unchanged. The tests of typed input pass the decimal sign, so their results don't
 * depend on the machine's language.
 */
import { expect, test } from "vitest";
import { readNumber, readTypedNumber, writeTypedNumber } from "./read-number";

// `0,125` is decimal although three digits follow, because a grouped number can't begin with 0.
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

test.each([
  { typed: "1,500", american: 1500, german: 1.5 },
  { typed: "1.500", american: 1.5, german: 1500 },
  { typed: "9,50", american: 9.5, german: 9.5 },
  { typed: "9.50", american: 9.5, german: 9.5 },
  { typed: "0.125", american: 0.125, german: 0.125 },
  { typed: "1.299,50", american: 1299.5, german: 1299.5 },
  { typed: "1,25,000", american: 125_000, german: 125_000 },
  { typed: "12,", american: 12, german: 12 },
  { typed: "１５００", american: 1500, german: 1500 },
  { typed: "2 x 50", american: null, german: null },
  { typed: "1e5", american: null, german: null },
])("$typed, typed on an American device: $american; on a German one: $german", (row) => {
  expect(readTypedNumber(row.typed, ".")).toBe(row.american);
  expect(readTypedNumber(row.typed, ",")).toBe(row.german);
});

// With a decimal comma `9.975` first gives 9975; since the limit is below 1000, it is read again
// with the dot.
test.each([
  ["9,975", 9.975],
  ["9.975", 9.975],
  ["1500", 1500],
  ["1,500.5", 1500.5],
])("%s is %d where at most 100 may be typed", (typed, number) => {
  for (const sign of [".", ","] as const) expect(readTypedNumber(typed, sign, 100)).toBe(number);
});

// 1.125 is the delicate one: read with the wrong sign it would become 1125.
test.each([1.125, 1500, 0.5, -3.25])("%s is read again as it was written", (number) => {
  for (const sign of [".", ","] as const) {
    expect(readTypedNumber(writeTypedNumber(number, sign), sign)).toBe(number);
  }
});
