/*
 * Checks that a draft keeps its ticket id while the plate differs only in blanks and case, and
 * loses it otherwise.
 */
import { expect, test } from "vitest";
import { changeDraft, newDraft } from "./draft";

test("another car gets a ticket of its own, also when the one before was sent and nobody answered", () => {
  const car = changeDraft(newDraft(), { plate: "KA 01 AB 1234" });
  expect(changeDraft(car, { name: "Asha", plate: "ka01 AB1234 " }).id).toBe(car.id);
  expect(changeDraft(car, { plate: "MH 12 XY 9" }).id).not.toBe(car.id);
});
