/*
 * The form for adding or changing a guest, with the marketing consent and, for guests on file,
 * their points. The fields live in local state filled from the initial row and are cleaned into
 * one contact object, which either updates that row or registers a new guest. After a successful
 * save other views are told that customers changed, and then the parent decides what happens next.
 * A phone known elsewhere can fill in or suggest the name.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { useRowForm } from "../../core/forms/row-form";
import { type Customer, registerGuest, useGlobalGuestMatch } from "../../core/guests/directory";
import { newId } from "../../core/new-id";
import { useRecordsChanged } from "../../core/records/changes";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { runWithToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import { GuestPoints } from "./GuestPoints";

type Props = {
  /** Without an id it becomes a new guest. */
  initial: Partial<Customer>;
  /** The row comes along with a new guest only. */
  onDone: (saved?: Customer, isKnown?: boolean) => void;
};

/** Draws the form alone. Another guest needs another editor. */
export function CustomerEditor({ initial, onDone }: Props) {
  const { can } = useApp();
  const restaurant = useRestaurant();
  const changed = useRecordsChanged();
  // Like the fields below, this reads the initial row on the first render only. A different guest
  // passed to the same mounted editor would leave the old values standing, which is why
  // CustomerList sets a key.
  const [name, setName] = useState(initial.name ?? "");
  const [phone, setPhone] = useState(initial.phone ?? "");
  const [email, setEmail] = useState(initial.email ?? "");
  const [birthday, setBirthday] = useState(initial.birthday ?? "");
  const [notes, setNotes] = useState(initial.notes ?? "");
  // A missing value counts as no consent.
  const [isOptedIn, setIsOptedIn] = useState(Boolean(initial.marketing_opt_in));
  // A guest on file with any of these details opens unfolded, so they are not overlooked. For a
  // new guest they stay folded, even if prefilled; the values are saved either way.
  const [showsMore, setShowsMore] = useState(
    Boolean(initial.id && (initial.email || initial.birthday || initial.notes)),
  );
  const [isSaving, setIsSaving] = useState(false);
  // The hook gets the setter as well as the name, so a match can fill the name itself. When the
  // matched name differs from the typed one, the form offers a button to take it over.
  const { match, autoFilledName } = useGlobalGuestMatch(phone, name, setName);
  // Blanks alone count as no name, which disables the button and stops save.
  const typedName = name.trim();
  /** Of a new guest, however often the form is sent. */
  const [idOfNew] = useState(newId);

  // What is stored, as opposed to what is typed: blanks are removed throughout the phone, so "+91
  // 98450" becomes "+9198450", and trimmed from the ends of the other texts. Empty fields become
  // null, so clearing one removes the old value.
  const contact = {
    name: typedName,
    phone: phone.replace(/\s/g, "") || null,
    email: email.trim() || null,
    birthday: birthday || null,
    notes: notes.trim() || null,
    marketing_opt_in: isOptedIn,
  };
  // Takes the initial row next to the new values; used for guests on file, while new ones go
  // through registerGuest.
  const saveRow = useRowForm("customers", initial, contact);

  // Two paths, told apart by the id: update the row, or register a guest under idOfNew. That id
  // stays the same between attempts, so a retry after a failure doesn't come with a new one.
  async function save() {
    // Guards the function itself, independent of the disabled button.
    if (!typedName) return;
    setIsSaving(true);
    const added = initial.id
      ? undefined
      : await registerGuest(restaurant.id, { ...contact, id: idOfNew }, `${typedName} added`);
    // Both paths end in one truthy or falsy value: the ok flag of the update, or the result of the
    // registration.
    const isSaved = initial.id ? (await runWithToast(() => saveRow(), "Saved")).ok : added;
    setIsSaving(false);
    // On failure the form stays open with everything typed, ready for another attempt. The saving
    // flag is cleared before this, or the button would stay disabled.
    if (!isSaved) return;
    // Comes before onDone, because the parent may unmount this editor there.
    changed("customers");
    // After an update both arguments are undefined and CustomerList closes the modal. If the guest
    // turned out to be known already, it opens that row in the editor instead.
    onDone(added?.guest, added?.isKnown);
  }

  // The points section needs a guest on file and the marketing permission. It shows the points
  // from the initial row, not a value read again.
  return (
    <form className="grid gap-4" onSubmit={submits(save)}>
      <Field
        label="Name"
        autoFocus
        autoComplete="off"
        value={name}
        onChange={(event) => setName(event.target.value)}
      />
      <Field
        label="Phone"
        type="tel"
        autoComplete="off"
        value={phone}
        onChange={(event) => setPhone(event.target.value)}
      />
      {match && (
        <div className="tone-info flex flex-wrap items-center gap-x-3 gap-y-2 rounded-xl px-4 py-2.5 text-sm">
          <span className="flex-1">
            <strong>🌐 Global Match</strong> {match.name} ({match.display_phone})
            {autoFilledName && " ✓ Name auto-filled"}
          </span>
          {match.name && match.name !== typedName && (
            <button type="button" className="btn btn-sm" onClick={() => setName(match.name ?? "")}>
              Use "{match.name}"
            </button>
          )}
        </div>
      )}
      {showsMore ? (
        <>
          <Field
            label="Email"
            type="email"
            autoComplete="off"
            value={email}
            onChange={(event) => setEmail(event.target.value)}
          />
          <Field
            label="Birthday"
            type="date"
            value={birthday}
            onChange={(event) => setBirthday(event.target.value)}
          />
          <label className="label">
            Notes
            <textarea
              className="input"
              rows={2}
              placeholder="Allergies, favourite table…"
              value={notes}
              onChange={(event) => setNotes(event.target.value)}
            />
          </label>
        </>
      ) : (
        <button
          type="button"
          className="btn btn-ghost justify-self-start"
          onClick={() => setShowsMore(true)}
        >
          ＋ Email, birthday, notes…
        </button>
      )}
      <label className="flex items-center gap-3">
        <input
          type="checkbox"
          className="checkbox checkbox-primary"
          checked={isOptedIn}
          onChange={(event) => setIsOptedIn(event.target.checked)}
        />
        OK to send offers (they agreed to marketing)
      </label>
      <button
        type="submit"
        className="btn btn-primary btn-op"
        disabled={!typedName || isSaving}
        aria-busy={isSaving}
      >
        {initial.id ? "Save" : "Add customer"}
      </button>
      {initial.id && can("marketing") && (
        <GuestPoints
          guest={{ id: initial.id, name: initial.name ?? "", points: initial.points ?? 0 }}
          timezone={restaurant.timezone}
          onDone={() => {
            // A change of points refreshes the customers and closes the editor without going
            // through save, so edits typed above but not saved are not kept.
            changed("customers");
            onDone();
          }}
        />
      )}
    </form>
  );
}
