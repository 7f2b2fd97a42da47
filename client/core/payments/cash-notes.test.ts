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
  { sum: 350.05, notes: [350.05, 400, 500, 1000] },
])("for $sum: $notes", ({ sum, notes }) => {
  expect(likelyCash(sum)).toEqual(notes);
});

test("no note is smaller than the sum, to the cent", () => {
  const short = [];
  for (let cents = 1; cents <= 200_000; cents += 1) {
    const sum = cents / 100;
    const offered = [...likelyCash(sum), ...likelyCash(sum, [10, 50, 100, 500])];
    if (offered.some((cash) => cash < sum)) short.push(sum);
  }
  expect(short).toEqual([]);
});
