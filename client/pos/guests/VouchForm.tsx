/*
 * Looks up a guest by the four digits typed in and, once one is found, lets staff confirm that
 * they know him. The name and contacts are shown before the button can be pressed, so there is
 * something to compare with the person at the desk. Only the press calls vouch_for_guest; typing
 * merely looks up.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { showToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import { useGuestAtDesk } from "./queries";

/** A guest whom staff know sees his points on his own phone, without a code. */
export function VouchForm({ restaurantId }: { restaurantId: string }) {
  // Kept as text because zeros in front count: "0042" must not become 42. The input drops whatever
  // isn't a digit, so "12a3" becomes "123", which is too short to be looked up.
  const [number, setNumber] = useState("");
  const [isBusy, setIsBusy] = useState(false);
  const { data: guest, error } = useGuestAtDesk(restaurantId, number);

  async function vouch() {
    // The same condition as on the button, so that a submit without a guest found, or during a
    // request, does nothing.
    if (!guest || isBusy) return;
    setIsBusy(true);
    const args = { p_restaurant_id: restaurantId, p_number: number };
    const { data, error } = await supabase.rpc("vouch_for_guest", args);
    setIsBusy(false);
    // The number stays in the field after a failure, so staff can try again without retyping it.
    if (error) return showToast(error.message, "err");
    // Emptying the number also takes the guest off the screen, as the lookup needs four digits.
    setNumber("");
    showToast(`✓ ${data} sees the account on the phone now`);
  }

  return (
    <form className="grid gap-1" onSubmit={submits(vouch)}>
      <label className="label" htmlFor="guest-number">
        Number on the guest's phone
      </label>
      <div className="flex gap-2">
        <input
          id="guest-number"
          className="input min-w-0 flex-1"
          inputMode="numeric"
          autoComplete="off"
          maxLength={4}
          placeholder="0000"
          value={number}
          onChange={({ target }) => setNumber(target.value.replace(/\D/g, ""))}
        />
        <button type="submit" className="btn" disabled={isBusy || !guest}>
          I know this guest
        </button>
      </div>
      {error && (
        <p className="text-danger text-sm" role="alert">
          {error.message}
        </p>
      )}
      {guest && (
        <output translate="no">
          <strong>{guest.name}</strong> {guest.contacts}
        </output>
      )}
      <p className="text-muted text-sm">
        Opens the guest's saved points on that phone. It goes on record with your name.
      </p>
    </form>
  );
}
