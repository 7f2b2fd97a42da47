/*
 * Reads staff and shifts through the query cache and makes every change to the roster. Most writes
 * go through `save`, which reports the result in a toast, rereads the shifts and then warns about
 * people on approved leave. Dragged shifts take `move`, which changes the cached week before the
 * server answers. The warning never blocks or undoes a write.
 */
import { type QueryKey, useQuery, useQueryClient } from "@tanstack/react-query";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { addRow, addRows, changeRow, deleteRow } from "../../core/backend/write";
import type { Saved } from "../../core/forms/row-form";
import type { Restaurant } from "../../core/session/app-context";
import { runWithToast, showToast } from "../../core/toast";
import { addDaysToDateKey, venueWallTimeToInstant } from "../../core/venue-time";
import { approvedLeaves } from "../leave/queries";
import { copiedShift, type Shift } from "./roster";
import {
  asColumns,
  formatDay,
  formatMinuteOfDay,
  instantFromDayMinutes,
  shiftOnDay,
  shiftTimesToInstants,
  startDay,
  type Times,
} from "./shift-time";

export type StaffRow = {
  user_id: string;
  full_name: string | null;
  username: string | null;
  role: string | null;
  active: boolean;
};

/** The same list serves the staff directory. */
export function useStaff(restaurantId: string, isLeader: boolean) {
  // Stays pending while disabled with nothing cached, so a caller should check the viewer's rights
  // before it waits for this query.
  return useQuery({
    queryKey: ["team", "staff", restaurantId],
    enabled: isLeader,
    queryFn: (): Promise<StaffRow[]> =>
      allRows(supabase.rpc("list_staff", { p_restaurant: restaurantId })),
  });
}

/**
 * The first two parts are shared by all weeks, so one invalidation by that prefix reaches each of
 * them.
 */
const weekKey = (restaurantId: string, monday: string) =>
  ["team", "shifts", restaurantId, monday] as const;

export function useWeekShifts({ id, timezone }: Restaurant, monday: string) {
  return useQuery({
    queryKey: weekKey(id, monday),
    // A week owns the shifts that start in it, from its first midnight up to but not including the
    // next week's, in venue time. A shift from Sunday 22:00 to Monday 02:00 therefore belongs to
    // the earlier week. The id settles the order of equal starts.
    queryFn: (): Promise<Shift[]> => {
      const midnight = (day: string) =>
        venueWallTimeToInstant(day, "00:00", timezone).toISOString();
      return allRows(
        supabase
          .from("shifts")
          .select("*, person:profiles(full_name)")
          .eq("restaurant_id", id)
          .gte("starts_at", midnight(monday))
          .lt("starts_at", midnight(addDaysToDateKey(monday, 7)))
          .order("starts_at")
          .order("id"),
      );
    },
  });
}

type OnDay = { user_id: string; day: string };
/** Every change that the roster makes. Each answers whether it was saved. */
export function useRosterEdits({ id: restaurantId, timezone }: Restaurant, monday: string) {
  const cache = useQueryClient();
  // Covers all cached weeks, because a copy or duplicate can land in a week other than the shown
  // one.
  const readAgain = () => cache.invalidateQueries({ queryKey: ["team", "shifts"] });

  async function save(
    write: () => Promise<Pick<Saved, "data" | "error">>,
    success: string,
    added: readonly OnDay[] = [],
  ) {
    // The reread and the leave warning are not awaited, so a dialog can close as soon as the write
    // is saved.
    const { ok } = await runWithToast(write, success);
    if (ok) readAgain();
    if (ok) tellOfLeave(added);
    return ok;
  }

  /** The shift stands: who is away may have agreed to come. */
  async function tellOfLeave(added: readonly OnDay[]) {
    // If the leaves can't be read, there is simply no warning; the shift is saved already.
    const leaves = await cache.fetchQuery(approvedLeaves(restaurantId)).catch(() => []);
    // Day keys are compared as text, and both ends count: leave from the 3rd to the 5th covers a
    // shift on the 5th.
    const away = added.flatMap(({ user_id, day }) =>
      leaves.filter(
        (leave) => leave.user_id === user_id && leave.start_date <= day && day <= leave.end_date,
      ),
    );
    // The set names a person once, even when copies fall on several days of leave.
    const names = [...new Set(away.map(({ full_name }) => full_name ?? "Staff"))].join(", ");
    if (names) showToast(`On approved leave that day: ${names}`, "err");
  }

  /** A dragged shift stays where it was dropped while the server is asked. */
  async function move(shift: Shift, change: Times & { userId?: string }, success: string) {
    const columns = { ...asColumns(change), user_id: change.userId ?? shift.user_id };
    const key: QueryKey = weekKey(restaurantId, monday);
    // A read still under way could otherwise finish later and put the old row back over the moved
    // one.
    await cache.cancelQueries({ queryKey: key });
    cache.setQueryData<Shift[]>(key, (week) =>
      week?.map((one) => (one.id === shift.id ? { ...one, ...columns } : one)),
    );
    const { ok } = await runWithToast(() => changeRow("shifts", shift.id, columns), success);
    const day = startDay(columns, timezone);
    // Only a new person or a new start day calls for the leave check; going from 10:00 to 11:00 on
    // the same day doesn't.
    const isNew = columns.user_id !== shift.user_id || day !== startDay(shift, timezone);
    if (ok && isNew) tellOfLeave([{ user_id: columns.user_id, day }]);
    // Runs after a failure too: there is no separate rollback, so the reread is what returns the
    // shift to its saved place.
    await readAgain();
  }

  const copyTo = (day: string, shift: Shift) => ({
    restaurant_id: restaurantId,
    ...copiedShift(shift, day, timezone),
  });

  return {
    // A label of blanks is stored as null. The optional `success` replaces the usual toast text.
    add: (userId: string, day: string, from: string, to: string, label: string, success?: string) =>
      save(
        () =>
          addRow("shifts", {
            restaurant_id: restaurantId,
            user_id: userId,
            ...asColumns(shiftTimesToInstants(day, from, to, timezone)),
            label: label.trim() || null,
          }),
        success ?? "Shift added",
        [{ user_id: userId, day }],
      ),

    change: (write: () => Promise<Saved>) => save(write, "Shift updated"),

    remove: (shift: Shift) => save(() => deleteRow("shifts", shift.id), "Shift removed"),

    duplicate: (shift: Shift) => {
      // The day after the shift's start in venue time, so a night shift that begins on Monday is
      // duplicated to Tuesday, though it ends there.
      const day = addDaysToDateKey(startDay(shift, timezone), 1);
      return save(() => addRow("shifts", copyTo(day, shift)), `Duplicated shift to ${day}`, [
        { user_id: shift.user_id, day },
      ]);
    },

    /** To another day or person, at the same hours. */
    moveTo: (shift: Shift, day: string, userId?: string) => {
      const success = `Moved shift to ${userId ? day : formatDay(day, "EEE d MMM")}`;
      return move(shift, { ...shiftOnDay(shift, day, timezone), userId }, success);
    },

    /** To other hours, counted from a day's midnight. */
    setHours: (shift: Shift, day: string, startMin: number, endMin: number) =>
      move(
        shift,
        {
          start: instantFromDayMinutes(day, startMin, timezone),
          end: instantFromDayMinutes(day, endMin, timezone),
        },
        `Updated shift: ${formatMinuteOfDay(startMin)} – ${formatMinuteOfDay(endMin)}`,
      ),

    copyDay: (shifts: readonly Shift[], days: readonly string[]) => {
      // One copy of each shift for each day, written in a single call: 3 shifts to 2 days make 6
      // rows.
      const copies = days.flatMap((day) => shifts.map((shift) => copyTo(day, shift)));
      const added = days.flatMap((day) => shifts.map(({ user_id }) => ({ user_id, day })));
      return save(() => addRows("shifts", copies), `Copied ${copies.length} shifts`, added);
    },

    copyLastWeek: async () => {
      const midnight = (day: string) =>
        venueWallTimeToInstant(day, "00:00", timezone).toISOString();
      // No success text is passed, because the message depends on the count that comes back; zero
      // or null reads "Nothing new to copy".
      const { ok, data: count } = await runWithToast(() =>
        supabase.rpc("copy_shifts", {
          p_restaurant: restaurantId,
          p_from: midnight(addDaysToDateKey(monday, -7)),
          p_to: midnight(monday),
          p_offset: "7 days",
        }),
      );
      if (!ok) return;
      showToast(count ? `Copied ${count} shifts from last week` : "Nothing new to copy");
      await readAgain();
    },
  };
}
