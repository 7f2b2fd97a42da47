/*
 * Pins down how platform tab addresses resolve and how the vocabulary helpers format ids, times,
 * roles and outlet assignments, mostly at their edge cases.
 */
import { expect, test } from "vitest";
import { resolvePlatformTab } from "../core/platform-tabs";
import {
  assignmentsToMap,
  formatDisplayId,
  formatElapsed,
  formatUptime,
  generateLoginPassword,
  generateTeamPassword,
  mapToAssignments,
  roleShortLabel,
} from "./vocabulary";

// Matching is exact: "Clients" and " clients" both miss and open the overview. "toString" guards
// against a lookup that finds inherited object members.
test.each([
  [null, "overview"],
  ["clients", "restaurants"],
  ["Clients", "overview"],
  [" clients", "overview"],
  ["database", "smtp"],
  ["confirmations", "incoming_payments"],
  ["toString", "overview"],
  ["team", "team"],
])("the address %s opens %s", (typed, tab) => {
  expect(resolvePlatformTab(typed)).toBe(tab);
});

test("ids, times and roles read as on the phone with a customer", () => {
  expect(formatDisplayId("LOC", "3f2a9c1e-77b0-4000-8000-000000000000")).toBe("LOC-3F2A9C1E");
  expect(formatDisplayId("TNT", "3f2a-9c1e-77b0")).toBe("TNT-3F2A9C1E");
  expect(formatDisplayId("USR")).toBe("USR-00000000");
  expect([formatElapsed(75), formatElapsed(6005)]).toEqual(["01:15", "100:05"]);
  // 90,061 seconds is one day, one hour, one minute and one second; the leftover second is
  // dropped, not rounded.
  expect([90_061, 3600, 59, 0, -5, null].map(formatUptime)).toEqual([
    "1d 1h 1m",
    "1h 0m",
    "0m",
    "—",
    "—",
    "—",
  ]);
  expect(["kitchen", "", "head_chef"].map(roleShortLabel)).toEqual([
    "Kitchen",
    "Staff",
    "Head Chef",
  ]);
  // The passwords vary, so only their shape is checked; the login one ends in "!" and the team one
  // does not.
  expect(generateLoginPassword()).toMatch(/^[A-Z][a-z]+-[1-9]\d{3}!$/);
  expect(generateTeamPassword()).toMatch(/^[A-Z][a-z]+-[1-9]\d{3}$/);
});

// The entry without an outlet is dropped, and the second entry for "a" replaces the first. Its
// empty role becomes "waiter" and its blank category null.
test("somebody's outlets survive the way through the form", () => {
  const map = assignmentsToMap([
    { restaurant_id: "a", role: "kitchen" },
    { restaurant_id: null, role: "bar" },
    { restaurant_id: "a", role: "", category: "  ", active: false },
  ]);
  expect(mapToAssignments(map)).toEqual([
    { restaurant_id: "a", role: "waiter", category: null, active: false },
  ]);
});
