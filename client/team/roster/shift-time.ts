import {
  addDaysToDateKey,
  formatVenueDateTime,
  venueWallTimeToInstant,
} from "../../core/venue-time";

export type ShiftTimes = { starts_at: string; ends_at: string };

/**
 * The roster counts a day's time in minutes from midnight of a day key ("2026-03-05"). What lies
 * after the next midnight is above 1440, so that a night shift is one piece.
 */
export const DAY_MINUTES = 1440;

export function weekStartOf(day: string): string {
  const weekday = new Date(`${day}T00:00:00Z`).getUTCDay();
  return addDaysToDateKey(day, -((weekday + 6) % 7));
}

export const weekFrom = (monday: string): string[] =>
  Array.from({ length: 7 }, (_, index) => addDaysToDateKey(monday, index));

/** A day key as the calendar date that it is, in no zone. */
export const formatDay = (day: string, pattern: string): string =>
  formatVenueDateTime(`${day}T12:00:00Z`, "UTC", pattern);

export const startDay = (shift: ShiftTimes, zone: string): string =>
  formatVenueDateTime(shift.starts_at, zone, "yyyy-MM-dd");

export function roundToStep(minutes: number, step = 15): number {
  return Math.round(minutes / step) * step;
}

export function formatMinuteOfDay(minutes: number): string {
  const hours = Math.floor(minutes / 60);
  return `${clockText(minutes)}${hours >= 24 ? " (+1d)" : ""}`;
}

/** "HH:mm" as time fields take it, whatever the day. */
export function clockText(minutes: number): string {
  const minute = ((minutes % DAY_MINUTES) + DAY_MINUTES) % DAY_MINUTES;
  return `${twoDigits(Math.floor(minute / 60))}:${twoDigits(minute % 60)}`;
}

export function minutesOfClock(time: string): number {
  const [hours = 0, minutes = 0] = time.split(":").map(Number);
  return hours * 60 + minutes;
}

export function formatDurationMinutes(minutes: number): string {
  const rest = minutes % 60;
  return `${Math.floor(minutes / 60)}h${rest ? ` ${rest}m` : ""}`;
}

/** The figure alone: callers put their "h" behind it. */
export function formatShiftHours(minutes: number): string {
  return minutes % 60 === 0 ? String(minutes / 60) : (Math.round(minutes / 6) / 10).toFixed(1);
}

/** Time that passes, which on the day of a clock change differs from what the clock shows. */
export function shiftLength({ starts_at, ends_at }: ShiftTimes): number {
  return Math.round((Date.parse(ends_at) - Date.parse(starts_at)) / 60_000);
}

export const totalLength = (shifts: readonly ShiftTimes[]): number =>
  shifts.reduce((total, shift) => total + shiftLength(shift), 0);

export function shiftToMinutes(shift: ShiftTimes, day: string, zone: string) {
  const startMin = minuteOf(shift.starts_at, day, zone);
  const durationMin = shiftLength(shift);
  return { startMin, endMin: startMin + durationMin, durationMin };
}

/**
 * The same by the clock on the wall, as the roster shows and moves a shift: in a night when the clocks change it
 * ends an hour beside the time that passes.
 */
export function shiftByClock(shift: ShiftTimes, day: string, zone: string) {
  const span = shiftToMinutes(shift, day, zone);
  const endMin = minuteOf(shift.ends_at, day, zone);
  // Half an hour of the hour that comes twice can end before it began.
  return endMin > span.startMin ? { ...span, endMin } : span;
}

function minuteOf(moment: string, day: string, zone: string): number {
  const onDay = formatVenueDateTime(moment, zone, "yyyy-MM-dd");
  const dayOffset = Math.round((Date.parse(onDay) - Date.parse(day)) / 86_400_000);
  return dayOffset * DAY_MINUTES + minutesOfClock(formatVenueDateTime(moment, zone, "HH:mm"));
}

export function instantFromDayMinutes(day: string, minutes: number, zone: string): Date {
  const onDay = addDaysToDateKey(day, Math.floor(minutes / DAY_MINUTES));
  return venueWallTimeToInstant(onDay, clockText(minutes), zone);
}

/** An end that is not after the start lies on the next day: equal times make 24 hours. */
export function shiftTimesToInstants(day: string, from: string, to: string, zone: string) {
  const start = venueWallTimeToInstant(day, from, zone);
  const end = venueWallTimeToInstant(day, to, zone);
  return {
    start,
    end: end > start ? end : venueWallTimeToInstant(addDaysToDateKey(day, 1), to, zone),
  };
}

export type Times = { start: Date; end: Date };
export const asColumns = ({ start, end }: Times) => ({
  starts_at: start.toISOString(),
  ends_at: end.toISOString(),
});

/** The shift's own hours on another day. */
export function shiftOnDay(shift: ShiftTimes, day: string, zone: string) {
  const clock = (moment: string) => formatVenueDateTime(moment, zone, "HH:mm");
  return shiftTimesToInstants(day, clock(shift.starts_at), clock(shift.ends_at), zone);
}

const twoDigits = (value: number) => String(value).padStart(2, "0");
