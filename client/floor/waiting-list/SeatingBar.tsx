/*
 * Tells who is being seated while the list is hidden behind the room, and offers to bring the list
 * back or to cancel.
 */
import type { Floor } from "../use-floor";

/** On a phone, below the room, where the thumb is. */
export function SeatingBar({ floor }: { floor: Floor }) {
  const { seating, isInFront, toggle, endSeating } = floor.waitingList;
  // Bar and list take turns: `toggle` puts the list in front, which hides this bar.
  if (!seating || isInFront) return null;
  return (
    <div className="kv-action-bar tone-active-solid fixed inset-x-3 bottom-20 z-40 flex items-center gap-2 rounded-2xl p-3 shadow-xl md:hidden">
      <strong className="min-w-0 flex-1">
        Seating {seating.guest_name} ({seating.party_size}p) · Tap a free table
      </strong>
      <button type="button" className="btn btn-sm" onClick={toggle}>
        List
      </button>
      <button type="button" className="btn btn-sm" onClick={endSeating}>
        Cancel
      </button>
    </div>
  );
}
