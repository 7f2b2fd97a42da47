/*
 * Checks countLeaveDays on a single day, a leap day, a weekend on which European clocks change, a
 * reversed span and a missing end.
 */
import { expect, test } from "vitest";
import { countLeaveDays } from "./leave";

test.each([
  { start: "2026-06-10", end: "2026-06-10", days: 1 },
  { start: "2028-02-28", end: "2028-03-01", days: 3 },
  { start: "2026-03-27", end: "2026-03-30", days: 4 },
  { start: "2026-06-10", end: "2026-06-09", days: 0 },
  { start: "2026-06-10", end: "", days: 1 },
])("$start to $end: $days", ({ start, end, days }) => {
  expect(countLeaveDays(start, end)).toBe(days);
});
