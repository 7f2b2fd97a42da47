/*
 * Pins the texts of both duration formatters, with the dash for zero, negative and null input.
 */
import { expect, test } from "vitest";
import { formatElapsed, formatUptime } from "./times";

test("times read as on a clock", () => {
  expect([formatElapsed(75), formatElapsed(6005)]).toEqual(["01:15", "100:05"]);
  expect([90_061, 3600, 59, 0, -5, null].map(formatUptime)).toEqual([
    "1d 1h 1m",
    "1h 0m",
    "0m",
    "—",
    "—",
    "—",
  ]);
});
