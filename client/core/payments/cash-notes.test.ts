import { expect, test } from "vitest";
import { likelyCash } from "./cash-notes";

test.each([
  { sum: 12.5, notes: [12.5, 15, 20, 50] },
  { sum: 4.2, notes: [4.2, 4.5, 5, 10] },
  { sum: 2350, notes: [2350, 2500, 3000, 5000] },
  { sum: 10, notes: [10, 20, 50, 100] },
  { sum: 50, notes: [50, 100] },
  { sum: 0.3, notes: [0.3, 0.5, 1] },
  { sum: 0, notes: [0] },
])("for $sum: $notes", ({ sum, notes }) => {
  expect(likelyCash(sum)).toEqual(notes);
});
