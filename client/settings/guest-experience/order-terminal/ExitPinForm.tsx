/*
 * Asks for a new four-digit PIN, stores it through the backend and then checks whether a terminal
 * of this restaurant can really be left with it. Only when both succeed does the parent hear of it
 * through onSaved. Every other outcome keeps the form open with a message under the field.
 */
import { useState } from "react";
import { supabase } from "../../../core/backend/supabase";
import { FieldError } from "../../../core/forms/FieldError";
import { showToast } from "../../../core/toast";
import { submits } from "../../../core/ui/submits";

type Props = {
  restaurantName: string;
  /** Whether a terminal of this restaurant can be left now that the PIN is saved. */
  isUsable: () => Promise<boolean>;
  /**
   * Called once the PIN is stored and isUsable has said yes, never for a stored PIN alone.
   */
  onSaved: () => void;
  onCancel: () => void;
};

export function ExitPinForm({ restaurantName, isUsable, onSaved, onCancel }: Props) {
  const [pin, setPin] = useState("");
  const [error, setError] = useState("");
  const [isSaving, setIsSaving] = useState(false);

  async function save() {
    // The input drops everything but digits and takes at most four characters, so the length alone
    // tells a complete PIN: "48a2" has become "482" by now and is refused.
    if (pin.length !== 4) return setError("Please enter a 4-digit staff PIN.");
    setIsSaving(true);
    setError("");
    try {
      // The client hands database errors back as a value by default. throwOnError turns them into
      // exceptions, without which a failed call would run on to the success toast.
      await supabase.rpc("set_staff_pin", { p_pin: pin }).throwOnError();
      // Has to come after the PIN is stored, as the answer depends on it. A rejected check lands
      // in the same catch as a failed save.
      if (await isUsable()) {
        showToast("Staff PIN saved! You can use this PIN anytime to unlock the Order Terminal.");
        onSaved();
      } else {
        // The PIN remains stored in this case. Only moving on is withheld, because it wouldn't
        // unlock a terminal of this restaurant.
        setError(
          `Your PIN is saved, but you are not on the team of ${restaurantName}. Somebody who is needs a PIN to unlock the terminal.`,
        );
      }
    } catch (failure) {
      setError((failure as Error).message || "Could not save staff PIN.");
    }
    // Reached on success, on refusal and after a caught failure alike, so the submit button can't
    // stay disabled after any of them.
    setIsSaving(false);
  }

  return (
    <form className="grid gap-3" onSubmit={submits(save)}>
      <div>
        <h5 className="font-bold">Set a 4-Digit Staff Exit PIN First</h5>
        <p className="text-sm">
          No staff member at {restaurantName} has a PIN yet. Create a 4-digit PIN now so your team
          can unlock and exit Order Terminal Mode anytime.
        </p>
      </div>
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
