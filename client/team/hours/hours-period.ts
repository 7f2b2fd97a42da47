/*
 * Turns a named period and a business date into calendar days and matching UTC instants. The work
 * is done on date keys first, and the zone comes in only at the end, so clock changes cannot shift
 * a day.
 */
import { addDaysToDateKey, venueWallTimeToInstant } from "../../core/venue-time";

/**
 * The buttons and the type both come from this list; a new value also needs a case in daysOf.
 */
export const HOURS_PERIODS = [
  { value: "this_week", label: "This week" },
  { value: "last_week", label: "Last week" },
  { value: "this_month", label: "This month" },
  { value: "last_month", label: "Last month" },
] as const;
export type HoursPeriod = (typeof HOURS_PERIODS)[number]["value"];

/** The days of a period around a business date, both ends included, and its instants in the venue's zone. */
export function hoursPeriod(period: HoursPeriod, businessDate: string, zone: string) {
  // Here end is the day after the last one. It gives the closing midnight directly, while the
  // returned "to" steps back a day to be inclusive.
  const [from, end] = daysOf(period, businessDate);
  return {
    from,
    to: addDaysToDateKey(end, -1),
    start: venueWallTimeToInstant(from, "00:00", zone).toISOString(),
    end: venueWallTimeToInstant(end, "00:00", zone).toISOString(),
  };
}

/**
 * Returns the first day and the day after the last, so adjoining periods meet without a gap.
 */
function daysOf(period: HoursPeriod, businessDate: string): [string, string] {
  // Counts days since Monday, as getUTCDay starts at Sunday with 0. Wednesday 2025-03-05 gives (3
  // + 6) % 7 = 2 and so Monday 2025-03-03; a Sunday gives 6. Parsing and reading both in UTC keeps
  // the device's zone out of it.
  const weekday = (new Date(`${businessDate}T00:00:00Z`).getUTCDay() + 6) % 7;
  const monday = addDaysToDateKey(businessDate, -weekday);
  const month = `${businessDate.slice(0, 8)}01`;
  switch (period) {
    case "this_week":
      return [monday, addDaysToDateKey(monday, 7)];
    case "last_week":
      return [addDaysToDateKey(monday, -7), monday];
    case "this_month":
      // No month is longer than 31 days, so 31 days after the first is always in the next month:
      // 2025-02-01 leads to 2025-03-04, cut back to 2025-03-01.
      return [month, `${addDaysToDateKey(month, 31).slice(0, 8)}01`];
    case "last_month":
      // The day before the first lies in the previous month, whatever its length.
      return [`${addDaysToDateKey(month, -1).slice(0, 8)}01`, month];
  }
}
