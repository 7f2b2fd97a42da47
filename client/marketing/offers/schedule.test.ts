/*
 * Checks the schedule helpers at their edges: the ends of the band, midnight, the 12-hour clock
 * and the limits of an overlap.
 */
import { expect, test } from "vitest";
import { blockInBand, dayOfRun, findOverlap, type Offer, usualBanner } from "./schedule";

const hours = (start_time: string, end_time: string) => ({ start_time, end_time });

// 17:00 is 420 of 840 minutes into the band, so 50%. 08:00 – 09:00 lies wholly before the band and
// is still drawn at its start with the least width of 8.
test.each([
  { window: hours("17:00:00", "19:00:00"), left: 50, width: 14.3 },
  { window: hours("08:00", "09:00"), left: 0, width: 8 },
  { window: hours("22:00", "02:00"), left: 85.7, width: 14.3 },
  { window: hours("23:50", "23:55"), left: 98.8, width: 8 },
])("$window.start_time to $window.end_time has its place in the week", ({ window, ...place }) => {
  const { left, width } = blockInBand(window);
  expect({ left: Number(left.toFixed(1)), width: Number(width.toFixed(1)) }).toEqual(place);
});

test.each([
  ["19:00", "7:00 PM"],
  ["00:30", "12:30 AM"],
  ["12:05", "12:05 PM"],
])("guests read that an offer until %s ends at %s", (end, time) => {
  expect(usualBanner("20%", end)).toBe(`🎉 Special Offer is LIVE! 20% off until ${time}!`);
});

test("what began on Friday evening is still Friday's after midnight", () => {
  const late = hours("22:00", "02:00");
  expect(dayOfRun(late, { dow: 6, minutes: 60 })).toBe(5);
  // Sunday is 0, so the day before must wrap round to 6.
  expect(dayOfRun(late, { dow: 0, minutes: 60 })).toBe(6);
  expect(dayOfRun(late, { dow: 5, minutes: 23 * 60 })).toBe(5);
});

test("offers are in each other's way on a shared day, hour and date", () => {
  const other = {
    id: "other",
    active: true,
    days: [1, 2],
    ...hours("17:00", "19:00"),
    start_date: "2026-05-10",
    end_date: "2026-05-20",
  } as Offer;
  const planned = { days: [2], ...hours("18:00", "20:00"), start_date: null, end_date: null };
  const isInTheWay = (change: object) =>
    findOverlap({ ...planned, ...change }, [other]) !== undefined;
  expect(isInTheWay({})).toBe(true);
  // An offer being edited isn't in its own way.
  expect(isInTheWay({ id: "other" })).toBe(false);
  expect(isInTheWay({ days: [3] })).toBe(false);
  // One window starts just as the other ends: 1140 < 1140 is false, so they don't overlap.
  expect(isInTheWay(hours("19:00", "20:00"))).toBe(false);
  expect(isInTheWay({ end_date: "2026-05-09" })).toBe(false);
  // Dates count inclusively, so sharing the single day 20 May is enough.
  expect(isInTheWay({ start_date: "2026-05-20" })).toBe(true);
});
