/*
 * Checks how freely written statuses are read, and what follows from them for moves, open tickets
 * and bays.
 */
import { expect, test } from "vitest";
import {
  isValetTicketOpen,
  isValidValetTransition,
  normalizeValetStatus,
  occupiesValetBay,
} from "./statuses";

// "constructor" is a name that plain objects inherit; it must not be found among the aliases.
test.each([
  [" PARKED ", "parked"],
  ["Called ", "retrieval_requested"],
  ["delivered", "completed"],
  [null, "parked"],
  ["lost", "parked"],
  ["constructor", "parked"],
])("%j reads as %s", (text, status) => expect(normalizeValetStatus(text)).toBe(status));

// Aliases count on both sides: "ready" to "delivered" is judged as ready_at_door to completed.
test.each([
  ["parked", "parked", true],
  ["completed", "completed", true],
  ["ready", "delivered", true],
  ["in_transit", "parked", true],
  ["in_transit", "cancelled", false],
  ["ready_at_door", "cancelled", false],
  ["completed", "parked", false],
])("from %s to %s: %s", (from, to, isValid) =>
  expect(isValidValetTransition(from, to)).toBe(isValid),
);

test("a car at the kerb is open and takes no bay, one that left does neither", () => {
  expect([isValetTicketOpen("requested"), occupiesValetBay("requested")]).toEqual([true, false]);
  expect([isValetTicketOpen("delivered"), occupiesValetBay("delivered")]).toEqual([false, false]);
  // An empty status reads as parked, hence open and in a bay.
  expect([isValetTicketOpen(""), occupiesValetBay("")]).toEqual([true, true]);
});
