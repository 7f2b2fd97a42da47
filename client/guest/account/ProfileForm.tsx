/*
 * Lets a guest change the profile and the consent to offers. A guest who is not proven gets only
 * the consent box; the others get the whole form, which gives way to a code form while sentTo is
 * filled. Saving sends the edited values together with those that were shown, and either ends
 * there or sends a code to a new contact. Confirming that code runs the same saving again with the
 * edits that were kept, until no contact is left unconfirmed.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { submits } from "../../core/ui/submits";
import {
  confirmProof,
  type GuestCustomer,
  type Profile,
  saveProfile,
  sendProof,
  useMarketingConsent,
} from "./queries";
import { useAttempt } from "./use-attempt";

/**
 * The saved record must come back as the guest prop, because the untouched fields are filled from
 * it.
 */
type Props = { guest: GuestCustomer; onSaved: (guest: GuestCustomer) => void };

/**
 * Pairs of stored value and label; saveProfile turns the empty value into null.
 */
const GENDERS = [
  ["", "Not set"],
  ["male", "Male"],
  ["female", "Female"],
  ["other", "Other / Non-binary"],
  ["prefer_not_to_say", "Prefer not to say"],
] as const;

export function ProfileForm({ guest, onSaved }: Props) {
  const cache = useQueryClient();
  // Another phone may have changed the rest since this one signed in.
  const [edits, setEdits] = useState<Partial<Profile>>({});
  // The record as the form displays it, with null contacts as empty text so that the inputs stay
  // controlled. It also goes to saveProfile, as the state from which the guest started.
  const shown: Profile = {
    name: guest.name,
    phone: guest.phone ?? "",
    email: guest.email ?? "",
    gender: guest.gender,
    birthday: guest.birthday,
    password: "",
  };
  // Edits win and the rest follows the guest prop: if only the name was typed, a phone number that
  // changes in the record still appears.
  const profile = { ...shown, ...edits };
  const [success, setSuccess] = useState("");
  /** A new contact, to which a code is on its way. */
  const [sentTo, setSentTo] = useState("");
  const [code, setCode] = useState("");
  const { isBusy, problem, attempt } = useAttempt("Failed to update profile");
  // Consent has its own request and its own error, apart from those of the form.
  const { wantsOffers, change } = useMarketingConsent(guest);

  // Serves inputs and the select alike, since the handler needs nothing but target.value.
  const field = (name: keyof Profile) => ({
    className: "input",
    value: profile[name],
    onChange: ({ target }: { target: { value: string } }) =>
      setEdits({ ...edits, [name]: target.value }),
  });

  async function store() {
    // If this rejects, nothing below runs and the edits stay in the form.
    const { customer, unconfirmed } = await saveProfile(guest, profile, shown);
    // The password has been sent with this call. Emptying it here keeps the second run after a
    // code from sending it again; the update works on the latest edits, so typing during the
    // request is not lost.
    setEdits((typed) => ({ ...typed, password: "" }));
    onSaved(customer);
    // The shorter key matches the portal data of this guest under any token and proof state.
    await cache.invalidateQueries({ queryKey: ["customer_portal", guest.id] });
    setCode("");
    // An empty text closes the code form. If sending fails, sentTo keeps its former value.
    setSentTo(unconfirmed ? await sendProof(guest, unconfirmed) : "");
    // The edits have to survive this return: they hold the new contact that the next run must send
    // again.
    if (unconfirmed) return;
    // From here on the fields show the saved record again.
    setEdits({});
    setSuccess("Profile updated successfully!");
  }
  const save = () => {
    setSuccess("");
    return attempt(store);
  };
  const confirm = () =>
    attempt(async () => {
      // The code must be accepted before saving again. The record returned here is not used, as
      // store hands on a later one.
      await confirmProof(guest, code.trim());
      // The other contact may be new, too.
      await store();
    });

  // Shown only while there is no failure, so an old success never stands beside an error.
  const message = success || (change.isSuccess && "Communication preference updated.");
  const failure = problem || change.error?.message;
  const messages = (
    <>
      {message && !failure && (
        <p role="status" className="tone-success rounded-xl p-3 text-sm">
          {message}
        </p>
      )}
      {failure && (
        <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
          {failure}
        </p>
      )}
    </>
  );
  // Ticking the box saves at once, without the form's button. The tick follows the stored answer,
  // so it changes when that has been read again.
  const consent = (
    <label className="flex min-h-11 items-start gap-3 text-sm">
      <input
        type="checkbox"
        className="checkbox checkbox-primary"
        checked={wantsOffers}
        disabled={change.isPending}
        onChange={({ target }) => change.mutate(target.checked)}
      />
      Receive occasional offers and birthday treats from this restaurant (optional).
    </label>
  );

  if (!guest.is_proven) {
    return (
      <div className="grid gap-3">
        {messages}
        {consent}
      </div>
    );
  }
  // Back clears only sentTo, so the guest returns to the fields with the edits still in them.
  if (sentTo) {
    return (
      <form className="grid gap-3" onSubmit={submits(confirm)}>
        <p role="status" className="tone-success rounded-xl p-3 text-sm">
          We have sent a code to <b translate="no">{sentTo}</b>
        </p>
        <Field
          label="6-Digit Code"
          required
          inputMode="numeric"
          autoComplete="one-time-code"
          maxLength={6}
          placeholder="••••••"
          value={code}
          onChange={({ target }) => setCode(target.value)}
        />
        {messages}
        <button type="submit" className="btn btn-primary btn-op" disabled={isBusy}>
          Confirm
        </button>
        <button type="button" className="kv-menu-link min-h-11" onClick={() => setSentTo("")}>
          Back
        </button>
      </form>
    );
  }
  return (
    <form className="grid gap-3" onSubmit={submits(save)}>
      {messages}
      <label className="label">
        Full Name
        <input {...field("name")} required maxLength={80} autoComplete="name" />
      </label>
      <label className="label">
        Phone Number (optional)
        <input {...field("phone")} type="tel" autoComplete="tel" />
      </label>
      <label className="label">
        Email (optional)
        <input {...field("email")} type="email" autoComplete="email" />
      </label>
      <label className="label">
        Sex / Gender (optional)
        <select {...field("gender")}>
          {GENDERS.map(([value, label]) => (
            <option key={value} value={value}>
              {label}
            </option>
          ))}
        </select>
      </label>
      <label className="label">
        Date of Birth (optional)
        <input
          {...field("birthday")}
          type="date"
          max={new Date().toISOString().slice(0, 10)}
          autoComplete="bday"
        />
      </label>
      <label className="label">
        Change Password (leave blank to keep current)
        <input
          {...field("password")}
          type="password"
          minLength={8}
          autoComplete="new-password"
          placeholder="At least 8 characters"
        />
        {profile.password && !guest.is_known_everywhere && (
          <span className="font-normal text-muted text-sm">
            A new password opens your account at this restaurant.
          </span>
        )}
      </label>
      {consent}
      <button type="submit" className="btn btn-primary btn-op" disabled={isBusy}>
        {isBusy ? "Saving changes…" : "Save Profile Changes"}
      </button>
    </form>
  );
}
