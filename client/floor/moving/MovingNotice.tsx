/*
 * Tells staff to tap a destination while a pick is active, and offers to cancel the whole move.
 * Without a pick or the source table's view it renders nothing.
 */
import { PickingNotice } from "../service-queues/NoticeBoard";
import type { Floor } from "../use-floor";

export function MovingNotice({ floor }: { floor: Floor }) {
  const { move, pick, cancel } = floor.moving;
  const source = floor.room.viewOf(move?.source);
  if (!pick || !source) return null;
  return (
    <PickingNotice icon="🔄" tone="tone-loyalty-solid" cancel="Cancel Move" onCancel={cancel}>
      Moving Table {source.table.label} ({move?.guests} guests) ➔ Tap an available destination table
      on the floor plan
    </PickingNotice>
  );
}
