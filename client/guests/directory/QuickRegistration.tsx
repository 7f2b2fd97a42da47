/*
 * Registers a guest from a name and a single contact field that takes an e-mail address or a phone
 * number. Sending the form builds the record, hands it to registerGuest and, on success, clears
 * the fields and passes the result to the parent. The id is made before sending, so another try
 * after a failure goes out under the same one.
 */
import { useState } from "react";
import { splitEmailOrPhone } from "../../core/guests/contact";
import { type Registered, registerGuest } from "../../core/guests/directory";
import { newId } from "../../core/new-id";
import { useRestaurant } from "../../core/session/app-context";
import { Chevron } from "../../core/ui/Chevron";
import { PlusSign } from "../../core/ui/PlusSign";
import { submits } from "../../core/ui/submits";
import { KnownGuest, rememberGuest } from "../../reception";
import { todaysVisit } from "../profiles/queries";

type Props = { onFullForm: () => void; onSaved: (registered: Registered) => void };

/** A guest in two fields. */
export function QuickRegistration({ onFullForm, onSaved }: Props) {
  const restaurant = useRestaurant();
  /** Of the next new guest, however often the form is sent. */
  const [id, setId] = useState(newId);
  const [name, setName] = useState("");
  const [contact, setContact] = useState("");
  const [isSaving, setIsSaving] = useState(false);
  /** On phones the list comes first. */
  const [isUnfolded, setIsUnfolded] = useState(false);

  async function quickRegisterGuest() {
    const guest = { name: name.trim(), ...splitEmailOrPhone(contact) };
    // A name of spaces alone is empty after the trim and sends nothing.
    if (!guest.name) return;
    setIsSaving(true);
    // Later entries win: the visit details come first, so they cannot overwrite the typed values
    // or the id.
    const added = await registerGuest(
      restaurant.id,
      { ...todaysVisit(), ...guest, id },
      `✓ Guest "${guest.name}" registered`,
    );
    setIsSaving(false);
    // Without a result the fields and the id stay as they are, ready for another try.
    if (!added) return;
    // Skipped for a guest already on file, whose name there may differ from the one typed.
    if (!added.isKnown) rememberGuest(contact, guest.name);
    // Keeping the old id would send the next guest under the id of this one.
    setId(newId());
    setName("");
    setContact("");
    onSaved(added);
  }

  // Below the sm width the fields are folded away by CSS classes; from sm up isUnfolded has no
  // effect. KnownGuest sits outside the fold and gets setName, so it can fill in the name field.
  return (
    <form
      className="card grid gap-3 max-sm:p-2"
      data-testid="express-quick-register-form"
      onSubmit={submits(quickRegisterGuest)}
    >
      <button
        type="button"
        className="btn btn-ghost sm:hidden"
        aria-expanded={isUnfolded}
        onClick={() => setIsUnfolded(!isUnfolded)}
      >
        ⚡ Quick Register Guest <Chevron open={isUnfolded} />
      </button>
      <div
        className={`grid gap-3 ${isUnfolded ? "" : "max-sm:hidden"} sm:grid-cols-2 lg:grid-cols-[1fr_1fr_auto_auto]`}
      >
        <input
          className="input"
          aria-label="Quick Guest Name"
          placeholder="1. Guest Name *"
          autoComplete="off"
          value={name}
          onChange={(event) => setName(event.target.value)}
        />
        <input
          className="input"
          aria-label="Quick Email or Phone"
          placeholder="2. Email or Phone"
          autoComplete="off"
          value={contact}
          onChange={(event) => setContact(event.target.value)}
        />
        <button
          type="submit"
          className="btn btn-primary"
          data-testid="quick-register-submit-btn"
          disabled={isSaving || !name.trim()}
          aria-busy={isSaving}
        >
          <PlusSign /> Quick Add
        </button>
        <button
          type="button"
          className="btn"
          data-testid="register-new-guest-btn"
          onClick={onFullForm}
        >
          Full form
        </button>
      </div>
      <KnownGuest contact={contact} name={name} onName={setName} />
    </form>
  );
}
