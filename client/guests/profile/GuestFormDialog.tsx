/*
 * Registers a new guest or changes an existing one, depending on whether `guest` is given. The
 * fields live in local state and are gathered into `details` on each render; submitting adds the
 * whole-number counts. A new guest goes through `registerGuest` to `onRegistered`, a change
 * through `send` and `changeGuest` to `onSaved`. When either does not succeed, the guests are
 * refreshed and neither callback runs.
 */
import { useState } from "react";
import { Field, NumberField } from "../../core/forms/Field";
import { useOpenedForm } from "../../core/forms/row-form";
import { normalizePhone, splitEmailOrPhone } from "../../core/guests/contact";
import { type Registered, registerGuest } from "../../core/guests/directory";
import { newId } from "../../core/new-id";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { runWithToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { KnownGuest, rememberGuest } from "../../reception";
import { type GuestProfile, WALK_IN } from "../profiles/profile";
import { changeGuest, contactOf, todaysVisit, useRefreshGuests } from "../profiles/queries";

type Props = {
  /** Without one, a new guest is registered. */
  guest?: GuestProfile;
  onClose: () => void;
  /**
   * Gets the fields taken from the saved row, not a whole profile.
   */
  onSaved: (changes: Partial<GuestProfile>) => void;
  onRegistered: (registered: Registered) => void;
};

export function GuestFormDialog({ guest, onClose, onSaved, onRegistered }: Props) {
  const restaurant = useRestaurant();
  const { can } = useApp();
  const known = guest && contactOf(guest);
  // What the two count fields start from, and what submitting compares them with. A known guest
  // with 0 visits starts at 1, and since 1 is also the value compared with, leaving it alone sends
  // no change of visits.
  const loaded = {
    points: guest?.loyaltyPoints ?? 50,
    visits: Math.max(1, guest?.totalVisits ?? 1),
  };
  const [name, setName] = useState(guest?.name ?? "");
  const [contact, setContact] = useState(known?.phone ?? known?.email ?? "");
  const [email, setEmail] = useState(guest?.email ?? "");
  const [birthday, setBirthday] = useState(guest?.birthday ?? "");
  const [notes, setNotes] = useState(guest?.notes ?? "");
  const [points, setPoints] = useState(String(loaded.points));
  const [visits, setVisits] = useState(String(loaded.visits));
  const [isOptedIn, setIsOptedIn] = useState(guest?.marketingOptIn ?? false);
  const [showsMore, setShowsMore] = useState(false);
  const [isSaving, setIsSaving] = useState(false);
  /** Of this change or new guest, however often it is sent. */
  const [key] = useState(newId);
  const refreshGuests = useRefreshGuests();

  const typed = splitEmailOrPhone(contact);
  // Rebuilt from the fields on each render; a blank birthday or blank notes become null. If the
  // secondary email still equals the stored one and another address is typed as the contact, the
  // typed one is sent. If the secondary email was edited as well, the edited one wins, and the
  // typed one serves only when that field is empty.
  const details = {
    name: name.trim(),
    phone: typed.phone,
    // An address typed as the contact takes the place of one that was not touched.
    email: (typed.email && email === (guest?.email ?? "") ? "" : email.trim()) || typed.email,
    birthday: birthday || null,
    notes: notes.trim() || null,
    marketing_opt_in: isOptedIn,
  };
  // Called for a new guest as well, because hooks must run on each render, though only a change
  // uses `send`.
  const send = useOpenedForm(details);

  async function submitGuestForm() {
    // A name of nothing but spaces is trimmed to an empty one, and nothing is sent.
    if (!details.name) return;
    // The number fields hold text. "12.6" points become 13 and "-4" become 0; an empty field or
    // text that is no number ends as 0 points or 1 visit, because `||` replaces both NaN and 0.
    const counted = {
      points: Math.max(0, Math.round(Number(points)) || 0),
      visits: Math.max(1, Math.round(Number(visits)) || 1),
    };
    setIsSaving(true);
    if (!guest) {
      // The later spreads win where names coincide, so what was typed goes over what `todaysVisit`
      // brings. `id` is the form's own key, so a second try after a failure carries the same id as
      // the first.
      const added = await registerGuest(
        restaurant.id,
        { ...todaysVisit(), ...details, ...counted, id: key },
        `✓ Guest "${details.name}" registered at ${restaurant.name}`,
      );
      setIsSaving(false);
      if (!added) return refreshGuests();
      // The typed name is remembered for this contact only if the guest was not known before.
      if (!added.isKnown) rememberGuest(contact, details.name);
      return onRegistered(added);
    }
    // Points go as a difference and visits as the new count: 50 points edited to 70 send
    // `more_points: 20`, and 3 visits edited to 4 send `visits: 4`. A count that was not changed
    // is left out, since spreading `false` adds nothing.
    const changes = {
      ...details,
      key,
      ...(counted.points !== loaded.points && { more_points: counted.points - loaded.points }),
      ...(counted.visits !== loaded.visits && { visits: counted.visits }),
    };
    const { ok, data: saved } = await runWithToast(
      () => send(({ shown }) => changeGuest(restaurant.id, guest, changes, shown)),
      `✓ Guest "${details.name}" updated`,
    );
    setIsSaving(false);
    if (!ok) return refreshGuests();
    // Uses the name that came back with the saved row, not the one in the field.
    rememberGuest(contact, saved.name);
    // Translates the saved row into the names of a profile. `displayPhone` falls back to the email
    // and then to `WALK_IN`. Derived fields such as `isVip` and `averageSpend` are not included.
    onSaved({
      name: saved.name,
      phone: normalizePhone(saved.phone ?? ""),
      displayPhone: saved.phone ?? saved.email ?? WALK_IN,
      email: saved.email,
      birthday: saved.birthday,
      notes: saved.notes,
      marketingOptIn: saved.marketing_opt_in,
      loyaltyPoints: saved.points,
      totalVisits: saved.visits,
    });
  }

  // The optional fields keep their state in this component, so hiding them again loses nothing and
  // their values are still sent. Points and visits are shown only to those who may do marketing;
  // for others the loaded values stay, so a change sends neither count, while a new guest gets 50
  // points and 1 visit.
  return (
    <Modal
      open
      onClose={onClose}
      title={guest ? `✏️ Modify Guest: ${guest.name}` : "➕ Register Guest"}
    >
      <form className="grid gap-4" onSubmit={submits(submitGuestForm)}>
        <Field
          label="Guest Full Name"
          autoComplete="off"
          value={name}
          onChange={(event) => setName(event.target.value)}
        />
        <Field
          label="Email or Phone"
          autoComplete="off"
          value={contact}
          onChange={(event) => setContact(event.target.value)}
        />
        <KnownGuest contact={contact} name={name} onName={setName} />
        <button
          type="button"
          className="btn btn-ghost justify-self-start"
          aria-expanded={showsMore}
          onClick={() => setShowsMore(!showsMore)}
        >
          {showsMore ? "▾ Hide" : "▸ Optional details"}
        </button>
        {showsMore && (
          <>
            <Field
              label="Secondary Email"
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
            {can("marketing") && (
              <div className="grid grid-cols-2 gap-3">
                <NumberField
                  label="🏪 Reward Points"
                  decimals={0}
                  min={0}
                  value={points}
                  onChange={setPoints}
                />
                <NumberField
                  label="Visits Count"
                  decimals={0}
                  min={1}
                  value={visits}
                  onChange={setVisits}
                />
              </div>
            )}
            <label className="label">
              Private notes
              <textarea
                className="input"
                rows={2}
                placeholder="VIP guest, prefers corner booth, nut allergy..."
                value={notes}
                onChange={(event) => setNotes(event.target.value)}
              />
            </label>
          </>
        )}
        <label className="flex items-center gap-3">
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            data-testid="guest-modal-marketing-opt-in"
            checked={isOptedIn}
            onChange={(event) => setIsOptedIn(event.target.checked)}
          />
          OK to send offers (they agreed to marketing)
        </label>
        <div className="flex justify-end gap-2">
          <button type="button" className="btn" onClick={onClose}>
            Cancel
          </button>
          <button
            type="submit"
            className="btn btn-primary"
            data-testid="save-guest-modal-btn"
            disabled={isSaving || !name.trim()}
            aria-busy={isSaving}
          >
            {guest ? "✓ Save Changes" : "✓ Register Guest"}
          </button>
        </div>
      </form>
    </Modal>
  );
}
