/*
 * Checks which badge a program gets at one fixed instant, and which pairs of programs are reported
 * as running together in two restaurants. Plain objects go straight into the functions, so neither
 * the real clock nor a database has a say in the result.
 */
import { expect, test } from "vitest";
import { findProgramOverlaps, type LoyaltyProgram, programStatusBadge } from "./program";

/**
 * Lies on the edges of the rows below: Scheduled starts one second later, Active Now starts at
 * this very instant, and Expired ends at it.
 */
const NOW = Date.parse("2026-05-31T12:00Z");

// The paused row ended in 2021 and is still not Expired: the status is asked before the dates.
test.each([
  { says: "Paused", status: "paused", from: "2020-01-01", until: "2021-01-01" },
  { says: "Draft", status: "draft", from: "2030-01-01", until: null },
  { says: "Scheduled", status: "active", from: "2026-05-31T12:00:01Z", until: null },
  { says: "Active Now", status: "active", from: "2026-05-31T12:00Z", until: "2026-06-01" },
  { says: "Expired", status: "active", from: "2026-01-01", until: "2026-05-31T12:00Z" },
])("a program is $says", ({ says, status, from, until }) => {
  const program = {
    status: status as LoyaltyProgram["status"],
    valid_from: from,
    valid_until: until,
  };
  expect(programStatusBadge(program, NOW).label).toBe(says);
});

const program = (name: string, from: string, until: string | null, more = {}) =>
  ({
    name,
    status: "active",
    valid_from: from,
    valid_until: until,
    loyalty_program_restaurants: [{ restaurant_id: "a" }, { restaurant_id: "b" }],
    ...more,
  }) as LoyaltyProgram;

test("finds programs that run at the same time, in each restaurant", () => {
  const overlaps = (...programs: LoyaltyProgram[]) =>
    findProgramOverlaps(programs, [
      { id: "a", name: "A" },
      { id: "b", name: "B" },
    ]).map(({ restName, prog1, prog2, overlapStart, overlapEnd }) =>
      [restName, prog1.name, prog2.name, overlapStart, overlapEnd].join(" "),
    );
  const standing = program("Standing", "2026-01-01", null);
  // Summer is passed first but starts later, so Standing has to come out as prog1.
  expect(overlaps(program("Summer", "2026-06-01", "2026-07-01"), standing)).toEqual([
    "A Standing Summer 2026-06-01 2026-07-01",
    "B Standing Summer 2026-06-01 2026-07-01",
  ]);
  // Old ends on the day Standing starts. The end is exclusive, so they do not meet.
  expect(overlaps(standing, program("Old", "2025-01-01", "2026-01-01"))).toEqual([]);
  expect(overlaps(standing, program("Off", "2026-02-01", null, { status: "paused" }))).toEqual([]);
  expect(overlaps(standing, program("Never ran", "2026-02-01", "2026-02-01"))).toEqual([]);
});
