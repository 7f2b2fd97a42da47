/*
 * Checks the first and last day of each period, and the instants of a week in which the clocks
 * change.
 */
import { expect, test } from "vitest";
import { hoursPeriod } from "./hours-period";

// Covers the edges: a Sunday still belongs to the week begun the Monday before, and last week and
// last month can reach back into the previous year.
test.each([
  { period: "this_week", on: "2025-03-05", from: "2025-03-03", to: "2025-03-09" },
  { period: "this_week", on: "2025-03-09", from: "2025-03-03", to: "2025-03-09" },
  { period: "last_week", on: "2025-01-01", from: "2024-12-23", to: "2024-12-29" },
  { period: "this_month", on: "2025-12-31", from: "2025-12-01", to: "2025-12-31" },
  { period: "last_month", on: "2025-01-31", from: "2024-12-01", to: "2024-12-31" },
] as const)("$period on $on", ({ period, on, from, to }) => {
  expect(hoursPeriod(period, on, "Asia/Kolkata")).toMatchObject({ from, to });
});

test("a week begins at the venue's midnight, also where the clock changes within it", () => {
  // New York moves its clocks forward on 9 March 2025, so the week starts at UTC-5 and ends at
  // UTC-4. It lasts 167 hours, which adding seven times 24 hours would miss.
  expect(hoursPeriod("this_week", "2025-03-05", "America/New_York")).toMatchObject({
    start: "2025-03-03T05:00:00.000Z",
    end: "2025-03-10T04:00:00.000Z",
  });
});
