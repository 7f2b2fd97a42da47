/*
 * Takes down a walk-in party and writes it as one row of the waitlist. The typed values live
 * together in one entry object, which the fields change piece by piece. The submit button stands
 * in the footer, outside the form, and reaches it through the form id. Once the row is saved, the
 * form is emptied for the next party and the parent is told.
 */
import { useId, useState } from "react";
import { addRowOnce } from "../../core/backend/write";
import { entryIds } from "../../core/forms/entry-ids";
import { Field } from "../../core/forms/Field";
import { runWithToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { QuantityStepper } from "../../core/ui/QuantityStepper";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { submits } from "../../core/ui/submits";
import { KnownGuest, rememberGuest } from "../KnownGuest";
import { suggestedQuoteMinutes } from "./quotes";

/**
 * A suggestion may fall between these choices: five waiting parties give 50, which no button
 * carries. The label above the buttons prints the minutes in either case.
 */
const QUOTES = [10, 15, 20, 30, 45, 60].map((value) => ({ value, label: `${value} min` }));
/**
 * An undefined quote means that nobody has picked one yet, so the suggestion still counts.
 */
const EMPTY = { name: "", contact: "", size: 2, notes: "", quote: undefined as number | undefined };

type Props = {
  open: boolean;
  restaurant: { id: string };
  waitingCount: number;
  onClose: () => void;
  onSaved: () => void;
};

/**
 * The entry is kept here and not inside the modal, so a party half typed is still there after
 * Cancel, as long as the parent keeps the dialog mounted.
 */
export function AddWaitlistPartyDialog(props: Props) {
  const { open, restaurant, waitingCount, onClose, onSaved } = props;
  const formId = useId();
  const [idOf, setIdOf] = useState(entryIds);
  const [entry, setEntry] = useState(EMPTY);
  const [isSaving, setIsSaving] = useState(false);
  const change = (changed: Partial<typeof EMPTY>) => setEntry((now) => ({ ...now, ...changed }));
  const name = entry.name.trim();
  // Follows the queue until the host picks a figure: 0 waiting gives 15, 3 give 30, and 9 or more
  // give 90. The picked figure then stays, even when the queue grows.
  const quote = entry.quote ?? suggestedQuoteMinutes(waitingCount);

  async function save() {
    // Enter in a field submits the form too, so the blank name and the second submit are refused
    // here as well as by the disabled button.
    if (!name || isSaving) return;
    setIsSaving(true);
    const { ok } = await runWithToast(
      () =>
        addRowOnce("waitlist", {
          id: idOf(entry),
          restaurant_id: restaurant.id,
          guest_name: name,
          party_size: entry.size,
          phone: entry.contact.trim() || null,
          notes: entry.notes.trim() || null,
          quoted_wait_min: quote,
        }),
      `${name} added to waitlist (${quote} min quoted)`,
    );
    setIsSaving(false);
    // After a failure the entry and its idOf stay as they are, so the host can send the same party
    // again without typing.
    if (!ok) return;
    rememberGuest(entry.contact, name);
    setEntry(EMPTY);
    // React calls a function that is handed to a setter, so this stores what entryIds returns, a
    // fresh idOf for the next party, and not entryIds itself.
    setIdOf(entryIds);
    onSaved();
  }

  return (
    <Modal
      open={open}
      onClose={onClose}
      title="Add party to waitlist"
      footer={
        <div className="flex justify-end gap-2">
          <button type="button" className="btn btn-op" onClick={onClose}>
            Cancel
          </button>
          <button
            type="submit"
            form={formId}
            className="btn btn-primary btn-op flex-1"
            data-testid="waitlist-submit-btn"
            disabled={!name || isSaving}
            aria-busy={isSaving}
          >
            {isSaving ? "Adding…" : "Add to waitlist"}
          </button>
        </div>
      }
    >
      <form id={formId} className="grid grid-cols-1 gap-4" onSubmit={submits(save)}>
        <Field
          label="Guest Name *"
          autoFocus
          required
          autoComplete="off"
          placeholder="e.g. Maya Fernandes"
          value={entry.name}
          onChange={(event) => change({ name: event.target.value })}
        />
        <Field
          label="Phone or Email (Optional)"
          autoComplete="off"
          placeholder="+91… or email"
          value={entry.contact}
          onChange={(event) => change({ contact: event.target.value })}
        />
        <KnownGuest
          contact={entry.contact}
          name={entry.name}
          onName={(guestName) => change({ name: guestName })}
        />
        <div className="grid gap-1.5">
          <span className="label">Party size</span>
          <QuantityStepper
            label="party size"
            min={1}
            max={50}
            value={entry.size}
            onChange={(size) => change({ size })}
          />
        </div>
        <div className="grid gap-1.5">
          <span className="label">
            Quoted wait
            <span className="font-normal text-muted text-sm">{quote} min</span>
          </span>
          <SegmentedButtons
            label="quoted wait"
            options={QUOTES}
            value={quote}
            onChange={(minutes) => change({ quote: minutes })}
          />
        </div>
        <Field
          label="Seating / dietary note (Optional)"
          placeholder="High chair, patio, accessibility…"
          value={entry.notes}
          onChange={(event) => change({ notes: event.target.value })}
        />
      </form>
    </Modal>
  );
}
