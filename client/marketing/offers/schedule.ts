import type { Database } from "../../../backend/schema";

/** The weekly hours of offers: 0 is Sunday, and a window that ends before it starts runs past midnight. */
export type Offer = Database["public"]["Tables"]["happy_hours"]["Row"];
type Hours = Pick<Offer, "start_time" | "end_time">;

export const WEEKDAYS_MON_FIRST = [
  { dow: 1, short: "Mon", full: "Monday" },
  { dow: 2, short: "Tue", full: "Tuesday" },
  { dow: 3, short: "Wed", full: "Wednesday" },
  { dow: 4, short: "Thu", full: "Thursday" },
  { dow: 5, short: "Fri", full: "Friday" },
  { dow: 6, short: "Sat", full: "Saturday" },
  { dow: 0, short: "Sun", full: "Sunday" },
] as const;

export const HAPPY_HOUR_PRESETS = [
  { label: "Lunch Rush (12:00 – 14:00)", start: "12:00", end: "14:00" },
  { label: "Afternoon (15:00 – 18:00)", start: "15:00", end: "18:00" },
  { label: "Evening Rush (17:00 – 19:00)", start: "17:00", end: "19:00" },
  { label: "Sunset Drinks (17:30 – 19:30)", start: "17:30", end: "19:30" },
  { label: "Late Night (21:00 – 23:00)", start: "21:00", end: "23:00" },
] as const;

export function hhmmToMinutes(time: string | null | undefined): number {
  const [hours, minutes] = trimToHhmm(time).split(":").map(Number);
  return (hours || 0) * 60 + (minutes || 0);
}

export const trimToHhmm = (time: string | null | undefined) => (time ?? "").slice(0, 5);

export const windowText = ({ start_time, end_time }: Hours) =>
  `${trimToHhmm(start_time)} – ${trimToHhmm(end_time)}`;

/** What guests read on their phones while an offer runs. */
export function usualBanner(discount: string, end: string): string {
  const [hours = 0, minutes = 0] = end.split(":").map(Number);
  const time = `${hours % 12 || 12}:${String(minutes).padStart(2, "0")} ${hours < 12 ? "AM" : "PM"}`;
  return `🎉 Special Offer is LIVE! ${discount} off until ${time}!`;
}

export const daysText = (days: readonly number[]) =>
  WEEKDAYS_MON_FIRST.filter(({ dow }) => days.includes(dow))
    .map(({ short }) => short)
    .join(", ") || "No days configured";

export const BAND_START = 10 * 60;
export const BAND_END = 24 * 60;
const BAND = BAND_END - BAND_START;

export const placeInBand = (minutes: number) => ((minutes - BAND_START) / BAND) * 100;

/** Where an offer lies in its day's row, in per cent of the band. What runs past midnight reaches the band's end. */
export function blockInBand({ start_time, end_time }: Hours) {
  const [from, until] = [hhmmToMinutes(start_time), hhmmToMinutes(end_time)];
  const start = Math.max(BAND_START, from);
  const end = until < from ? BAND_END : Math.min(BAND_END, until);
  const left = Math.max(0, placeInBand(start));
  const length = Math.max(30, end - start);
  return { left, width: Math.max(8, Math.min(100 - left, (length / BAND) * 100)) };
}

/** The day whose row shows a running offer: after midnight it is still the one on which it began. */
export function dayOfRun({ start_time, end_time }: Hours, now: { dow: number; minutes: number }) {
  const [from, until] = [hhmmToMinutes(start_time), hhmmToMinutes(end_time)];
  return until < from && now.minutes < until ? (now.dow + 6) % 7 : now.dow;
}

type Planned = Hours & Pick<Offer, "days" | "start_date" | "end_date"> & { id?: string };

/** The first active offer that runs at the same time on one of the same days. */
export function findOverlap(planned: Planned, offers: readonly Offer[]): Offer | undefined {
  const start = hhmmToMinutes(planned.start_time);
  const end = hhmmToMinutes(planned.end_time);
  return offers.find(
    (offer) =>
      offer.id !== planned.id &&
      offer.active &&
      offer.days.some((day) => planned.days.includes(day)) &&
      Math.max(start, hhmmToMinutes(offer.start_time)) <
        Math.min(end, hhmmToMinutes(offer.end_time)) &&
      !(planned.end_date && offer.start_date && offer.start_date > planned.end_date) &&
      !(planned.start_date && offer.end_date && offer.end_date < planned.start_date),
  );
}
