/*
 * Lets a person change their photo, contact details and station PIN. MyProfile waits until both
 * the profile and the payroll contact are there, then gives the stored values to ContactForm as
 * its starting text. PhotoCard saves at once when a file is chosen, while ContactForm collects
 * edits and writes them on submit in up to three steps. Both turn a failure into a toast and
 * invalidate the cached queries after success.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { ChooseFile } from "../../core/files/ChooseFile";
import { useOpenedForm, useRecordForm } from "../../core/forms/row-form";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { MY_DISPLAY, useTools } from "../../core/tools";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { submits } from "../../core/ui/submits";
import { useMyPayrollProfile } from "./queries";
import { uploadStaffAvatar } from "./staff-avatar";

type Props = { restaurant: Restaurant; userId: string };

export function MyProfile({ restaurant, userId }: Props) {
  const { profile } = useApp();
  // The data is undefined before it is read. Null passes the check below and counts as no contact
  // stored yet, which leaves those fields empty.
  const { data: contact, error, refetch } = useMyPayrollProfile(restaurant.id, userId);
  if (error) return <ErrorState error={error} onRetry={refetch} />;
  // What hasn't been read yet must not be saved as empty.
  if (contact === undefined || !profile) return <LoadingRows />;
  // Inputs need strings, so null becomes an empty string here, and orNull turns it back when
  // saving.
  const stored = {
    fullName: profile.full_name ?? "",
    phone: profile.phone ?? "",
    email: contact?.email ?? "",
    address: contact?.residential_address ?? "",
    contactName: contact?.emergency_contact_name ?? "",
    contactPhone: contact?.emergency_contact_phone ?? "",
  };
  // The form copies stored into its state once, when it mounts. The key mounts it afresh for
  // another restaurant; without it the contact details of the first would stay in the fields and
  // be saved to the second. A refetch in between leaves typed text alone.
  return (
    <div className="grid items-start gap-4 lg:grid-cols-[1fr_2fr]">
      <PhotoCard restaurantId={restaurant.id} userId={userId} />
      <ContactForm
        key={restaurant.id}
        stored={stored}
        restaurantId={restaurant.id}
        userId={userId}
      />
    </div>
  );
}

type Own = { restaurantId: string; userId: string };

function PhotoCard({ restaurantId, userId }: Own) {
  const { openTool } = useTools();
  const cache = useQueryClient();
  const [isUploading, setIsUploading] = useState(false);

  // The file goes up first, because the profile row needs its address; if the upload fails, the
  // row keeps the old picture.
  async function change(file: File) {
    setIsUploading(true);
    try {
      const avatar_url = await uploadStaffAvatar(restaurantId, userId, file);
      const { error } = await changeRow("profiles", userId, { avatar_url });
      if (error) throw error;
      showToast("Profile picture updated");
      // Not awaited, so the button is released without waiting for the lists to be read again.
      cache.invalidateQueries({ queryKey: ["profile"] });
      cache.invalidateQueries({ queryKey: ["team"] });
    } catch (error) {
      showToast(`Failed to upload avatar: ${(error as Error).message}`, "err");
    } finally {
      setIsUploading(false);
    }
  }

  return (
    <section className="card grid gap-3">
      <div>
        <h2 className="kv-section-title">Personal Display & Photo</h2>
        <p className="text-muted text-sm">
          Customize your personal screen theme, density, and profile photo.
        </p>
      </div>
      <div className="flex flex-wrap gap-2">
        <ChooseFile
          accept="image/*"
          isBusy={isUploading}
          onChoose={([file]) => file && change(file)}
        >
          {isUploading ? "Uploading…" : "Change photo"}
        </ChooseFile>
        <button type="button" className="btn" onClick={() => openTool(MY_DISPLAY)}>
          Display preferences
        </button>
      </div>
    </section>
  );
}

type Fields = Record<
  "fullName" | "phone" | "email" | "address" | "contactName" | "contactPhone",
  string
>;

/**
 * Saves to two tables and one database function in a fixed order: name and phone, then the contact
 * row, then the PIN. Each failure is thrown, which skips the steps after it, while those already
 * done stay saved. Submitting again is the way to finish the rest.
 */
function ContactForm({ stored, restaurantId, userId }: Own & { stored: Fields }) {
  const cache = useQueryClient();
  const [fields, setFields] = useState(stored);
  const [pin, setPin] = useState("");
  const [isSaving, setIsSaving] = useState(false);
  // Stores a cleared field as null and not as empty text; "  " becomes null as well, and " Ann "
  // becomes "Ann".
  const orNull = (name: keyof Fields) => fields[name].trim() || null;

  // The keys of person and contact are column names, because both objects go to the database as
  // they are.
  const person = { full_name: orNull("fullName"), phone: orNull("phone") };
  const contact = {
    email: orNull("email"),
    residential_address: orNull("address"),
    emergency_contact_name: orNull("contactName"),
    emergency_contact_phone: orNull("contactPhone"),
  };
  const key = { restaurant_id: restaurantId, user_id: userId };
  const sendPerson = useOpenedForm(person);
  const saveContact = useRecordForm("staff_payroll_profiles", key, contact, contact);

  async function save() {
    setIsSaving(true);
    try {
      const named = await sendPerson(async ({ shown }) => {
        // Nobody reads phone numbers from this table, so the server can't tell what was touched.
        const change = Object.entries(person).filter(([name, value]) => value !== shown[name]);
        // With nothing changed no write is sent, and the null error lets save go on to the contact
        // row.
        if (change.length === 0) return { error: null };
        // Sends just the columns that differ from what was shown. If the phone alone was edited,
        // full_name is left out, so a name changed elsewhere meanwhile is not overwritten.
        return changeRow("profiles", userId, Object.fromEntries(change) as Partial<typeof person>);
      });
      if (named.error) throw named.error;
      const reached = await saveContact();
      if (reached.error) throw reached.error;
      // An empty field means the PIN stays as it is. The browser skips the pattern check for an
      // empty input, so the rest of the form can be saved without a PIN.
      if (pin) {
        const args = { p_restaurant_id: restaurantId, p_user_id: userId, p_pin: pin };
        await supabase.rpc("set_staff_pin", args).throwOnError();
        // Empties the input for the next render. The constant pin in this run keeps its value,
        // which is why the toast below can still mention the PIN.
        setPin("");
      }
      showToast(
        pin
          ? "Personal profile details saved, terminal PIN updated"
          : "Personal profile details saved",
      );
      // Comes after all the writes, so that the new reads find the saved values.
      cache.invalidateQueries({ queryKey: ["profile"] });
      cache.invalidateQueries({ queryKey: ["my_payroll_profile"] });
    } catch (error) {
      showToast(`Failed to save profile: ${(error as Error).message}`, "err");
    } finally {
      setIsSaving(false);
    }
  }

  // Builds one labelled input bound to a key of fields. The spread of the other fields is needed
  // because setFields replaces the whole object.
  const field = (
    name: keyof Fields,
    label: string,
    more: { type?: string; placeholder?: string; required?: boolean } = {},
  ) => (
    <label className="label">
      {label}
      <input
        className="input"
        value={fields[name]}
        onChange={({ target }) => setFields({ ...fields, [name]: target.value })}
        {...more}
      />
    </label>
  );
  const phone = { type: "tel", placeholder: "+91 00000 00000" };

  // The PIN input drops everything but digits while typing, so "12a4" becomes "124", which the
  // pattern then refuses on submit for having fewer than four.
  return (
    <form className="card grid gap-4" onSubmit={submits(save)}>
      <div>
        <h2 className="kv-section-title">Contact Details & Terminal PIN</h2>
        <p className="text-muted text-sm">
          Keep your emergency contact and shared-terminal PIN up to date.
        </p>
      </div>
      <div className="grid gap-4 sm:grid-cols-2">
        {field("fullName", "Full Name *", { required: true })}
        {field("phone", "Phone Number", phone)}
        {field("email", "Email Address", { type: "email", placeholder: "name@example.com" })}
        {field("address", "Residential Address", { placeholder: "Apartment, Street, City" })}
        {field("contactName", "Emergency Contact Person", { placeholder: "e.g. Spouse / Parent" })}
        {field("contactPhone", "Emergency Contact Phone", phone)}
        <label className="label">
          POS Station Quick-Switch PIN
          <input
            type="password"
            inputMode="numeric"
            autoComplete="new-password"
            pattern="[0-9]{4}"
            title="Exactly 4 digits"
            maxLength={4}
            className="input"
            placeholder="••••"
            value={pin}
            onChange={({ target }) => setPin(target.value.replace(/\D/g, ""))}
          />
          <span className="font-normal text-muted text-sm">
            Enter 4 digits to set or change your station PIN.
          </span>
        </label>
      </div>
      <button type="submit" className="btn btn-primary justify-self-end" disabled={isSaving}>
        {isSaving ? "Saving…" : "Save profile changes"}
      </button>
    </form>
  );
}
