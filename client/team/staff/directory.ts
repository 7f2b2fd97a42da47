/*
 * Filters the staff by status and search text, groups them by role and gives the initial for a
 * missing picture, without changing the lists passed in.
 */
import { keysOf } from "../../core/plain-object";
import { STAFF_ROLE_LABELS, staffRoleLabel } from "../../core/session/roles";
import type { StaffMember } from "./queries";

export type StaffStatus = "active" | "on_clock" | "all";

const ROLE_ORDER: readonly string[] = keysOf(STAFF_ROLE_LABELS);

export function filterStaff(
  staff: readonly StaffMember[],
  onClock: { has: (userId: string) => boolean },
  status: StaffStatus,
  search: string,
): StaffMember[] {
  // A blank search becomes an empty text, which every field contains, so everybody passes.
  const text = search.trim().toLowerCase();
  return staff.filter((member) => {
    // Whoever was asked to join belongs to the picture, or they would be asked twice.
    if (status === "active" && !member.active && !member.invited) return false;
    if (status === "on_clock" && !onClock.has(member.user_id)) return false;
    return [member.full_name, member.username, member.role, member.category].some((field) =>
      (field ?? "").toLowerCase().includes(text),
    );
  });
}

export function groupByRole(staff: readonly StaffMember[]) {
  const groups = new Map<string, StaffMember[]>();
  for (const member of staff) {
    const role = member.role || "staff";
    groups.set(role, [...(groups.get(role) ?? []), member]);
  }
  // A role that is not in the list would get -1 and sort first. With four known roles it gets 4
  // instead and comes after them; unknown roles are then ordered by name.
  const place = (role: string) => {
    const known = ROLE_ORDER.indexOf(role);
    return known < 0 ? ROLE_ORDER.length : known;
  };
  return [...groups]
    .sort(([a], [b]) => place(a) - place(b) || a.localeCompare(b))
    .map(([role, members]) => ({ role, title: staffRoleLabel(role), members }));
}

/**
 * " ana" gives "A"; a missing or blank name gives "?".
 */
export const initialOf = (member: StaffMember) =>
  (member.full_name?.trim()[0] ?? "?").toUpperCase();
