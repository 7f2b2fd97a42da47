/*
 * Checks the two decisions behind the clock without a browser, a GPS or a server. One half puts a
 * single situation to evaluateClockIn and compares the code, and checks the wording of server
 * errors. The other half walks a person through a row of positions with decideClock, carrying the
 * marks from step to step, because its answer depends on what came before.
 */
import { describe, expect, test } from "vitest";
import { type ClockFacts, decideClock, freshMarks } from "./auto-clock";
import { describeClockInError, evaluateClockIn, type GpsState } from "./eligibility";

const VENUE = { lat: 12.9716, lng: 77.5946 };
/**
 * The base that rows override. The geofence is on and no shift is required, so a row without
 * changes tests the position alone.
 */
const RULES = {
  ...VENUE,
  radiusMeters: 100,
  enforceGeofence: true,
  requireShift: false,
  shiftBufferMinutes: 30,
};
/**
 * Fixed, so that the shift times below stay exactly on their edges.
 */
const NOW = Date.parse("2026-06-01T12:00:00Z");
/**
 * 0.0004 degrees north of the pin, about 44 m: inside the radius of 100.
 */
const AT_THE_DOOR = { lat: 12.972, lng: 77.5946, accuracy: 10 };
/**
 * 0.0094 degrees north, about 1,045 m: well outside.
 */
const AT_HOME = { lat: 12.981, lng: 77.5946, accuracy: 10 };
const shift = (starts_at: string, ends_at: string) => ({
  id: starts_at,
  starts_at,
  ends_at,
  label: null,
});
/**
 * The rules are merged apart from the other facts, so a row can change one rule without repeating
 * the rest.
 */
const evaluate = (change: Partial<Parameters<typeof evaluateClockIn>[0]>, rules = {}) =>
  evaluateClockIn({
    rules: { ...RULES, ...rules },
    gps: "ready",
    coords: AT_THE_DOOR,
    isClockedIn: false,
    shifts: [],
    now: NOW,
    ...change,
  });

describe("clocking in", () => {
  // With a buffer of 30 minutes, a start at 12:30 opens the clock at 12:00, exactly NOW. So NOW
  // passes, NOW - 1 is a millisecond too early, and NOW + 9e7, 25 hours on, lies past the end.
  const dinner = shift("2026-06-01T12:30:00Z", "2026-06-01T20:00:00Z");
  const needsShift = { requireShift: true };
  test.each([
    { of: "at the door", given: {}, code: null },
    { of: "at home", given: { coords: AT_HOME }, code: "outside_geofence" },
    {
      of: "catering elsewhere",
      given: { coords: AT_HOME },
      rules: { enforceGeofence: false },
      code: null,
    },
    { of: "no pin", given: {}, rules: { lat: null }, code: "location_not_set" },
    {
      of: "still looking",
      given: { gps: "locating" as GpsState, coords: null },
      code: "gps_locating",
    },
    { of: "forbidden", given: { gps: "denied" as GpsState, coords: null }, code: "gps_denied" },
    { of: "a phone that stands still", given: { gps: "timeout" as GpsState }, code: null },
    { of: "no shift", given: {}, rules: needsShift, code: "no_shift" },
    { of: "half an hour early", given: { shifts: [dinner] }, rules: needsShift, code: null },
    {
      of: "too early",
      given: { shifts: [dinner], now: NOW - 1 },
      rules: needsShift,
      code: "no_shift",
    },
    {
      of: "after the shift",
      given: { shifts: [dinner], now: NOW + 9e7 },
      rules: needsShift,
      code: "no_shift",
    },
    { of: "already here", given: { isClockedIn: true }, code: "already_clocked_in" },
  ])("$of: $code", ({ given, rules, code }) => {
    const answer = evaluate(given, rules);
    // Code and permission go together in these rows. They part when the geofence is off and the
    // phone is still locating: that is allowed despite its code, so such a row would need another
    // expectation.
    expect(answer).toMatchObject({ code, allowed: code === null });
  });

  test("the server's own words are kept, and a strange error too", () => {
    const far = { message: "You are 800 m away.", details: "outside_geofence" };
    expect(describeClockInError(far).message).toBe(far.message);
    expect(describeClockInError({ message: "No connection" }).message).toBe("No connection");
  });
});

describe("the clock by itself", () => {
  /** Feeds one position after the other, and lets each action take effect. */
  function walk(steps: readonly (Partial<ClockFacts> & { at: number })[], isIn: boolean) {
    // Fresh marks have wasIn null, so the first step takes over the starting state without reading
    // it as a clock-out by hand.
    let marks = freshMarks();
    let isClockedIn = isIn;
    return steps.map(({ at, ...change }) => {
      const facts = {
        isClockedIn,
        isAllowed: true,
        isEnforced: true,
        isEntryVerified: true,
        distanceM: at,
        radiusM: 100,
        accuracyM: 15,
        isNewPosition: true,
        isBusy: false,
        ...change,
      };
      // A state set by a step lasts for the following ones, which is how a clock-out by hand is
      // played.
      isClockedIn = facts.isClockedIn;
      const { marks: next, action } = decideClock(marks, facts);
      marks = next;
      if (action) isClockedIn = action === "clock_in";
      return action;
    });
  }

  // The radius is 100 and the margin is the accuracy, at most 25. At 110 with accuracy 15 the
  // limit is 115, so it takes two new positions in a row; 90 in between starts the count again.
  // The car at 130 passes 125 at once, though its accuracy is 50. Accuracy 0 counts as 20, so 119
  // stays below 120. In the last row, 500 ends the wait after the clock-out by hand, and the
  // return to 5 clocks in.
  test.each([
    {
      of: "arrives once",
      isIn: false,
      steps: [{ at: 300 }, { at: 50 }, { at: 40 }],
      does: [null, "clock_in", null],
    },
    {
      of: "steps out for a moment",
      isIn: true,
      steps: [{ at: 110 }, { at: 90 }, { at: 110 }],
      does: [null, null, null],
    },
    {
      of: "leaves slowly",
      isIn: true,
      steps: [{ at: 110 }, { at: 112 }],
      does: [null, "clock_out"],
    },
    { of: "leaves in a car", isIn: true, steps: [{ at: 130, accuracyM: 50 }], does: ["clock_out"] },
    {
      of: "has a phone that never says how sure it is",
      isIn: true,
      steps: [{ at: 119, accuracyM: 0 }],
      does: [null],
    },
    {
      of: "sits at one spot outside",
      isIn: true,
      steps: [{ at: 110 }, { at: 110, isNewPosition: false }],
      does: [null, null],
    },
    { of: "caters elsewhere", isIn: true, steps: [{ at: 900, isEnforced: false }], does: [null] },
    {
      of: "was clocked in by a manager",
      isIn: true,
      steps: [{ at: 900, isEntryVerified: false }],
      does: [null],
    },
    {
      of: "clocks out by hand, has a drink, and comes back tomorrow",
      isIn: true,
      steps: [{ at: 5 }, { at: 5, isClockedIn: false }, { at: 8 }, { at: 500 }, { at: 5 }],
      does: [null, null, null, null, "clock_in"],
    },
  ])("somebody $of", ({ isIn, steps, does }) => {
    expect(walk(steps, isIn)).toEqual(does);
  });
});
