import { expect, test } from "vitest";
import { monthLabel, shareOut } from "./payslip-lines";

test.each([
  ["2026-11", "November 2026"],
  ["Q4", "Q4"],
])("%s reads as %s", (month, label) => {
  expect(monthLabel(month)).toBe(label);
});

test("allowances of a part of the month add up to what was paid", () => {
  const lines = [{ amount: 1000 }, { amount: 1000 }, { amount: 1000 }];
  expect(shareOut(lines, 1000).map(({ amount }) => amount)).toEqual([333.33, 333.33, 333.34]);
  expect(shareOut(lines, 3000)).toMatchObject(lines);
});
