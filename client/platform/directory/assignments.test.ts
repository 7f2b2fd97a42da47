/*
 * Checks that assignments come back tidied from the map.
 */
import { expect, test } from "vitest";
import { assignmentsToMap, mapToAssignments } from "./assignments";

test("somebody's outlets survive the way through the form", () => {
  const map = assignmentsToMap([
    { restaurant_id: "a", role: "kitchen" },
    { restaurant_id: null, role: "bar" },
    { restaurant_id: "a", role: "", category: "  ", active: false },
  ]);
  // The later “a” replaces the earlier whole: its empty role becomes “waiter”, not “kitchen”.
  expect(mapToAssignments(map)).toEqual([
    { restaurant_id: "a", role: "waiter", category: null, active: false },
  ]);
});
