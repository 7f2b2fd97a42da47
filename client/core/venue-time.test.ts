/*
 * Pins the venue's clock functions to fixed instants with known answers, without a database. Most
 * care goes to the days on which clocks change, when hours counted from midnight and the time on
 * the wall drift apart.
 */
import { expect, test } from "vitest";
import {
  addDaysToDateKey,
  businessDayWindow,
  formatVenueDateTime,
  formatVenueTime,
  minutesSince,
  nextTimeSlot,
  timeSlots,
  utcOffsetLabel,
  venueBusinessDate,
  venueWallTimeToInstant,
} from "./venue-time";

const HOUR = 3_600_000;

// The day starts at 04:00 here. 08:59 UTC on 3 November is 03:59 in New York, back on UTC-5, so
// the day before still runs.
test.each([
  { zone: "Asia/Kolkata", at: "2024-03-04T21:00:00Z", date: "2024-03-04" }, // 02:30
  { zone: "Asia/Kolkata", at: "2024-03-04T22:29:59Z", date: "2024-03-04" }, // 03:59:59
  { zone: "Asia/Kolkata", at: "2024-03-04T22:30:00Z", date: "2024-03-05" }, // 04:00
  // The clocks went forward at two: four o'clock is still four o'clock.
  { zone: "America/New_York", at: "2024-03-10T08:00:00Z", date: "2024-03-10" },
  { zone: "America/New_York", at: "2024-11-03T08:59:00Z", date: "2024-11-02" },
])("at $at in $zone the business date is $date", ({ zone, at, date }) => {
  expect(venueBusinessDate(zone, "04:00:00", at)).toBe(date);
});

test("a business day follows the clock on the wall across a change", () => {
  const hours = (date: string) => {
    const { from, to } = businessDayWindow(date, "Europe/Berlin", "00:00");
    return (to.getTime() - from.getTime()) / HOUR;
  };
  // Berlin skips an hour on 31 March and repeats one on 27 October.
  expect([hours("2024-03-31"), hours("2024-06-01"), hours("2024-10-27")]).toEqual([23, 24, 25]);
});

// Both odd cases are read at UTC+1: the skipped 02:30 becomes 03:30 summer time, and of the
// repeated one the second counts.
test.each([
  ["2024-03-31", "02:30", "2024-03-31T01:30:00.000Z"], // skipped by the clock
  ["2024-10-27", "02:30", "2024-10-27T01:30:00.000Z"], // comes twice
  ["2024-07-01", "18:00", "2024-07-01T16:00:00.000Z"],
])("%s %s in Berlin is %s", (date, time, instant) => {
  expect(venueWallTimeToInstant(date, time, "Europe/Berlin").toISOString()).toBe(instant);
});

test("formats in the venue's zone, or by pattern alone", () => {
  const at = "2024-07-05T18:04:00Z";
  expect(formatVenueDateTime(at, "Asia/Kolkata")).toBe("05 Jul 2024, 23:34");
  expect(formatVenueDateTime(at, "Asia/Kolkata", "EEE d MMM, h:mm a")).toBe("Fri 5 Jul, 11:34 PM");
  // No zone is named here, so the day may be the 5th or the 6th.
  expect(formatVenueDateTime(at, "dd MMM")).toMatch(/^0[56] Jul$/);
  expect(formatVenueTime(at, "")).toMatch(/^\d\d:\d\d$/);
  expect([null, "", "soon"].map((empty) => formatVenueDateTime(empty, "UTC"))).toEqual([
    "—",
    "—",
    "—",
  ]);
  expect(utcOffsetLabel("America/New_York", at)).toBe("UTC-04:00");
});

test("date keys and slots", () => {
  // 2024 is a leap year, so the 29th lies between.
  expect(addDaysToDateKey("2024-02-28", 2)).toBe("2024-03-01");
  expect(addDaysToDateKey("2024-01-01", -1)).toBe("2023-12-31");
  expect(timeSlots()).toHaveLength(25);
  // The slot after 11:45 would be 12:30, past the end.
  expect(timeSlots(11, 12, 45)).toEqual(["11:00", "11:45"]);
  const next = (time: string) => nextTimeSlot("UTC", `2024-01-01T${time}Z`);
  // The next slot is strictly later: 10:30 gives 11:00. Past the last one it wraps to 00:00, with
  // no date to show it.
  expect(["10:00", "10:29", "10:30", "23:45"].map(next)).toEqual([
    "10:30",
    "10:30",
    "11:00",
    "00:00",
  ]);
  // A moment still to come counts as 0, not as negative minutes.
  expect(minutesSince("2999-01-01T00:00:00Z")).toBe(0);
});
