/*
 * Checks the roster's time arithmetic: day keys and clock times become instants, instants become
 * minutes from a day's midnight, and those minutes become texts, timeline ranges and dragged
 * spans. Most cases use a zone without clock changes; New York and Berlin cover the nights when
 * time that passes and time on the clock differ.
 */
import { expect, test } from "vitest";
import {
  formatDurationMinutes,
  formatMinuteOfDay,
  formatShiftHours,
  instantFromDayMinutes,
  roundToStep,
  shiftByClock,
  shiftOnDay,
  shiftTimesToInstants,
  shiftToMinutes,
  weekStartOf,
} from "./shift-time";
import { computeTimelineRange, draggedSpan, proposeShift } from "./timeline";

const INDIA = "Asia/Kolkata";
const shiftOn = (day: string, from: string, to: string, zone = INDIA) => {
  const { start, end } = shiftTimesToInstants(day, from, to, zone);
  return { day, starts_at: start.toISOString(), ends_at: end.toISOString() };
};

// 8 March 2026 is a Sunday, weekday 0: (0 + 6) % 7 goes back six days. The last case crosses into
// the old year.
test.each([
  ["2026-03-02", "2026-03-02"],
  ["2026-03-08", "2026-03-02"],
  ["2025-01-01", "2024-12-30"],
])("the week of %s begins on Monday, %s", (day, monday) => {
  expect(weekStartOf(day)).toBe(monday);
});

test("texts of times and lengths", () => {
  expect([480, 1439, 1440, 1530].map(formatMinuteOfDay)).toEqual([
    "08:00",
    "23:59",
    "00:00 (+1d)",
    "01:30 (+1d)",
  ]);
  expect([480, 450, 30].map(formatDurationMinutes)).toEqual(["8h", "7h 30m", "0h 30m"]);
  // Rounded to tenths of an hour: 45 / 6 is 7.5, rounded to 8, so 0.8.
  expect([480, 450, 500, 45].map(formatShiftHours)).toEqual(["8", "7.5", "8.3", "0.8"]);
  expect([7, 8, 22.5].map((minutes) => roundToStep(minutes))).toEqual([0, 15, 30]);
  expect([44, 45].map((minutes) => roundToStep(minutes, 30))).toEqual([30, 60]);
});

test.each([
  { from: "18:00", to: "02:00", minutes: 480 },
  { from: "09:00", to: "09:00", minutes: 1440 },
  { from: "23:00", to: "03:00", minutes: 240 },
])("a shift from $from to $to ends when it should", ({ from, to, minutes }) => {
  const shift = shiftOn("2026-03-05", from, to);
  const span = shiftToMinutes(shift, "2026-03-05", INDIA);
  expect(span.durationMin).toBe(minutes);
  // Counted from the day before, the same start lies one day of minutes later.
  expect(shiftToMinutes(shift, "2026-03-04", INDIA).startMin).toBe(span.startMin + 1440);
  expect(instantFromDayMinutes("2026-03-05", span.endMin, INDIA).toISOString()).toBe(shift.ends_at);
  // On another day it keeps the hours of the clock.
  const moved = shiftOnDay(shift, "2026-03-09", INDIA);
  expect(moved.start.toISOString()).toBe(shiftOn("2026-03-09", from, to).starts_at);
});

test("on a clock change a shift is as long as people really work", () => {
  const lengthOn = (day: string) =>
    shiftToMinutes(shiftOn(day, "00:00", "08:00", "America/New_York"), day, "America/New_York")
      .durationMin;
  // New York skips an hour on 8 March and repeats one on 1 November, so eight hours on the clock
  // last seven and nine.
  expect(["2026-03-08", "2026-03-09", "2026-11-01"].map(lengthOn)).toEqual([420, 480, 540]);
});

test.each(["2026-03-28", "2026-06-01", "2026-10-24"])(
  "the roster shows and moves the night of %s by the clock on the wall",
  (day) => {
    const shift = shiftOn(day, "22:00", "06:00", "Europe/Berlin");
    // In the March night only 420 minutes pass, so shiftToMinutes would end at 1320 + 420 = 1740,
    // or 05:00. The end read from the clock is 1800, which is 06:00.
    const { startMin, endMin } = shiftByClock(shift, day, "Europe/Berlin");
    expect([startMin, endMin].map(formatMinuteOfDay)).toEqual(["22:00", "06:00 (+1d)"]);
    expect(instantFromDayMinutes(day, endMin, "Europe/Berlin").toISOString()).toBe(shift.ends_at);
  },
);

// The range starts as 7 to 25 and only widens, to 28 at most: 03:10 is minute 1630 and rounds up
// to hour 28, while 05:00 would need 29 and is cut off.
test.each([
  { shifts: [], hours: [7, 25] },
  { shifts: [["05:30", "09:00"]], hours: [5, 25] },
  { shifts: [["19:00", "03:10"]], hours: [7, 28] },
  { shifts: [["21:00", "05:00"]], hours: [7, 28] },
])("the hours shown for $shifts are $hours", ({ shifts, hours }) => {
  const placed = shifts.map(([from = "", to = ""]) => shiftOn("2026-03-05", from, to));
  const range = computeTimelineRange(placed, INDIA);
  expect([range.startHour, range.endHour]).toEqual(hours);
});

test("a tap on a track proposes eight hours, after midnight on the next day", () => {
  // 1512 rounds to 1500, which is 25:00, so the day moves on by one while timelineHour still
  // counts from the pressed day.
  expect(proposeShift("2026-03-02", 1512)).toEqual({
    day: "2026-03-03",
    from: "01:00",
    to: "09:00",
    timelineHour: 25,
  });
  expect(proposeShift("2026-03-02", 1190)).toMatchObject({ from: "20:00", to: "04:00" });
});

/**
 * With no shifts the range is 07:00 to 01:00, minutes 420 to 1500. A move stops at these limits
 * with its 480 minutes intact, so its latest start is 1020; a resize leaves at least 30 minutes.
 */
const RANGE = computeTimelineRange([], INDIA);
const TEN_PAST_EIGHT = { startMin: 490, endMin: 970 };
test.each([
  { mode: "move", by: 5, span: [495, 975] },
  { mode: "move", by: -5, span: [480, 960] },
  { mode: "move", by: -600, span: [420, 900] },
  { mode: "move", by: 2000, span: [1020, 1500] },
  { mode: "resize-left", by: 900, span: [940, 970] },
  { mode: "resize-left", by: -900, span: [420, 970] },
  { mode: "resize-right", by: -900, span: [490, 520] },
  { mode: "resize-right", by: 900, span: [490, 1500] },
] as const)("dragged by $by minutes, $mode gives $span", ({ mode, by, span }) => {
  const { startMin, endMin } = draggedSpan(mode, TEN_PAST_EIGHT, by, RANGE);
  expect([startMin, endMin]).toEqual(span);
});
