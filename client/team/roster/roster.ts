import type { StaffRow } from "./queries";
import { asColumns, formatShiftHours, shiftOnDay, startDay, totalLength } from "./shift-time";

export type Shift = {
  id: string;
  user_id: string;
  starts_at: string;
  ends_at: string;
  label: string | null;
  note: string | null;
  person: { full_name: string | null } | null;
};

/**
 * A shift again on another day, without what was noted for its own. Each column by its name: shifts on the screen carry more
 * than their table has.
 */
export const copiedShift = (shift: Shift, day: string, zone: string) => ({
  user_id: shift.user_id,
  label: shift.label,
  ...asColumns(shiftOnDay(shift, day, zone)),
});

/** One line of the roster. */
export type Person = { id: string; name: string; role: string };

export const staffOnRoster = (staff: readonly StaffRow[]): Person[] =>
  staff
    .filter(({ active }) => active)
    .map(({ user_id, full_name, username, role }) => ({
      id: user_id,
      name: full_name || username || "?",
      role: role ?? "",
    }));

/** Who doesn't plan sees the colleagues who work this week, and finds themselves on top. */
export function peopleOfShifts(shifts: readonly Shift[], ownId: string): Person[] {
  const people = new Map<string, Person>();
  for (const { user_id, person } of shifts) {
    if (people.has(user_id)) continue;
    people.set(user_id, { id: user_id, name: person?.full_name || "Colleague", role: "" });
  }
  const own = people.get(ownId);
  return own ? [own, ...[...people.values()].filter((one) => one !== own)] : [...people.values()];
}

const NONE: readonly Shift[] = [];

/** The shifts of a week by their first day, and by person and day. */
export function weekPlan(shifts: readonly Shift[], zone: string) {
  const groups = new Map<string, Shift[]>();
  const placed = shifts.map((shift) => ({ ...shift, day: startDay(shift, zone) }));
  for (const shift of placed) {
    for (const key of [shift.day, `${shift.user_id} ${shift.day}`, shift.user_id]) {
      groups.set(key, [...(groups.get(key) ?? []), shift]);
    }
  }
  return {
    placed,
    ofDay: (day: string) => groups.get(day) ?? NONE,
    ofPerson: (userId: string, day?: string) =>
      groups.get(day ? `${userId} ${day}` : userId) ?? NONE,
  };
}
export type WeekPlan = ReturnType<typeof weekPlan>;

export const hoursText = (shifts: readonly Shift[]): string =>
  `${formatShiftHours(totalLength(shifts))}h`;

export const countText = (shifts: readonly Shift[]): string =>
  `${shifts.length} ${shifts.length === 1 ? "shift" : "shifts"}`;
