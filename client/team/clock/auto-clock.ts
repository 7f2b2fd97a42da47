/** When the clock acts by itself: somebody arrives, or has left. */

export type ClockMarks = {
  /** Null until the server has first said whether the person is on the clock. */
  wasIn: boolean | null;
  didClockIn: boolean;
  didClockOut: boolean;
  /** Positions outside in a row: one alone may be a slip of the GPS. */
  exits: number;
  /** Clocked out by hand, but still here: the clock waits until they have left once. */
  isDoneForNow: boolean;
};

export const freshMarks = (isDoneForNow = false): ClockMarks => ({
  wasIn: null,
  didClockIn: false,
  didClockOut: false,
  exits: 0,
  isDoneForNow,
});

export type ClockFacts = {
  isClockedIn: boolean;
  isAllowed: boolean;
  isEnforced: boolean;
  /** A clock-in that a manager entered had a reason: the phone couldn't tell where it was. */
  isEntryVerified: boolean;
  distanceM: number | null;
  radiusM: number;
  accuracyM: number;
  isNewPosition: boolean;
  isBusy: boolean;
};

export function decideClock(
  marks: ClockMarks,
  facts: ClockFacts,
): { marks: ClockMarks; action: "clock_in" | "clock_out" | null } {
  const next = { ...marks };
  if (facts.isClockedIn !== marks.wasIn) {
    if (marks.wasIn && !marks.didClockOut) next.isDoneForNow = true;
    next.wasIn = facts.isClockedIn;
    next.didClockIn = facts.isClockedIn;
    next.didClockOut = !facts.isClockedIn;
    next.exits = 0;
  }
  const { distanceM, radiusM } = facts;
  if (distanceM === null) return { marks: next, action: null };
  const isOutside = distanceM > radiusM;
  if (isOutside) next.isDoneForNow = false;

  if (!facts.isClockedIn) {
    const mayStart = facts.isAllowed && !isOutside && !next.didClockIn && !next.isDoneForNow;
    if (!mayStart || facts.isBusy) return { marks: next, action: null };
    return { marks: { ...next, didClockIn: true }, action: "clock_in" };
  }
  if (!isOutside) return { marks: { ...next, exits: 0 }, action: null };
  if (facts.isNewPosition) next.exits += 1;
  const margin = Math.min(facts.accuracyM || 20, 25);
  const hasLeft = distanceM > radiusM + margin || next.exits >= 2;
  const mayEnd = facts.isEnforced && facts.isEntryVerified && !next.didClockOut && !facts.isBusy;
  if (!hasLeft || !mayEnd) return { marks: next, action: null };
  return { marks: { ...next, didClockOut: true }, action: "clock_out" };
}
