/*
 * Holds the wording for leave types and statuses, and small helpers that count, print and choose
 * leave days.
 */
import type { Row } from "../../../backend/schema";
import { addDaysToDateKey, venueBusinessDate } from "../../core/venue-time";

type Label = { label: string; icon: string };

/** In the order of the buttons. */
export const LEAVE_TYPES: Readonly<Record<Row<"staff_leaves">["leave_type"], Label>> = {
  annual: { label: "Annual / Vacation Leave", icon: "🌴" },
  sick: { label: "Sick Leave", icon: "🤒" },
  casual: { label: "Casual Leave", icon: "☕" },
  emergency: { label: "Emergency / Bereavement", icon: "🚨" },
  unpaid: { label: "Unpaid Leave", icon: "⏳" },
  maternity_paternity: { label: "Maternity / Paternity Leave", icon: "👶" },
  other: { label: "Other Time Off", icon: "📝" },
};

/**
 * Keyed by the status type of the schema, so a status added there fails to compile until it has a
 * label here.
 */
export const LEAVE_STATUSES: Readonly<
  Record<Row<"staff_leaves">["status"], Label & { tone: string }>
> = {
  pending: { label: "Pending Approval", icon: "⏳", tone: "tone-warning" },
  approved: { label: "Approved", icon: "✓", tone: "tone-success" },
  rejected: { label: "Rejected", icon: "✕", tone: "tone-danger" },
  cancelled: { label: "Cancelled", icon: "⊘", tone: "tone-neutral" },
};

/** Both ends are days off, and so are weekends between them. */
export function countLeaveDays(start: string, end: string): number {
  // A form with one date still empty counts as a single day instead of NaN.
  if (!start || !end) return 1;
  // Date keys parse as midnight UTC, so a clock change leaves no fraction. 27 to 30 March is 3
  // days apart, plus 1 gives 4. An end two days before the start gives -1, which is raised to 0.
  return Math.max(0, (Date.parse(end) - Date.parse(start)) / 86_400_000 + 1);
}

export const daysText = (days: number) => `${days} ${days === 1 ? "day" : "days"}`;

export const tomorrowAt = (zone: string) => addDaysToDateKey(venueBusinessDate(zone), 1);

/** The day on which something was written, as the reader's device writes days. */
export const dayWritten = (moment: string) => new Date(moment).toLocaleDateString();
