import type { ClockInOf } from "./run";

const HOUR = 3_600_000;
/** Nobody works as long: the clock-out was forgotten. */
export const LONGEST_SHIFT_HOURS = 16;

type Member = { user_id: string; full_name: string | null };
type Shift = Omit<ClockInOf, "id">;
type Facts = {
  start: string;
  end: string;
  /** What the run has to pay for. */
  clockIns: readonly Shift[];
  lastDayOf: (userId: string) => string | null | undefined;
};

const hoursOf = ({ clock_in, clock_out }: Shift) =>
  clock_out ? (Date.parse(clock_out) - Date.parse(clock_in)) / HOUR : 0;
const rounded = (hours: number) => Math.round(hours * 10) / 10;

/** Whom a run would pass over although hours of theirs are unpaid, or had their last day in its period. */
export function passedOver(members: readonly Member[], chosen: ReadonlySet<string>, facts: Facts) {
  return members.flatMap(({ user_id, full_name }) => {
    const own = facts.clockIns.filter((entry) => entry.user_id === user_id);
    const hours = rounded(own.reduce((sum, entry) => sum + hoursOf(entry), 0));
    const last = facts.lastDayOf(user_id);
    const lastDay = last && facts.start <= last && last <= facts.end ? last : undefined;
    const isMissed = !chosen.has(user_id) && (hours > 0 || lastDay);
    return isMissed ? { user_id, full_name, hours, lastDay } : [];
  });
}

/** Shifts without an end in sight: those that would pay for hours which nobody has worked, and open ones, whose hours don't count. */
export function endlessShifts(
  members: readonly Member[],
  chosen: ReadonlySet<string>,
  facts: Facts,
  now = Date.now(),
) {
  const names = new Map(members.map(({ user_id, full_name }) => [user_id, full_name]));
  return facts.clockIns.flatMap((entry) => {
    const isOpen = !entry.clock_out;
    const hours = isOpen ? (now - Date.parse(entry.clock_in)) / HOUR : hoursOf(entry);
    if (!chosen.has(entry.user_id) || hours <= LONGEST_SHIFT_HOURS) return [];
    return {
      key: `${entry.user_id} ${entry.clock_in}`,
      full_name: names.get(entry.user_id) ?? null,
      day: entry.day,
      hours: isOpen ? null : rounded(hours),
    };
  });
}
