import { splitEmailOrPhone } from "../../core/guests/contact";
import { addDaysToDateKey, timeOfDayToMs, venueWallTimeToInstant } from "../../core/venue-time";
import { REMINDER_LEAD_MS } from "./booking";

export const BOOKING_TAGS = [
  "Birthday",
  "Anniversary",
  "VIP Guest",
  "Window Table",
  "High Chair",
  "Patio",
];
export const DURATIONS = [
  { minutes: 60, label: "60 minutes" },
  { minutes: 90, label: "90 minutes" },
  { minutes: 120, label: "2 hours" },
  { minutes: 180, label: "3 hours" },
];

type Venue = { timezone: string; business_day_start: string | null };

/** The evening of the 10th ends on the 11th: half past midnight is after it, not before. */
export function bookingStart(date: string, time: string, venue: Venue): Date {
  const isAfterMidnight = timeOfDayToMs(time) < timeOfDayToMs(venue.business_day_start);
  const day = isAfterMidnight ? addDaysToDateKey(date, 1) : date;
  return venueWallTimeToInstant(day, time, venue.timezone);
}

/** How the guest can be reached, and whether a reminder is due, as a booking stores it. */
export function contactFields(
  start: Date,
  typed: { contact: string; secondEmail: string; wantsReminder: boolean },
) {
  const { email: typedEmail, phone } = splitEmailOrPhone(typed.contact);
  const email = typed.secondEmail.trim() || typedEmail;
  const isDue = typed.wantsReminder && Boolean(phone || email);
  return {
    phone: phone ?? email,
    meta: email ? { email } : {},
    reminder_status: isDue ? ("scheduled" as const) : ("not_scheduled" as const),
    reminder_due_at: isDue ? new Date(start.getTime() - REMINDER_LEAD_MS).toISOString() : null,
  };
}
