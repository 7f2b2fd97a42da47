import type { Booking } from "./booking";

const STATES: Record<string, { text: string; tone: string }> = {
  sent: { text: "Reminder sent", tone: "tone-success" },
  scheduled: { text: "Reminder scheduled", tone: "tone-info" },
  failed: { text: "Reminder failed", tone: "tone-danger" },
  skipped: { text: "Reminder skipped", tone: "tone-neutral" },
};
const NONE = { text: "No reminder", tone: "tone-neutral" };

type Props = { res: Pick<Booking, "reminder_status" | "reminder_channel"> };

export function ReminderStatusChip({ res }: Props) {
  const { text, tone } = STATES[res.reminder_status ?? ""] ?? NONE;
  const isSent = res.reminder_status === "sent" && res.reminder_channel;
  return (
    <span className={`chip ${tone}`}>
      {text}
      {isSent && ` (${res.reminder_channel})`}
    </span>
  );
}
