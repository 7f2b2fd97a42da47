import type { Floor } from "../use-floor";
import { SeatTableDialog } from "./SeatTableDialog";

export function SeatingDialogs({ floor }: { floor: Floor }) {
  const { seating, tableToSeat: view, closeSeating } = floor;
  return (
    <>
      <SeatTableDialog
        table={view?.table}
        open={view !== undefined}
        existingGuestsCount={floor.room.guestsAt(view?.table.id)}
        existingOrders={view?.orders}
        onClose={closeSeating}
        onConfirm={(...party) => {
          closeSeating();
          if (view) seating.seatWalkIn(view, ...party);
        }}
      />
      {seating.takenTableDialog}
      {floor.guestsLeftDialog}
    </>
  );
}
