/*
 * Checks that a present name, a former one, and a spelling with a space or an underscore each find
 * exactly one zone.
 */
import { expect, test } from "vitest";
import { isZoneNamed, listTimeZones } from "./time-zones";

test.each([
  ["Kolkata", "Asia/Kolkata"],
  ["calcutta", "Asia/Kolkata"],
  ["Kyiv", "Europe/Kyiv"],
  ["Yangon", "Asia/Yangon"],
  ["New York", "America/New_York"],
  ["New_York", "America/New_York"],
])("who types “%s” finds %s once, whatever name this browser lists", (typed, zone) => {
  expect(listTimeZones().filter((listed) => isZoneNamed(listed, typed))).toEqual([zone]);
});
