/*
 * Checks the reception's pure logic without rendering or a server: when a booking starts, how
 * contacts are read back, how a day is filtered and counted, how a table's evening is drawn and
 * which tables are proposed. Most cases use bookings made by one helper, in one fixed time zone.
 */
import { expect, test } from "vitest";
import type { Booking } from "./bookings/booking";
import { reservationEmail, reservationPhone } from "./bookings/booking";
import { countDay, filterBookings, NO_FILTERS } from "./bookings/day";
import { bookingStart, contactFields } from "./bookings/new-booking";
import { TIMELINE_SLOTS, timelineRow } from "./bookings/timeline";
import { describeChoice, freeTablesFor } from "./seating/table-choice";

/**
 * Five and a half hours ahead of UTC with no summer time, so 19:30 here is 14:00 UTC, and the half
 * hour exposes code that assumes whole-hour offsets.
 */
const ZONE = "Asia/Kolkata";
/**
 * The id is the booking's own time, which lets the expectations below name bookings by hour.
 * Fields in `more` come last and override the defaults; the cast covers the columns left out.
 */
const at = (time: string, more: Partial<Booking> = {}) =>
  ({
    id: time,
    starts_at: bookingStart("2026-03-10", time, {
      timezone: ZONE,
      business_day_start: "04:00:00",
    }).toISOString(),
    duration_min: 90,
    status: "confirmed",
    arrived_at: null,
    reminder_status: null,
    reminder_due_at: null,
    follow_up_status: null,
    party_size: 2,
    table_id: null,
    source: "staff",
    ...more,
  }) as Booking;

// A time before the day's start belongs to the following calendar date: with a 04:00 start, 00:30
// falls on March 11 local time. Exactly 04:00 still falls on March 10, and so does 00:30 when the
// day starts at midnight.
test.each([
  { time: "19:30", dayStart: "04:00:00", start: "2026-03-10T14:00:00.000Z" },
  { time: "00:30", dayStart: "04:00:00", start: "2026-03-10T19:00:00.000Z" },
  { time: "04:00", dayStart: "04:00:00", start: "2026-03-09T22:30:00.000Z" },
  { time: "00:30", dayStart: "00:00:00", start: "2026-03-09T19:00:00.000Z" },
])("$time on the evening of a day that begins at $dayStart", ({ time, dayStart, start }) => {
  const venue = { timezone: ZONE, business_day_start: dayStart };
  expect(bookingStart("2026-03-10", time, venue).toISOString()).toBe(start);
});

// A separate email wins over one typed as the contact. With neither phone nor email no reminder is
// scheduled, although each row asks for one.
test.each([
  { contact: "Maya@Example.com", secondEmail: "", phone: "", email: "maya@example.com" },
  { contact: "+49 170 12", secondEmail: " A@b.de ", phone: "+49 170 12", email: "A@b.de" },
  { contact: "x@y.z", secondEmail: "a@b.de", phone: "", email: "a@b.de" },
  { contact: " ", secondEmail: "", phone: "", email: "" },
])("a booking of '$contact' and '$secondEmail' reads back its contacts", (row) => {
  const fields = contactFields(new Date(), { ...row, wantsReminder: true });
  expect(reservationPhone(fields)).toBe(row.phone);
  expect(reservationEmail(fields)).toBe(row.email);
  expect(fields.reminder_status).toBe(row.email || row.phone ? "scheduled" : "not_scheduled");
});

test("shifts leave out a quarter past four, and arrivals count only while they wait", () => {
  const day = [
    at("01:00"),
    at("16:15", { arrived_at: "2026-03-10T10:00:00Z" }),
    at("16:30", { arrived_at: "2026-03-10T10:00:00Z", status: "seated", party_size: 6 }),
    at("20:00", { status: "no_show", follow_up_status: "resolved" }),
  ];
  const ids = (filters: object) =>
    filterBookings(day, { ...NO_FILTERS, ...filters }, ZONE).map(({ id }) => id);
  expect(ids({ shift: "lunch" })).toEqual(["01:00"]);
  expect(ids({ shift: "dinner" })).toEqual(["16:30", "20:00"]);
  expect(ids({ status: "arrived" })).toEqual(["16:15"]);
  expect(ids({ status: "no_show_followup" })).toEqual(["20:00"]);
  // The no-show is left out of the covers: 2 + 2 + 6 make 10. Against 8 seats that is expected as
  // 100 percent, not 125. The resolved follow-up no longer counts.
  expect(countDay(day, [{ seats: 8 }], Date.now())).toMatchObject({
    covers: 10,
    capacityPercent: 100,
    no_show_followup: 0,
  });
});

// A cell reads as slot, span in half hours, then booking ids. Bookings at 19:00 and 20:00 overlap
// and share one cell of five, while one starting at 20:30, just as the first ends, gets its own.
test.each([
  { bookings: [at("19:10")], cells: ["19:00 x3 19:10"] },
  { bookings: [at("19:00", { duration_min: 240 })], cells: ["19:00 x6 19:00"] },
  { bookings: [at("10:30"), at("23:45")], cells: [] },
  { bookings: [at("23:00")], cells: ["23:00 x1 23:00"] },
  { bookings: [at("19:00"), at("20:00")], cells: ["19:00 x5 19:00 20:00"] },
  { bookings: [at("19:00"), at("20:30")], cells: ["19:00 x3 19:00", "20:30 x3 20:30"] },
])("a table's evening of $bookings.length bookings: $cells", ({ bookings, cells }) => {
  const row = timelineRow(bookings, ZONE);
  // The spans, empty cells included, must add up to the full number of slots, or the row would not
  // line up with its columns.
  expect(row.reduce((sum, { span }) => sum + span, 0)).toBe(TIMELINE_SLOTS.length);
  expect(
    row.flatMap(({ slot, span, bookings: here }) =>
      here ? [`${slot} x${span} ${here.map(({ id }) => id).join(" ")}`] : [],
    ),
  ).toEqual(cells);
});

// Four guests get the four-seaters first, with label 7 before 9 as the tie-break, then the
// six-seater; the table that is too small comes last.
test("the smallest table that fits comes first, and a tight choice is said to be one", () => {
  const tables = [2, 4, 6, 4].map((seats, index) => ({
    id: `${index}`,
    seats,
    label: `${10 - index}`,
  }));
  const free = freeTablesFor(
    tables,
    new Set(["9"]),
    4,
    (a, b) => Number(a.label) - Number(b.label),
  );
  expect(free.map(({ seats, label }) => `${seats}@${label}`)).toEqual([
    "4@7",
    "4@9",
    "6@8",
    "2@10",
  ]);
  // Two and four seats make 6 for a party of 8, hence tight.
  expect(describeChoice(tables.slice(0, 2), 8)).toEqual({
    text: "Splitting across 2 tables: 10, 9 (6 seats)",
    isTight: true,
  });
});
