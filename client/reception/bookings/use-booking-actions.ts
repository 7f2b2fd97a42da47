/*
 * Offers the host's writes on a booking: seating it, marking it arrived and changing its status.
 * The last two pass through one helper that writes the row, shows the outcome and reloads the
 * reception's data. Seating takes its own way through usePartySeating, which also supplies the
 * busy flag and the dialog returned here.
 */
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { runWithToast } from "../../core/toast";
import { usePartySeating } from "../seating/use-party-seating";
import { useRefreshReception } from "../use-refresh";
import type { Booking } from "./booking";

type Step = Partial<Pick<Booking, "status" | "arrived_at" | "follow_up_status" | "follow_up_at">>;
export type BookingStatus = "no_show" | "cancelled" | "confirmed";

/** What a host does with a booked party. A colleague may have been faster: then nothing is overwritten. */
export function useBookingActions(keepArrival: (id: string) => void) {
  const refresh = useRefreshReception();
  const seating = usePartySeating();
  const change = async (booking: Booking, change: Step, success: string) => {
    // The write holds only while the row still has the status this screen was showing. If a
    // booking shown as confirmed was cancelled meanwhile, the host gets the refusal text instead
    // of a success.
    const { ok } = await runWithToast(
      () =>
        changeRow("reservations", booking.id, change, {
          where: { status: booking.status },
          refusal: `A colleague has just changed the booking of ${booking.guest_name}`,
        }),
      success,
    );
    // Runs after a refusal too, since that is when the screen shows an outdated booking.
    refresh();
    return ok;
  };

  return {
    isSeating: seating.isBusy,
    dialog: seating.dialog,
    // The database function does the seating in one call. The seating hook hands in further
    // arguments as there, and they are spread last, so they would win over a parameter of the same
    // name.
    seatBooking: (booking: Booking, table: { id: string; label: string }) =>
      seating.seat(
        (there) =>
          supabase.rpc("seat_reservation", { p_res: booking.id, p_table: table.id, ...there }),
        `${booking.guest_name} seated at Table ${table.label}`,
        table,
      ),
    markBookingArrived(booking: Booking) {
      // Must come before the write: the realtime echo of this device's own change could otherwise
      // arrive first and be announced as news.
      keepArrival(booking.id);
      return change(
        booking,
        { arrived_at: new Date().toISOString() },
        `Host alert: ${booking.guest_name} (${booking.party_size} guests) checked in as arrived`,
      );
    },
    changeBookingStatus(booking: Booking, status: BookingStatus) {
      const { follow_up_status } = booking;
      const isNoShow = status === "no_show";
      // A follow-up already begun keeps its state and time: "resolved" stays "resolved", while
      // null or "none" becomes "pending" as of now. For other statuses the spread of false adds no
      // fields, so the follow-up is left untouched.
      const opensFollowUp = isNoShow && (!follow_up_status || follow_up_status === "none");
      return change(
        booking,
        {
          status,
          ...(opensFollowUp && {
            follow_up_status: "pending",
            follow_up_at: new Date().toISOString(),
          }),
        },
        isNoShow
          ? `${booking.guest_name} marked as no-show — follow-up queued`
          : `Booking marked as ${status}`,
      );
    },
  };
}
