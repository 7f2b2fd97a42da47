/*
 * Runs each typed text through withoutLetters with a point and with a comma as the decimal sign.
 * The minimum of 0 rules out negative numbers, so "450/-" loses its hyphen but keeps its stroke.
 */
import { expect, test } from "vitest";
import { withoutLetters } from "./number-text";

test.each([
  { typed: "١٬٢٣٤٫٥٠", american: "1,234.50", german: "1.234,50" },
  { typed: "۹۰", american: "90", german: "90" },
  { typed: "₹१२०.५", american: "120.5", german: "120.5" },
  { typed: "１５kg", american: "15", german: "15" },
  { typed: "١٢،٥", american: "12,5", german: "12,5" },
  { typed: "۱۲/۵", american: "12/5", german: "12/5" },
  { typed: "450/-", american: "450/", german: "450/" },
])("$typed becomes $american in a number field", ({ typed, american, german }) => {
  expect(withoutLetters(typed, 0, ".")).toBe(american);
  expect(withoutLetters(typed, 0, ",")).toBe(german);
});
