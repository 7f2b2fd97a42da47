/*
 * Keeps the party being seated in view on wider screens until a table is picked or the seating is
 * cancelled, both of which clear `seating`.
 */
import { PickingNotice } from "../service-queues/NoticeBoard";
import type { Floor } from "../use-floor";

/** Phones have `SeatingBar` instead. */
export function SeatingNotice({ floor }: { floor: Floor }) {
  const { seating, endSeating } = floor.waitingList;
  if (!seating) return null;
  return (
    <PickingNotice
      icon="🪑"
      tone="tone-active-solid max-md:hidden"
      cancel="Cancel Seating"
      onCancel={endSeating}
    >
      Seating {seating.guest_name} ({seating.party_size} guests) ➔ Tap an available table on the
      floor plan
    </PickingNotice>
  );
}
