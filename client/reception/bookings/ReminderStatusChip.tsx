/*
 * Shows a booking's reminder state as a coloured chip, reading null as "not_scheduled" and adding
 * the channel in brackets once sent.
 */
import type { Row } from "../../../backend/schema";
import type { Booking } from "./booking";

/**
 * Keyed by the non-null column type, so the compiler demands an entry for each status.
 */
const STATES: Record<
  NonNullable<Row<"reservations">["reminder_status"]>,
  { text: string; tone: string }
> = {
  sent: { text: "Reminder sent", tone: "tone-success" },
  scheduled: { text: "Reminder scheduled", tone: "tone-info" },
  failed: { text: "Reminder failed", tone: "tone-danger" },
  not_scheduled: { text: "No reminder", tone: "tone-neutral" },
  skipped: { text: "Reminder skipped", tone: "tone-neutral" },
};

type Props = { res: Pick<Booking, "reminder_status" | "reminder_channel"> };

export function ReminderStatusChip({ res }: Props) {
  const { text, tone } = STATES[res.reminder_status ?? "not_scheduled"];
  // When sent, this holds the channel, not true; without a channel the chip reads just "Reminder
  // sent".
  const isSent = res.reminder_status === "sent" && res.reminder_channel;
  return (
    <span className={`chip ${tone}`}>
      {text}
      {isSent && ` (${res.reminder_channel})`}
    </span>
  );
}
