/*
 * Checks the quick amounts offered for a bill, the merging of guests and the default source of
 * points.
 */
import { expect, test } from "vitest";
import { distinctDiners, firstSource, pointsFor } from "./points";

// In the last case 3 points cover 0.30, and half of 3 rounds up to 2.
test.each([
  { due: 120, available: 300, value: 1, most: 120, half: 60, all: undefined },
  { due: 120, available: 80, value: 1, most: 80, half: 40, all: 80 },
  { due: 100, available: 500, value: 0.5, most: 200, half: 100, all: undefined },
  { due: 0.3, available: 500, value: 0.1, most: 3, half: 2, all: undefined },
])("$available points at $value for a bill of $due", ({ due, available, value, ...offered }) => {
  expect(pointsFor(due, available, value)).toEqual(offered);
});

test("the guest of the bill pays first, else all together", () => {
  const [asha, ravi] = [
    { id: "a", name: "Asha", points: 40 },
    { id: "r", name: "Ravi", points: 60 },
  ];
  // Asha comes twice; her 40 points replace the 30, yet she keeps her first place.
  const diners = distinctDiners([{ ...asha, points: 30 }, ravi, asha]);
  expect(diners).toEqual([asha, ravi]);
  expect(firstSource(diners, "a", true)).toBe("a");
  expect(firstSource(diners, null, true)).toBe("pool");
  expect(firstSource(diners, null, false)).toBe("a");
});
