/*
 * Checks that a position passes on its overtime terms and that the joining date follows the
 * restaurant's business day.
 */
import { expect, test } from "vitest";
import { newStaffDraft, type SalaryPosition, withPosition } from "./draft";

test("a position brings its rule for overtime along", () => {
  const position = { id: "1", overtime_eligible: false, overtime_rate_multiplier: 2 };
  expect(withPosition(position as SalaryPosition)).toMatchObject({
    overtime_eligible: false,
    overtime_multiplier: "2",
  });
});

// In Kolkata 01:30 on 10 June lies before the 04:00 day start, so it still belongs to 9 June.
test.each([
  ["America/New_York", "2026-06-09T20:30:00-04:00"],
  ["Asia/Kolkata", "2026-06-10T01:30:00+05:30"],
])("whoever is entered in an evening in %s joined on that day", (timezone, now) => {
  const venue = { timezone, business_day_start: "04:00:00" };
  expect(newStaffDraft(venue, Date.parse(now)).joining_date).toBe("2026-06-09");
});
