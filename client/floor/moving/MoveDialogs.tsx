/*
 * Connects the shared move state to its two dialogs: first who goes, then confirmation once a
 * target table is set. Closing the second drops just the target, so another table can be tapped.
 */
import type { Floor } from "../use-floor";
import { MoveGuestsDialog } from "./MoveGuestsDialog";
import { MoveTableDialog } from "./MoveTableDialog";

export function MoveDialogs({ floor }: { floor: Floor }) {
  const { moving, room } = floor;
  const source = room.viewOf(moving.move?.source);
  const target = room.viewOf(moving.move?.target);
  // The first dialog's onClose cancels only while guests are being chosen, so a close call
  // arriving after proceed can't discard the move.
  return (
    <>
      <MoveGuestsDialog
        table={source?.table}
        orders={source?.orders ?? []}
        open={moving.move?.isChoosingGuests ?? false}
        onClose={() => moving.move?.isChoosingGuests && moving.cancel()}
        onProceedToTarget={moving.proceed}
      />
      <MoveTableDialog
        open={target !== undefined}
        sourceTable={source?.table}
        targetTable={target?.table}
        movingGuests={moving.move?.guests ?? 0}
        targetExistingGuests={room.guestsAt(moving.move?.target)}
        onClose={moving.unpick}
        onConfirm={(seated, extraGuests) =>
          moving.confirm(target?.table.label ?? "", seated, extraGuests)
        }
      />
    </>
  );
}
