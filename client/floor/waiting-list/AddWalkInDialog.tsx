/*
 * Collects a walk-in party in a modal form and adds it to the `waitlist` table with status
 * "waiting". The typed values live in one `Entries` object, and the wait to quote is worked out on
 * render until the host sets one. The caller closes the dialog and refreshes the list in
 * `onSaved`, which runs only after a successful write.
 */
import { useId, useState } from "react";
import { addRow } from "../../core/backend/write";
import { Field } from "../../core/forms/Field";
import { runWithToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { PartySizeField } from "../PartySizeField";
import { proposedWait } from "./parties";

type Props = {
  open: boolean;
  onClose: () => void;
  restaurantId: string;
  /**
   * Parties already waiting; the proposed wait grows with it.
   */
  waitingCount: number;
  onSaved: () => void;
};
type Entries = {
  name: string;
  partySize: number;
  phone: string;
  /**
   * Null means the host has not chosen, so the proposal applies.
   */
  quote: number | null;
  notes: string;
};

/**
 * Also what the form returns to after saving, which puts the quote back to null so that the next
 * guest gets a fresh proposal.
 */
const EMPTY: Entries = { name: "", partySize: 2, phone: "", quote: null, notes: "" };

export function AddWalkInDialog({ open, onClose, restaurantId, waitingCount, onSaved }: Props) {
  // The submit button sits in the modal's footer, outside the form, and reaches it only through
  // this id.
  const formId = useId();
  const [entries, setEntries] = useState(EMPTY);
  const [isSaving, setIsSaving] = useState(false);
  const change = (changed: Partial<Entries>) => setEntries({ ...entries, ...changed });
  const name = entries.name.trim();
  // With three parties waiting and no entry, `proposedWait` gives (3 + 1) * 10 = 40 minutes. A
  // quote the host has entered stays put when the count changes. Clearing the number field yields
  // 0 and therefore becomes 10, not null.
  const quote = entries.quote ?? proposedWait(waitingCount);

  async function save() {
    // A name of spaces only counts as empty, and a second submit during the write would add the
    // party twice.
    if (!name || isSaving) return;
    setIsSaving(true);
    const { ok } = await runWithToast(
      () =>
        addRow("waitlist", {
          restaurant_id: restaurantId,
          guest_name: name,
          party_size: entries.partySize,
          phone: entries.phone.trim() || null,
          quoted_wait_min: quote,
          notes: entries.notes.trim() || null,
          status: "waiting",
        }),
      `${name} added to waiting list (~${quote} min)`,
    );
    setIsSaving(false);
    // After a failure the entries stay, so the host can try again without retyping.
    if (!ok) return;
    setEntries(EMPTY);
    onSaved();
  }

  return (
    <Modal
      open={open}
      onClose={onClose}
      title="Add Walk-In Guest"
      footer={
        <button
          type="submit"
          form={formId}
          className="btn btn-primary btn-op w-full"
          disabled={!name || isSaving}
          aria-busy={isSaving}
        >
          {isSaving ? "Adding…" : "Add to Waiting List"}
        </button>
      }
    >
      <form
        id={formId}
        className="grid gap-4"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and reload the page.
          event.preventDefault();
          save();
        }}
      >
        <Field
          label="Guest Name *"
          autoFocus
          placeholder="e.g. Maya Fernandes"
          value={entries.name}
          onChange={(event) => change({ name: event.target.value })}
        />
        <PartySizeField
          label="Party Size"
          value={entries.partySize}
          most={30}
          onChange={(partySize) => change({ partySize })}
          choices={[2, 3, 4, 5, 6, 8]}
          choiceLabel={(count) => `${count} guests`}
        />
        <Field
          label="Phone / WhatsApp (Optional)"
          type="tel"
          placeholder="e.g. +91 98450 12345"
          value={entries.phone}
          onChange={(event) => change({ phone: event.target.value })}
        />
        <fieldset className="grid gap-2">
          <legend className="label mb-1.5">Quoted Wait Time (minutes)</legend>
          <div className="flex flex-wrap items-center gap-2">
            <input
              type="number"
              min={5}
              max={180}
              step={5}
              aria-label="Quoted wait in minutes"
              className="input w-24"
              value={quote}
              onFocus={(event) => event.target.select()}
              onChange={(event) => change({ quote: Math.trunc(Number(event.target.value)) || 10 })}
            />
            min
            {[10, 15, 20, 30, 45].map((minutes) => (
              <button
                key={minutes}
                type="button"
                className={`btn btn-sm ${minutes === quote ? "btn-primary" : ""}`}
                aria-pressed={minutes === quote}
                onClick={() => change({ quote: minutes })}
              >
                {minutes}m
              </button>
            ))}
          </div>
        </fieldset>
        <Field
          label="Notes (Optional)"
          placeholder="e.g. Highchair, booth preferred, birthday..."
          value={entries.notes}
          onChange={(event) => change({ notes: event.target.value })}
        />
      </form>
    </Modal>
  );
}
