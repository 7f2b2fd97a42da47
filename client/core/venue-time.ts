/*
 * Turns instants into what a venue's clock shows and back again, so that times and business days
 * follow the venue's zone. Reading a clock goes through wallClockMs, which returns local time as
 * milliseconds that pretend to be UTC; formatting, business dates and slots then use UTC getters
 * and plain arithmetic on that number. venueWallTimeToInstant goes the other way and settles clock
 * changes. Intl formatters are kept for reuse in two module-level maps. A zone that Intl rejects
 * throws from wallClock, and the label helpers catch that.
 */
import { useEffect, useState } from "react";

type Moment = Date | string | number | null | undefined;

const DEFAULT_PATTERN = "dd MMM yyyy, HH:mm";
const DAY_MS = 86_400_000;

/**
 * A moment as the venue's clock shows it. A caller without a zone may write the pattern
 * in its place; the device's own zone is then used.
 */
export function formatVenueDateTime(
  moment: Moment,
  zoneOrPattern?: string | null,
  pattern = DEFAULT_PATTERN,
): string {
  const date = toDate(moment);
  if (!date) return "—";
  const isZone = Boolean(zoneOrPattern) && isValidTimeZone(zoneOrPattern as string);
  const zone = isZone ? (zoneOrPattern as string) : browserTimeZone();
  // Text that is no valid zone is taken as the pattern and wins over the third argument: "HH:mm"
  // in the zone's place prints the time in the device's zone.
  const wanted = zoneOrPattern && !isZone ? zoneOrPattern : pattern;
  try {
    // An unknown letter in the pattern makes formatField throw, and the default pattern is then
    // used instead.
    return formatPattern(date, zone, wanted);
  } catch {
    return formatPattern(date, browserTimeZone(), DEFAULT_PATTERN);
  }
}

export function formatVenueTime(moment: Moment, zone?: string | null): string {
  return formatVenueDateTime(moment, zone, "HH:mm");
}

export function formatVenueDayTime(moment: Moment, zone?: string | null): string {
  return formatVenueDateTime(moment, zone, "dd MMM, HH:mm");
}

/**
 * Until the day-start time has passed on the venue's clock, it is still the day before. Where that time comes twice in
 * autumn, or not at all in spring, the day begins when its window does.
 */
export function venueBusinessDate(
  zone: string,
  dayStart: string | null = "00:00:00",
  now: Moment = Date.now(),
): string {
  const at = toDate(now) ?? new Date();
  // Taking the day start off the wall clock moves the date change to that hour: with "04:00",
  // 02:30 on 10 May becomes 22:30 on 9 May.
  const day = dateKeyOf(wallClockMs(at, zone) - timeOfDayToMs(dayStart));
  // The subtraction alone can be early when the clock changes. If the day starts at 01:30 and that
  // time comes twice, the first 01:40 already yields the new date, but the window opens at the
  // second 01:30, so the day before is returned.
  const hasBegun = at >= venueWallTimeToInstant(day, dayStart || "00:00:00", zone);
  return hasBegun ? day : addDaysToDateKey(day, -1);
}

/**
 * Both ends are worked out from the wall clock instead of adding 24 hours, so a day with a clock
 * change lasts 23 or 25. New York's 10 March 2024 from midnight runs from 05:00 to 04:00 UTC. One
 * day's `to` is the next day's `from`.
 */
export function businessDayWindow(
  dateKey: string,
  zone: string,
  dayStart: string | null = "00:00:00",
) {
  const start = dayStart || "00:00:00";
  return {
    from: venueWallTimeToInstant(dateKey, start, zone),
    to: venueWallTimeToInstant(addDaysToDateKey(dateKey, 1), start, zone),
  };
}

type Venue = { timezone: string; business_day_start: string | null };

/** Whether something ended before the venue's business day that is running now. */
export function wasBeforeToday(moment: Moment, venue: Venue, now: Moment = Date.now()): boolean {
  const { timezone: zone, business_day_start: dayStart } = venue;
  const date = toDate(moment);
  const today = businessDayWindow(venueBusinessDate(zone, dayStart, now), zone, dayStart);
  // A missing or unreadable moment gives false, and so does one exactly at the start of the day.
  return date !== null && date < today.from;
}

/**
 * What the venue's clock shows, as a moment. A time that the clock skips in spring counts as
 * if it had not yet changed, one that comes twice in autumn is the second: as in the database.
 */
export function venueWallTimeToInstant(dateKey: string, timeOfDay: string, zone: string): Date {
  const wallMs = Date.parse(`${dateKey}T00:00:00Z`) + timeOfDayToMs(timeOfDay);
  const offsetAt = (ms: number) => wallClockMs(new Date(ms), zone) - ms;
  // The offsets a day earlier and a day later give two candidates around a possible clock change.
  // New York skips 02:30 on 10 March 2024: they are 07:30 and 06:30 UTC.
  const before = wallMs - offsetAt(wallMs - DAY_MS);
  const after = wallMs - offsetAt(wallMs + DAY_MS);
  const isReal = (ms: number) => ms + offsetAt(ms) === wallMs;
  // `after` wins if the clock really shows the wanted time then, which picks the second of two
  // equal times. In the skipped case 06:30 UTC shows 01:30, so `before` is taken and the clock
  // shows 03:30.
  return new Date(isReal(after) ? after : before);
}

export function addDaysToDateKey(dateKey: string, days: number): string {
  // Days in UTC have exactly 24 hours, so adding DAY_MS can't slip over a clock change. The slice
  // lets a longer timestamp serve as a key.
  return dateKeyOf(Date.parse(`${dateKey.slice(0, 10)}T00:00:00Z`) + days * DAY_MS);
}

export function timeOfDayToMs(timeOfDay: string | null | undefined): number {
  // Missing parts count as zero, so "04:30" gives 16,200,000 and null or an empty text gives
  // midnight.
  const [hours = 0, minutes = 0, seconds = 0] = (timeOfDay || "0").split(":").map(Number);
  return ((hours * 60 + minutes) * 60 + seconds) * 1000;
}

export function minutesSince(moment: Moment, now = Date.now()): number {
  const date = toDate(moment);
  // A moment in the future counts as 0 minutes, as does a missing one.
  return date ? Math.max(0, Math.floor((now - date.getTime()) / 60_000)) : 0;
}

export function formatMinutesCompact(minutes: number): string {
  return minutes < 60 ? `${minutes}m` : `${Math.floor(minutes / 60)}h ${minutes % 60}m`;
}

export function utcOffsetLabel(zone: string, at: Moment = Date.now()): string {
  try {
    return `UTC${formatPattern(toDate(at) ?? new Date(), zone, "xxx")}`;
  } catch {
    return zone;
  }
}

/** What the people there call their zone: each kind of English abbreviates only the zones of its own region. */
export function shortZoneName(zone: string, at: Moment = Date.now()): string {
  try {
    const names = ["en-US", "en-IN", "en-GB", "en-AU"].map((locale) => {
      const format = new Intl.DateTimeFormat(locale, { timeZone: zone, timeZoneName: "short" });
      const parts = format.formatToParts(toDate(at) ?? new Date());
      return parts.find(({ type }) => type === "timeZoneName")?.value;
    });
    // Names such as "GMT+5:30" are passed over in favour of a real abbreviation: for Asia/Kolkata
    // the Indian locale offers "IST". If each locale has only an offset, the first one's is used.
    return names.find((name) => name && !/^(GMT|UTC)[+-]/.test(name)) ?? names[0] ?? zone;
  } catch {
    return zone;
  }
}

export function isValidTimeZone(zone: string): boolean {
  try {
    // Building the formatter is the check, since Intl throws on an unknown zone. A valid one stays
    // cached for the formatting that follows.
    wallClock(zone);
    return true;
  } catch {
    return false;
  }
}

export function browserTimeZone(): string {
  return Intl.DateTimeFormat().resolvedOptions().timeZone || "UTC";
}

export function timeSlots(startHour = 11, endHour = 23, stepMinutes = 30): string[] {
  const slots: string[] = [];
  // Both ends are included: the defaults give 25 slots from 11:00 to 23:00. The step must be above
  // zero for the loop to end.
  for (let minute = startHour * 60; minute <= endHour * 60; minute += stepMinutes)
    slots.push(clockText(minute));
  return slots;
}

export function nextTimeSlot(zone: string, now: Moment = Date.now(), stepMinutes = 30): string {
  const minute = Math.floor((wallClockMs(toDate(now) ?? new Date(), zone) % DAY_MS) / 60_000);
  // The added minute makes the slot strictly later than now: 18:30 gives 19:00, while 18:29 gives
  // 18:30. From 23:30 on, the result is 1440, which clockText writes as "00:00".
  return clockText(Math.ceil((minute + 1) / stepMinutes) * stepMinutes);
}

/** A clock that re-renders its screen once per interval. */
export function useNow(intervalMs = 30_000): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), intervalMs);
    // Clears the timer when the screen goes away or the interval changes; otherwise old timers
    // would go on setting state.
    return () => clearInterval(timer);
  }, [intervalMs]);
  return now;
}

/**
 * One formatter per zone. A rejected zone throws before it is stored, so only working ones get in
 * here.
 */
const wallClocks = new Map<string, Intl.DateTimeFormat>();

function wallClock(zone: string): Intl.DateTimeFormat {
  let clock = wallClocks.get(zone);
  if (!clock) {
    clock = new Intl.DateTimeFormat("en-US", {
      timeZone: zone,
      hourCycle: "h23",
      era: "short",
      year: "numeric",
      month: "numeric",
      day: "numeric",
      hour: "numeric",
      minute: "numeric",
      second: "numeric",
    });
    wallClocks.set(zone, clock);
  }
  return clock;
}

/** The zone's wall-clock time, written as if it were UTC: plain arithmetic then works on it. */
function wallClockMs(date: Date, zone: string): number {
  // The parts are looked up by type, so their order in the locale's text doesn't matter.
  const part = Object.fromEntries(
    wallClock(zone)
      .formatToParts(date)
      .map(({ type, value }) => [type, value]),
  );
  const year = part.era === "BC" ? 1 - Number(part.year) : Number(part.year);
  return Date.UTC(
    year,
    Number(part.month) - 1,
    Number(part.day),
    Number(part.hour),
    Number(part.minute),
    Number(part.second),
    ((date.getTime() % 1000) + 1000) % 1000,
  );
}

function formatPattern(date: Date, zone: string, pattern: string): string {
  const wallMs = wallClockMs(date, zone);
  // Matches either quoted text, which is copied as it is, or a run of one repeated letter as a
  // single field. Two quotes with nothing between them print one quote.
  return pattern.replace(/'([^']*)'|([A-Za-z])\2*/g, (field, quoted) =>
    quoted === undefined
      ? formatField(field, new Date(wallMs), wallMs - date.getTime())
      : quoted || "'",
  );
}

/** Making one takes longer than writing a week of dates with it. */
const namesOf = new Map<string, Intl.DateTimeFormat>();

function formatField(field: string, wall: Date, offsetMs: number): string {
  const named = (options: Intl.DateTimeFormatOptions) => {
    // The field alone is enough as a key because each field has fixed options. UTC is right here,
    // as `wall` already carries the venue's time.
    const names =
      namesOf.get(field) ?? new Intl.DateTimeFormat("en-US", { timeZone: "UTC", ...options });
    namesOf.set(field, names);
    return names.format(wall);
  };
  const hour = wall.getUTCHours();
  switch (field) {
    case "yyyy":
      return String(wall.getUTCFullYear()).padStart(4, "0");
    case "yy":
      return twoDigits(wall.getUTCFullYear() % 100);
    case "MMMM":
      return named({ month: "long" });
    case "MMM":
      return named({ month: "short" });
    case "MM":
      return twoDigits(wall.getUTCMonth() + 1);
    case "M":
      return String(wall.getUTCMonth() + 1);
    case "dd":
      return twoDigits(wall.getUTCDate());
    case "d":
      return String(wall.getUTCDate());
    case "EEEE":
      return named({ weekday: "long" });
    case "EEE":
      return named({ weekday: "short" });
    case "HH":
      return twoDigits(hour);
    case "H":
      return String(hour);
    case "hh":
      return twoDigits(hour % 12 || 12);
    case "h":
      return String(hour % 12 || 12);
    case "mm":
      return twoDigits(wall.getUTCMinutes());
    case "ss":
      return twoDigits(wall.getUTCSeconds());
    case "a":
      return hour < 12 ? "AM" : "PM";
    case "xxx": {
      // The sign is taken off before dividing, so that rounding down works for zones west of UTC:
      // minus 210 minutes becomes "-03:30", not an hour too many.
      const minutes = Math.round(Math.abs(offsetMs) / 60_000);
      return `${offsetMs < 0 ? "-" : "+"}${twoDigits(Math.floor(minutes / 60))}:${twoDigits(minutes % 60)}`;
    }
    default:
      throw new RangeError(`Unknown date field ${field}`);
  }
}

function toDate(moment: Moment): Date | null {
  // Caught first, because `new Date(null)` would be 1 January 1970. The number 0 does pass, as
  // that very moment.
  if (moment === null || moment === undefined || moment === "") return null;
  const date = new Date(moment);
  return Number.isNaN(date.getTime()) ? null : date;
}

function dateKeyOf(wallMs: number): string {
  return new Date(wallMs).toISOString().slice(0, 10);
}

function clockText(minuteOfDay: number): string {
  return `${twoDigits(Math.floor(minuteOfDay / 60) % 24)}:${twoDigits(minuteOfDay % 60)}`;
}

function twoDigits(value: number): string {
  return String(value).padStart(2, "0");
}
