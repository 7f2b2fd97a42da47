import { supabase } from "../../core/backend/supabase";
import { useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";

/** Locks the terminal, unless nobody could open it again. */
export function useLockScreen() {
  const { restaurant, lockTerminal } = useApp();
  return async () => {
    if (!restaurant) return;
    const args = { p_restaurant_id: restaurant.id };
    const { data } = await supabase.rpc("check_restaurant_has_staff_pin", args);
    const hasPin = (data as { has_pin: boolean } | null)?.has_pin ?? true;
    if (hasPin) lockTerminal();
    else showToast("Set a PIN in your profile first: nobody here could unlock the screen.", "err");
  };
}
