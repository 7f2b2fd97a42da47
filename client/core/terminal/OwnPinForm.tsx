/*
 * Stores a four-digit PIN for the signed-in person and lets the caller go on only when the
 * terminal can be opened again afterwards. Submitting runs `save`, which writes the PIN and then
 * asks `hasWayBack`. A yes shows the toast and calls `onSaved`; every other outcome ends as a
 * sentence under the field, with the form still open.
 */
import { type ReactNode, useState } from "react";
import { supabase } from "../backend/supabase";
import { FieldError } from "../forms/FieldError";
import { useRestaurant } from "../session/app-context";
import { showToast } from "../toast";
import { submits } from "../ui/submits";
import { hasWayBack } from "./staff-pin";

type Props = {
  children: ReactNode;
  /**
   * The sentence of the success toast, not a flag.
   */
  saved: string;
  onSaved: () => void;
  onCancel: () => void;
};

/** Before a terminal is locked or left to the guests, whoever does it needs a PIN to come back with. */
export function OwnPinForm({ children, saved, onSaved, onCancel }: Props) {
  const restaurant = useRestaurant();
  const [pin, setPin] = useState("");
  const [error, setError] = useState("");
  const [isSaving, setIsSaving] = useState(false);

  async function save() {
    // Length is all there is to test, because the field drops non-digits as they come: "48a1" is
    // held as "481" and refused here, before any request.
    if (pin.length !== 4) return setError("Please enter a 4-digit staff PIN.");
    setIsSaving(true);
    setError("");
    try {
      // Without `throwOnError` a refusal would come back as a value and the code would go on as if
      // the PIN were stored.
      await supabase.rpc("set_staff_pin", { p_pin: pin }).throwOnError();
      if (await hasWayBack(restaurant.id)) {
        showToast(saved);
        onSaved();
      } else {
        // A platform admin's or head office's own PIN doesn't open this restaurant's terminals.
        setError(
          `Your PIN is saved, but you are not on the team of ${restaurant.name}. Somebody who is needs a PIN to unlock the terminal.`,
        );
      }
    } catch (failure) {
      setError((failure as Error).message || "Could not save staff PIN.");
    }
    // Also reached after a failure, since the catch doesn't rethrow.
    setIsSaving(false);
  }

  return (
    <form className="grid gap-3" onSubmit={submits(save)}>
      {children}
      <div className="flex flex-wrap gap-2">
        <input
          type="password"
          inputMode="numeric"
          autoComplete="off"
          aria-label="Staff exit PIN"
          aria-describedby="exit-pin-note"
          placeholder="e.g. 4821"
          className="input w-36"
          maxLength={4}
          value={pin}
          onChange={(event) => setPin(event.target.value.replace(/\D/g, ""))}
        />
        <button type="submit" className="btn btn-primary" disabled={isSaving}>
          {isSaving ? "Saving PIN…" : "Save PIN & Continue"}
        </button>
        <button type="button" className="btn" onClick={onCancel}>
          Cancel
        </button>
      </div>
      <FieldError id="exit-pin-note" message={error} />
    </form>
  );
}
