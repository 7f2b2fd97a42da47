/*
 * Checks the merge with one edited field: `rate` stays "7", while `included` and `names`,
 * untouched in the draft, take the stored values.
 */
import { expect, test } from "vitest";
import { absorbBase } from "./draft";

test("a field that was edited here keeps its value when another device saves the area", () => {
  const base = { rate: "5", included: true, names: ["GST"] };
  const draft = { ...base, rate: "7" };
  const stored = { rate: "5", included: false, names: ["GST", "VAT"] };

  expect(absorbBase(base, draft, stored)).toEqual({ ...stored, rate: "7" });
});
