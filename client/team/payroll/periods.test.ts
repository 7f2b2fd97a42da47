/*
 * Checks that the presets give the expected first day, last day and title, and that openingPeriod
 * prefers given dates to the month of today.
 */
import { expect, test } from "vitest";
import { openingPeriod, periodOf } from "./periods";

// Months count from zero: [2026, 0, 31] is 31 January, so last_month has to cross into 2025, and
// [2028, 1, 9] falls in a leap February.
test.each([
  { kind: "full_month", on: [2026, 1, 9], is: ["2026-02-01", "2026-02-28", "Payroll 2026-02"] },
  {
    kind: "second_half",
    on: [2028, 1, 9],
    is: ["2028-02-16", "2028-02-29", "Payroll 2028-02 (2nd Half: 16–29)"],
  },
  {
    kind: "first_half",
    on: [2026, 9, 31],
    is: ["2026-10-01", "2026-10-15", "Payroll 2026-10 (1st Half: 1–15)"],
  },
  { kind: "last_month", on: [2026, 0, 31], is: ["2025-12-01", "2025-12-31", "Payroll 2025-12"] },
] as const)("$kind on $on", ({ kind, on: [year, month, day], is: [start, end, title] }) => {
  expect(periodOf(kind, new Date(year, month, day))).toEqual({ start, end, title });
});

test("a link's dates win over the current month", () => {
  const today = new Date(2026, 5, 9);
  const week = openingPeriod(today, "2026-06-01", "2026-06-07");
  expect(week.title).toBe("Payroll 2026-06-01 to 2026-06-07");
  expect(openingPeriod(today, null, null)).toEqual(periodOf("full_month", today));
});
