/*
 * Checks that stored settings are cut down to what the form can show, and that typed numbers get
 * their fallback and lower bound.
 */
import { expect, test } from "vitest";
import { readConfig, wholeNumber } from "./use-database-config";

test("takes from what is stored only what the fields can show", () => {
  // `monthly` is not among the cadences, `yes` is no boolean and `another` is no field, so each is
  // dropped.
  const stored = {
    backup_cadence: "monthly",
    retention_days: 90,
    webhook_log_retention_days: null,
    auto_prune_webhook_logs: "yes",
    enforce_rls_shield: false,
    another: 1,
  };
  expect(readConfig(stored)).toEqual({ retention_days: "90", enforce_rls_shield: false });
  expect(readConfig(null)).toEqual({});
});

test.each([
  { typed: "", expected: 90 },
  { typed: "45", expected: 45 },
  { typed: "3", expected: 7 },
])("reads $typed as $expected days", ({ typed, expected }) => {
  expect(wholeNumber(typed, 90, 7)).toBe(expected);
});
