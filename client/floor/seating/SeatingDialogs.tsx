/*
 * Shows the dialog for seating guests at the table the floor has picked, along with the dialogs
 * that seating and the floor bring themselves. The picked table view decides whether it is open,
 * and a booking is passed on only when it is near.
 */
import { useRestaurant } from "../../core/session/app-context";
import { formatVenueTime } from "../../core/venue-time";
import type { Floor } from "../use-floor";
import { SeatTableDialog } from "./SeatTableDialog";
import { isBookedSoon } from "./seating";

export function SeatingDialogs({ floor }: { floor: Floor }) {
  const { timezone } = useRestaurant();
  const { seating, tableToSeat: view, closeSeating } = floor;
  const { booking } = view ?? {};
  return (
    <>
      <SeatTableDialog
        table={view?.table}
        open={view !== undefined}
        existingGuestsCount={floor.room.guestsAt(view?.table.id)}
        existingOrders={view?.orders}
        booking={
          booking && isBookedSoon(booking)
            ? { ...booking, time: formatVenueTime(booking.starts_at, timezone) }
            : undefined
        }
        onClose={closeSeating}
        onConfirm={(...party) => {
          // Closing comes first because seatWalkIn may put up a question of its own. This render
          // still holds view, so the table isn't lost.
          closeSeating();
          if (view) seating.seatWalkIn(view, ...party);
        }}
      />
      {seating.takenTableDialog}
      {floor.guestsLeftDialog}
    </>
  );
}
