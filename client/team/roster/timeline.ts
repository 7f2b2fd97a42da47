import { addDaysToDateKey } from "../../core/venue-time";
import { clockText, DAY_MINUTES, roundToStep, type ShiftTimes, shiftToMinutes } from "./shift-time";

/** The hours that a strip of the roster shows, in minutes from its day's midnight. */
export type TimelineRange = {
  startHour: number;
  endHour: number;
  startMin: number;
  totalMinutes: number;
};

export function computeTimelineRange(
  shifts: readonly (ShiftTimes & { day: string })[],
  zone: string,
): TimelineRange {
  let startHour = 7;
  let endHour = 25;
  for (const shift of shifts) {
    const { startMin, endMin } = shiftToMinutes(shift, shift.day, zone);
    startHour = Math.min(startHour, Math.max(0, Math.floor(startMin / 60)));
    endHour = Math.max(endHour, Math.min(28, Math.ceil(endMin / 60)));
  }
  return {
    startHour,
    endHour,
    startMin: startHour * 60,
    totalMinutes: (endHour - startHour) * 60,
  };
}

export const hoursOf = ({ startHour, endHour }: TimelineRange): number[] =>
  Array.from({ length: endHour - startHour }, (_, index) => startHour + index);

export const percentAt = (range: TimelineRange, minute: number): number =>
  ((minute - range.startMin) / range.totalMinutes) * 100;

export const percentWide = (range: TimelineRange, minutes: number): number =>
  (minutes / range.totalMinutes) * 100;

/** Lunch and dinner, when most guests come. */
export const RUSH_HOURS = [
  { name: "Lunch", icon: "🍽️", startMin: 720, minutes: 180, colour: "rgb(251 191 36 / 0.16)" },
  { name: "Dinner", icon: "🍷", startMin: 1080, minutes: 240, colour: "rgb(99 102 241 / 0.14)" },
] as const;

/** Rush hours as stripes of a track's background: hundreds of tracks then need no elements for them. */
export function rushBackground(range: TimelineRange): string {
  const stripes = RUSH_HOURS.flatMap(({ startMin, minutes, colour }) => {
    const left = percentAt(range, startMin);
    const right = left + percentWide(range, minutes);
    if (left < 0 || left >= 100) return [];
    return [`transparent ${left}%`, `${colour} ${left}% ${right}%`, `transparent ${right}%`];
  });
  return `linear-gradient(to right, ${["transparent 0", ...stripes].join(", ")})`;
}

/** A thin line at each full hour. */
export const hourLines = ({ startHour, endHour }: TimelineRange): string =>
  `repeating-linear-gradient(to right, var(--color-line) 0 1px, transparent 1px ${100 / (endHour - startHour)}%)`;

/** Where the line of the present time stands, or null outside the hours shown. */
export function nowMarker(range: TimelineRange, minuteOfDay: number): number | null {
  const isShown =
    minuteOfDay >= range.startMin && minuteOfDay <= range.startMin + range.totalMinutes;
  return isShown ? percentAt(range, minuteOfDay) : null;
}

/** The shift that a tap on an empty place of a track asks for: eight hours from the nearest half hour. */
export function proposeShift(day: string, pressedMinute: number) {
  const minute = roundToStep(pressedMinute, 30);
  return {
    day: addDaysToDateKey(day, Math.floor(minute / DAY_MINUTES)),
    from: clockText(minute),
    to: clockText(minute + 480),
    timelineHour: Math.floor(minute / 60),
  };
}

export type DragMode = "move" | "resize-left" | "resize-right";
type Span = { startMin: number; endMin: number };
const SHORTEST = 30;

/** Where a shift lies after its bar or one of its ends was dragged by some minutes. */
export function draggedSpan(mode: DragMode, from: Span, by: number, range: TimelineRange): Span {
  const { startMin, endMin } = from;
  const last = range.startMin + range.totalMinutes;
  const within = (value: number, least: number, most: number) =>
    Math.max(least, Math.min(value, most));
  if (mode === "resize-left") {
    const start = within(roundToStep(startMin + by), range.startMin, endMin - SHORTEST);
    return { startMin: start, endMin };
  }
  if (mode === "resize-right") {
    return { startMin, endMin: within(roundToStep(endMin + by), startMin + SHORTEST, last) };
  }
  const length = endMin - startMin;
  const start = within(roundToStep(startMin + by), range.startMin, last - length);
  return { startMin: start, endMin: start + length };
}
