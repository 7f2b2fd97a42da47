/*
 * Names a booking's state in plain text or as a coloured chip, with an arrival taking precedence
 * over the stored status in both.
 */
import type { Row } from "../../../backend/schema";
import { type Booking, hasArrived } from "./booking";

const STATES: Record<Row<"reservations">["status"], string> = {
  booked: "Booked",
  confirmed: "Confirmed",
  seated: "Seated",
  no_show: "No Show",
  cancelled: "Cancelled",
};
/**
 * Statuses left out here take tone-info in the chip.
 */
const TONES: Partial<Record<Row<"reservations">["status"], string>> = {
  seated: "tone-success",
  no_show: "tone-danger",
};

type Props = { booking: Pick<Booking, "status" | "arrived_at"> };

/**
 * A status without a label is shown by its raw value.
 */
export const BookingStateText = ({ booking }: Props) =>
  hasArrived(booking) ? "Arrived" : (STATES[booking.status] ?? booking.status);

export function BookingStateChip({ booking }: Props) {
  const tone = hasArrived(booking) ? "tone-active" : (TONES[booking.status] ?? "tone-info");
  return (
    <span className={`chip ${tone}`}>
      <BookingStateText booking={booking} />
    </span>
  );
}
