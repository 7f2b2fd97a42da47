/*
 * Takes down a walk-in party and adds it to the entry register, either to wait or to be seated at
 * once. What is typed lives in one entry object that each input changes in part; saving checks it,
 * trims it, writes it under an id made beforehand and then empties the form. The parent hears of
 * each successful registration and receives the party only when a table is to be picked next.
 */
import { useState } from "react";
import { addRowOnce } from "../../core/backend/write";
import { entryIds } from "../../core/forms/entry-ids";
import { Field } from "../../core/forms/Field";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { KnownGuest, rememberGuest } from "../KnownGuest";
import { type Party, partyLabel, validateDoorEntry } from "../parties";

/**
 * The state of a fresh form, used at the start and again after each registration. A party is 2
 * until changed, and the plus and minus buttons keep it from 1 to 200. Sizes such as 5 or 7 are
 * reached only through them, as the quick buttons go from 4 to 6 and 8.
 */
const EMPTY = { name: "", contact: "", size: 2, note: "", isNoteOpen: false };

type Props = {
  /** With the party's new entry, when its guests are to be seated at once. */
  onRegistered: (party: Party | null) => void;
};

/** Writes down a party that walks in: a name and a size are enough. */
export function CheckInForm({ onRegistered }: Props) {
  const restaurant = useRestaurant();
  const { profile } = useApp();
  // React calls entryIds itself, once at the start and again when it is passed to setIdOf, and
  // keeps the function it returns. Writing useState(entryIds()) would call it on every render for
  // nothing.
  const [idOf, setIdOf] = useState(entryIds);
  const [entry, setEntry] = useState(EMPTY);
  const [isSaving, setIsSaving] = useState(false);
  // Merges into the latest state, not this render's, so two changes in quick succession do not
  // undo each other.
  const change = (changed: Partial<typeof EMPTY>) => setEntry((now) => ({ ...now, ...changed }));
  // Trimmed for checking and saving, while the input keeps the raw text; trimming that would
  // swallow the space between first and last name as it is typed.
  const name = entry.name.trim();
  const party = { guest_name: name, party_size: entry.size };
  // Text in the note keeps its field open, which is why "Hide note" has to clear the text as well
  // as the flag.
  const showsNote = entry.isNoteOpen || entry.note !== "";

  async function registerDoorEntry(seatsNow: boolean) {
    // Stops a second submit while the first is under way, whether it comes from the form or from
    // "Seat Now".
    if (isSaving) return;
    // The check runs before the form is locked, so a refused entry can be corrected and sent again
    // straight away.
    const refusal = validateDoorEntry(party);
    if (refusal) return showToast(refusal, "err");
    setIsSaving(true);
    // A contact or note of nothing but spaces is stored as null, not as an empty text. The phone
    // column takes whatever contact was typed, an e-mail address included.
    const details = {
      ...party,
      phone: entry.contact.trim() || null,
      notes: entry.note.trim() || null,
    };
    // The id is made here and not left to the database, so it is known for the insert and can be
    // handed to the parent without reading the row back.
    const id = idOf(details);
    const { error } = await addRowOnce("entry_register", {
      ...details,
      id,
      restaurant_id: restaurant.id,
      created_by: profile?.id ?? null,
    });
    // Unlocked before the error is looked at, so a failed save can be tried again. The typed entry
    // and idOf both stay as they were then, and the retry asks the same function for its id.
    setIsSaving(false);
    if (error) return showToast(error.message, "err");
    showToast(`${partyLabel(party)} registered`);
    rememberGuest(entry.contact, name);
    // Only a success gets this far and empties the form. This call still sees the values of the
    // render it began in, so id and party below remain those of the saved guest.
    setEntry(EMPTY);
    // The next party starts with a new id function, even if its name and size are the same.
    setIdOf(entryIds);
    // Seating needs the id of the row just added, so the party is passed on with it: a table for
    // Maya and 4 gives her id, guest_name "Maya" and party_size 4.
    onRegistered(seatsNow ? { id, ...party } : null);
  }

  return (
    <form
      aria-label="Walk-in check-in"
      className="card grid gap-4 p-4"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and reload the page.
        event.preventDefault();
        // Enter in a field and the "Register" button both end here, so neither opens the seating
        // step; "Seat Now" is a plain button with its own handler.
        registerDoorEntry(false);
      }}
    >
      <div className="grid gap-3 md:grid-cols-2">
        <Field
          label="1. Guest Name *"
          aria-label="Guest name"
          autoComplete="off"
          placeholder="e.g. Maya Fernandes"
          value={entry.name}
          onChange={(event) => change({ name: event.target.value })}
        />
        <label className="label">
          <span>
            2. Email or Phone{" "}
            <span className="font-normal text-muted max-sm:hidden">
              (Optional · Auto-fills Name)
            </span>
          </span>
          <input
            className="input"
            aria-label="Phone"
            autoComplete="off"
            placeholder="maya@example.com or +91…"
            value={entry.contact}
            onChange={(event) => change({ contact: event.target.value })}
          />
        </label>
      </div>
      <KnownGuest
        contact={entry.contact}
        name={entry.name}
        onName={(guestName) => change({ name: guestName })}
      />
      <div className="flex flex-wrap items-center gap-2">
        <span className="font-semibold max-sm:w-full">Party:</span>
        {[1, 2, 3, 4, 6, 8].map((size) => (
          <button
            key={size}
            type="button"
            className={`btn btn-sm min-w-11 px-0 ${size === entry.size ? "btn-primary" : ""}`}
            aria-label={`Party of ${size}`}
            aria-pressed={size === entry.size}
            onClick={() => change({ size })}
          >
            {size}
          </button>
        ))}
        <span className="inline-flex items-center">
          <button
            type="button"
            className="btn btn-ghost btn-sm min-w-11 px-0 text-xl"
            aria-label="Fewer guests"
            onClick={() => change({ size: Math.max(1, entry.size - 1) })}
          >
            −
          </button>
          <output aria-live="polite" className="min-w-8 text-center font-extrabold text-xl">
            {entry.size}
          </output>
          <button
            type="button"
            className="btn btn-ghost btn-sm min-w-11 px-0 text-xl"
            aria-label="More guests"
            onClick={() => change({ size: Math.min(200, entry.size + 1) })}
          >
            +
          </button>
        </span>
        <button
          type="button"
          className="btn btn-ghost btn-sm"
          aria-expanded={showsNote}
          onClick={() => change(showsNote ? { isNoteOpen: false, note: "" } : { isNoteOpen: true })}
        >
          {showsNote ? "Hide note" : "+ Note"}
        </button>
        <span className="flex flex-1 flex-wrap justify-end gap-2 max-sm:w-full max-sm:basis-full">
          <button
            type="submit"
            data-meaning="command"
            className="btn btn-op whitespace-nowrap max-sm:flex-1 max-sm:px-2"
            disabled={isSaving}
          >
            ✏️ Register
          </button>
          <button
            type="button"
            className="btn btn-primary btn-op whitespace-nowrap max-sm:flex-1 max-sm:px-2"
            title="Register guest and immediately pick a table to seat them in 1 step"
            disabled={isSaving}
            onClick={() => registerDoorEntry(true)}
          >
            🪑 Seat Now
          </button>
        </span>
      </div>
      {showsNote && (
        <input
          className="input"
          aria-label="Notes"
          placeholder="Optional note (birthday, high chair, window table…)"
          value={entry.note}
          onChange={(event) => change({ note: event.target.value, isNoteOpen: true })}
        />
      )}
    </form>
  );
}
