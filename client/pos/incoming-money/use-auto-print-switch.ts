/*
 * Keeps the switch for printing on payment responsive while its setting is being saved. The choice
 * is held together with the stored value it was made against, and comparing that with the present
 * one decides which of the two is shown. A failed save puts the stored value back.
 */
import { useState } from "react";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { saveRestaurantSettings } from "../../core/session/settings";
import { normalizeReceiptSettings } from "../../core/session/settings-sections";
import { showToast } from "../../core/toast";

/** Shows the new value at once, and the stored one again when it could not be saved or changes later. */
export function useAutoPrintSwitch(restaurant: Restaurant) {
  const { refreshRestaurants } = useApp();
  const stored = normalizeReceiptSettings(restaurant.settings).autoPrintOnPayment;
  const [wanted, setWanted] = useState({ stored, isOn: stored });

  async function change(isOn: boolean) {
    // Set before the request, so the switch moves without waiting for the answer.
    setWanted({ stored, isOn });
    const { error } = await saveRestaurantSettings({
      restaurantId: restaurant.id,
      settings: { receipt: { auto_print_on_payment: isOn } },
      section: "receipt",
    });
    if (error) {
      setWanted({ stored, isOn: stored });
      // Returns here, so a failed save neither reports success nor refreshes the restaurants.
      return showToast(error.message, "err");
    }
    showToast(
      isOn
        ? "⚡ Auto-Print Food Coupon & Bill on Incoming Payment ENABLED"
        : "Auto-Print on Incoming Payment paused",
    );
    refreshRestaurants();
  }
  // With false stored and true chosen it shows true; once true is stored as well, the stored value
  // takes over.
  return { isOn: wanted.stored === stored ? wanted.isOn : stored, change };
}
