/*
 * Checks the instants that `boundsOf` gives for the ranges, seen from noon on 10 March 2026. Both
 * the clock and the expected days are in local time, so the cases don't depend on the time zone of
 * the machine.
 */
import { expect, test } from "vitest";
import { allOf, boundsOf, type MoneyFilter } from "./filter";

const now = new Date(2026, 2, 10, 12);
const at = (day: number) => new Date(2026, 2, day).toISOString();
// Where the clocks change in these days, it began at another hour.
const sevenDaysAgo = new Date(now.getTime() - 7 * 24 * 3_600_000).toISOString();

// The end is exclusive: a custom range to the 6th lasts until midnight of the 7th, which keeps the
// whole last day.
test.each<{ filter: Partial<MoneyFilter>; since: string | null; until: string | null }>([
  { filter: { range: "today" }, since: at(10), until: null },
  { filter: { range: "yesterday" }, since: at(9), until: at(10) },
  { filter: { range: "7d" }, since: sevenDaysAgo, until: null },
  { filter: { range: "custom", from: "2026-03-05", to: "2026-03-06" }, since: at(5), until: at(7) },
  { filter: { range: "custom", from: "", to: "2026-03-05" }, since: null, until: at(6) },
  { filter: { range: "all" }, since: null, until: null },
])("$filter lasts from $since to $until", ({ filter, ...bounds }) => {
  expect(boundsOf({ ...allOf("today"), ...filter }, now)).toEqual(bounds);
});
