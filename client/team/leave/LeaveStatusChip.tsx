import { LEAVE_STATUSES } from "./leave";

export function LeaveStatusChip({ status }: { status: string }) {
  const { icon, label, tone } = LEAVE_STATUSES[status] ?? { icon: "", label: status, tone: "" };
  return (
    <span className={`chip ${tone}`}>
      {icon} {label}
    </span>
  );
}
