/*
 * Draws a leave's status as a chip, with icon, label and tone looked up in LEAVE_STATUSES.
 */
import type { Row } from "../../../backend/schema";
import { LEAVE_STATUSES } from "./leave";

export function LeaveStatusChip({ status }: { status: Row<"staff_leaves">["status"] }) {
  const { icon, label, tone } = LEAVE_STATUSES[status];
  return (
    <span className={`chip ${tone}`}>
      {icon} {label}
    </span>
  );
}
