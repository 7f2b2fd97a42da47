/*
 * Checks the board's counting, searching, choice of sections and lateness on small made-up
 * tickets. All of them get the same fixed moment, so the results do not depend on when the tests
 * run.
 */
import { expect, test } from "vitest";
import type { ValetTicket } from "../queries";
import { countTickets, filterTickets, isLate, stagesToShow } from "./tickets";

/**
 * Without a zone this is local time, matching the local calendar days that countTickets compares.
 * Noon leaves room on both sides, so 24 hours earlier is yesterday.
 */
const NOW = Date.parse("2026-05-06T12:00:00");
/**
 * Fields that a test does not give are undefined, as the cast hides their absence.
 */
const car = (status: string, more: Partial<ValetTicket> = {}) =>
  ({
    status,
    license_plate: "KA 01",
    tag_number: "VP-1",
    updated_at: new Date(NOW).toISOString(),
    ...more,
  }) as ValetTicket;

test("counts who is here, and who left today", () => {
  const yesterday = new Date(NOW - 86_400_000).toISOString();
  const counts = countTickets(
    [
      car("parked"),
      car("retrieval_requested"),
      car("completed", { completed_at: yesterday }),
      car("completed", { completed_at: null }),
      car("cancelled"),
    ],
    NOW,
  );
  // `all` is the parked and the called car. Of the delivered ones, yesterday's is out, and the one
  // without completed_at counts through updated_at, which is today.
  expect(counts).toMatchObject({ all: 2, parked: 1, called: 1, completed: 1 });
});

test("searches as typed, and a blank search keeps all", () => {
  const cars = [car("parked", { car_make: "Volvo" }), car("completed", { parking_spot: "Lot B" })];
  const found = (filter: "all" | "parked", text: string) =>
    filterTickets(cars, filter, text).length;
  // Both plates contain "ka", so in the last search it is the status that leaves one car. " b"
  // keeps its blank and matches "Lot B".
  expect([
    found("all", "  "),
    found("all", "volv"),
    found("all", " b"),
    found("parked", "ka"),
  ]).toEqual([2, 1, 1, 1]);
});

test.each([
  {
    filter: "all",
    search: "",
    ids: ["retrieval_requested", "parked", "in_transit", "ready_at_door"],
  },
  { filter: "all", search: "ka", ids: ["parked"] },
  {
    filter: "all",
    search: "zz",
    ids: ["retrieval_requested", "parked", "in_transit", "ready_at_door"],
  },
  { filter: "requested", search: "", ids: ["requested"] },
  { filter: "called", search: "", ids: ["retrieval_requested"] },
] as const)("filter $filter with “$search” lists $ids", ({ filter, search, ids }) => {
  // A single parked car: "ka" finds its plate and leaves one section, "zz" finds nothing and keeps
  // the usual empty ones.
  const cars = [car("parked")];
  const shown = filterTickets(cars, filter, search);
  const stages = stagesToShow(shown, { filter, search, counts: countTickets(cars, NOW) });
  expect(stages.map(({ id }) => id)).toEqual(ids);
});

test.each([
  ["requested", { created_at: 10 }, true],
  ["requested", { created_at: 9 }, false],
  ["parked", { created_at: 90 }, false],
  ["retrieval_requested", { created_at: 90, retrieval_requested_at: 5 }, false],
  ["retrieval_requested", { created_at: 90, retrieval_requested_at: 8 }, true],
  ["in_transit", { created_at: 90, retrieval_requested_at: 8 }, true],
  ["ready_at_door", { created_at: 90, retrieval_requested_at: 20 }, false],
])("a car that is %s, minutes ago %o, is late: %s", (status, times, late) => {
  const ago = Object.fromEntries(
    Object.entries(times).map(([name, minutes]) => [
      name,
      new Date(NOW - minutes * 60_000).toISOString(),
    ]),
  );
  const ticket = car(status, ago);
  // The limit itself is late already: 10 minutes with a limit of 10 is, 9 is not.
  expect(isLate(ticket, NOW, { intake: 10, retrieval: 8 })).toBe(late);
  // Without limits, no car in this table is late, however long it waits.
  expect(isLate(ticket, NOW, { intake: undefined, retrieval: undefined })).toBe(false);
});
