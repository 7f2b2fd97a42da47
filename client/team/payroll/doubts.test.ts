/*
 * Checks the two warnings about a payroll run: people it would pass over, and shifts too long to
 * be true. Both tests share one set of facts for November and differ in who is chosen.
 */
import { expect, test } from "vitest";
import { endlessShifts, passedOver } from "./doubts";

const members = ["asha", "ben", "carla", "dev"].map((user_id) => ({ user_id, full_name: user_id }));
const entry = (user_id: string, clock_in: string, clock_out: string | null) => ({
  user_id,
  clock_in: `2026-11-${clock_in}Z`,
  clock_out: clock_out && `2026-11-${clock_out}Z`,
  day: `2026-11-${clock_in.slice(0, 2)}`,
});
const facts = {
  start: "2026-11-01",
  end: "2026-11-30",
  clockIns: [
    entry("asha", "05T10:00", "06T04:30"),
    entry("ben", "07T10:00", "07T18:00"),
    entry("ben", "08T10:00", "08T12:30"),
    // Left out by the run before, and gone since.
    {
      ...{ user_id: "dev", clock_in: "2026-10-31T10:00Z", clock_out: "2026-10-31T18:00Z" },
      day: "2026-10-31",
    },
  ],
  // asha has the same last day as carla, but she is chosen in the first test, so carla's alone is
  // reported.
  lastDayOf: (id: string) => ({ carla: "2026-11-12", asha: "2026-11-12" })[id],
};

test("who worked in the period, or left in it, isn't passed over in silence", () => {
  expect(passedOver(members, new Set(["asha"]), facts)).toEqual([
    { user_id: "ben", full_name: "ben", hours: 10.5, lastDay: undefined },
    { user_id: "carla", full_name: "carla", hours: 0, lastDay: "2026-11-12" },
    { user_id: "dev", full_name: "dev", hours: 8, lastDay: undefined },
  ]);
});

test("a forgotten clock-out is named before it is paid", () => {
  // From 10:00 to 04:30 the next morning is 18.5 hours, beyond the limit of 16; ben's shifts of 8
  // and 2.5 hours aren't listed.
  expect(endlessShifts(members, new Set(["asha", "ben"]), facts)).toMatchObject([
    { full_name: "asha", day: "2026-11-05", hours: 18.5 },
  ]);
  expect(endlessShifts(members, new Set(["ben"]), facts)).toEqual([]);
  // Whoever is still on the clock since another day has no hours for any of them.
  const open = { ...facts, clockIns: [entry("ben", "09T10:00", null)] };
  // `now` is passed in, so the result doesn't hang on the day of the test. After 10 hours the open
  // shift passes; three weeks later it is reported.
  const seenOn = (day: string) => endlessShifts(members, new Set(["ben"]), open, Date.parse(day));
  expect(seenOn("2026-11-09T20:00Z")).toEqual([]);
  expect(seenOn("2026-11-30T20:00Z")).toMatchObject([{ day: "2026-11-09", hours: null }]);
});
