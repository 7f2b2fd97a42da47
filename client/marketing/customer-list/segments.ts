/*
 * Defines the customer segments with their labels, and the two calculations the list needs: where
 * a birthday stands today and how customers become CSV. Membership of a segment is not worked out
 * here, as its id is passed to the backend with the query. Dates are handled as text or in the
 * venue's time zone, so the device's zone has no influence.
 */
import { withCount } from "../../core/counted";
import { sheetText } from "../../core/csv";
import type { Customer } from "../../core/guests/directory";
import { formatVenueDateTime } from "../../core/venue-time";

/**
 * These ids are sent to the backend function as they are, so renaming one here has to be matched
 * there.
 */
export type Segment = "all" | "birthday_today" | "birthday" | "top" | "lapsed" | "new";

/**
 * Counts for one restaurant. birthday_names may hold fewer names than birthdays_today counts.
 */
export type CustomerFigures = {
  total: number;
  birthdays_today: number;
  birthdays_this_month: number;
  /** Whom a birthday mail reaches today. */
  greetable: number;
  birthday_names: string[];
};

/**
 * The order here is the order of the buttons. The first three carry a count, which is undefined
 * until the figures are loaded; the others have none to show.
 */
export const segmentLabels = (figures?: CustomerFigures): { id: Segment; label: string }[] => [
  { id: "all", label: withCount("All", figures?.total) },
  { id: "birthday_today", label: withCount("🎉 Today's Birthday", figures?.birthdays_today) },
  { id: "birthday", label: withCount("🎂 This Month", figures?.birthdays_this_month) },
  { id: "top", label: "🏆 Top spenders" },
  { id: "lapsed", label: "😴 Not seen in 30 days" },
  { id: "new", label: "🆕 Never visited" },
];

/** Where a guest's birthday stands on the venue's day (`2026-05-31`). */
export function birthdayIs(birthday: string | null, today: string): "today" | "this_month" | null {
  if (!birthday) return null;
  // Compares the "MM-DD" part and ignores the year: "1990-05-31" on "2026-05-31" compares "05-31"
  // with itself. Working on text avoids a Date, which could move the day by a time zone.
  if (birthday.slice(5, 10) === today.slice(5, 10)) return "today";
  // Reached when the day differs, so the month result excludes today's birthdays. It covers days
  // already past as well as those to come.
  return birthday.slice(5, 7) === today.slice(5, 7) ? "this_month" : null;
}

/**
 * Must keep the order of the cells in customersAsCsv, since the two are matched by position alone.
 */
const HEADERS = [
  ...["Name", "Phone", "Email", "Points", "Visits", "Spend"],
  ...["Last visit", "Birthday", "Marketing OK"],
];

export function customersAsCsv(customers: readonly Customer[], timezone: string): string {
  const rows = customers.map((customer) => [
    customer.name,
    customer.phone,
    customer.email,
    customer.points,
    customer.visits,
    customer.lifetime_spend,
    customer.last_visit_at && formatVenueDateTime(customer.last_visit_at, timezone, "yyyy-MM-dd"),
    customer.birthday,
    customer.marketing_opt_in ? "yes" : "no",
  ]);
  // Every cell is quoted, so commas and line breaks inside a value don't split it, and inner
  // quotes are doubled. Null becomes an empty cell, while 0 stays "0".
  const cell = (value: unknown) => `"${sheetText(String(value ?? "")).replaceAll('"', '""')}"`;
  return [HEADERS, ...rows].map((row) => row.map(cell).join(",")).join("\n");
}
