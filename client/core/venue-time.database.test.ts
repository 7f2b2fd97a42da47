/*
 * Compares the client's reckoning of dates and times with the database's. Setup inserts a venue
 * for each pair of zone and day start, 18 in all, and copies the database's date function into one
 * whose present moment can be set. One test then compares business dates, the other the instants
 * behind times on the wall.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../../backend/testing";
import { venueBusinessDate, venueWallTimeToInstant } from "./venue-time";

/**
 * Kolkata is half an hour off the full hours, Lord Howe moves its clocks by only half an hour, and
 * Apia is 13 hours ahead of UTC.
 */
const ZONES = [
  "Asia/Kolkata",
  "America/New_York",
  "Europe/Berlin",
  "Australia/Lord_Howe",
  "Pacific/Apia",
  "UTC",
];
/**
 * 02:30 is a time that New York and Berlin skip in spring, so there the business day starts at a
 * time that doesn't exist.
 */
const DAY_STARTS = ["00:00:00", "02:30:00", "04:00:00"];

let backend: TestBackend;
beforeAll(async () => {
  backend = await openTestBackend();
  await backend.sql("insert into clients (name) values ('C')");
  for (const zone of ZONES) {
    for (const start of DAY_STARTS) {
      const venue =
        "insert into restaurants (client_id, name, timezone, business_day_start) select id, $1, $1, $2 from clients";
      await backend.sql(venue, [zone, start]);
    }
  }
  // The database's own function, asked about another moment than now.
  await backend.sql(`do $$ begin execute replace(replace(pg_get_functiondef('restaurant_today'::regproc),
    'now()', 'current_setting(''test.now'')::timestamptz'), 'public.restaurant_today', 'public.business_date'); end $$`);
});
afterAll(() => backend.close());

test("client and database agree on the business date around every change of the clocks", async () => {
  // Every half hour of the days on which one of these zones changes its clocks, and of New Year.
  const days = [
    "2024-03-10",
    "2024-03-31",
    "2024-04-06",
    "2024-10-05",
    "2024-10-27",
    "2024-11-03",
    "2024-12-31",
  ];
  for (const day of days) {
    // 72 half hours are 36 hours: enough to reach the end of the same day in New York, which runs
    // behind UTC.
    for (let half = 0; half < 72; half++) {
      const at = new Date(Date.parse(`${day}T00:00:00Z`) + half * 1_800_000).toISOString();
      // The moment is set in the same statement that reads it, because set_config with true lasts
      // only for the transaction. "holds" tells whether the date's window contains the moment, its
      // start included and its end not.
      const venues = await backend.sql<{
        timezone: string;
        business_day_start: string;
        date: string;
        holds: boolean;
      }>(
        `with moment as materialized (select set_config('test.now', $1, true))
         select restaurants.timezone, business_day_start::text, date::text, starts <= $1::timestamptz and ends > $1::timestamptz as holds
         from moment, restaurants, business_date(id) date, report_window(id, date, date)`,
        [at],
      );
      const wrong = venues.filter(
        (venue) =>
          !venue.holds ||
          venueBusinessDate(venue.timezone, venue.business_day_start, at) !== venue.date,
      );
      expect(wrong, at).toEqual([]);
    }
  }
});

test("a time on the venue's clock is the same moment on both sides, skipped and repeated hours included", async () => {
  // The inner conversion reads the time as the zone's wall clock; the outer one writes that
  // instant in UTC, in the form of toISOString.
  const times = await backend.sql<{ zone: string; date: string; time: string; instant: string }>(
    `select zone, (day + half * interval '30 minutes')::date::text as date,
       to_char(day + half * interval '30 minutes', 'HH24:MI') as time,
       to_char(((day + half * interval '30 minutes') at time zone zone) at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS".000Z"') as instant
     from unnest($1::text[]) zone, generate_series(0, 47) half,
       unnest('{2024-03-10,2024-03-31,2024-04-07,2024-10-06,2024-10-27,2024-11-03}'::timestamp[]) day`,
    [ZONES],
  );
  const wrong = times.filter(
    ({ zone, date, time, instant }) =>
      venueWallTimeToInstant(date, time, zone).toISOString() !== instant,
  );
  expect(wrong).toEqual([]);
  // 6 zones × 48 half hours × 6 days. Without this, a query that returns no rows would pass.
  expect(times).toHaveLength(ZONES.length * 48 * 6);
});
