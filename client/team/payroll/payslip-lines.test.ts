/*
 * Checks how a payslip's month, allowances and days are worded for whoever reads it.
 */
import { expect, test } from "vitest";
import { monthLabel, shareOut, workedDays } from "./payslip-lines";

test.each([
  ["2026-11", "November 2026"],
  ["Q4", "Q4"],
])("%s reads as %s", (month, label) => {
  expect(monthLabel(month)).toBe(label);
});

test("allowances of a part of the month add up to what was paid", () => {
  const lines = [{ amount: 1000 }, { amount: 1000 }, { amount: 1000 }];
  // Each line but the last is rounded, 1000 * 1000 / 3000 to 333.33; the last takes what is left,
  // 333.34.
  expect(shareOut(lines, 1000).map(({ amount }) => amount)).toEqual([333.33, 333.33, 333.34]);
  expect(shareOut(lines, 3000)).toMatchObject(lines);
});

test.each([
  ["hourly", 9],
  ["monthly", 29],
] as const)("who is paid %s reads of %i days", (pay_type, days) => {
  const slip = { pay_type, punch_in_days: 9, days_worked: 29, days_compensated: 29 };
  expect(workedDays(slip)).toBe(days);
});
