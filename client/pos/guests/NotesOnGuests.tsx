import type { TillOrder } from "../order/queries";
import { useNotesOnGuests } from "./queries";

/** An allergy among them goes to the cook as the note of a dish. */
export function NotesOnGuests({ order }: { order: TillOrder }) {
  const notes = useNotesOnGuests(order);
  if (!notes?.wishes && !notes?.private_notes) return null;
  return (
    <section
      aria-label="Notes about these guests"
      className="tone-warning grid gap-1 rounded-xl px-3 py-2 text-sm [overflow-wrap:anywhere]"
    >
      {notes.wishes && (
        <p translate="no" className="font-bold">
          📝 {notes.wishes}
        </p>
      )}
      {notes.private_notes && <p translate="no">👤 {notes.private_notes}</p>}
    </section>
  );
}
