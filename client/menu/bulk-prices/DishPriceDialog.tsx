/*
 * Asks for the new price of one dish and sends it through the change_dish_prices call. The typed
 * price stays text in state and goes out as a number in save, which waits for onSaved before it
 * tells the outcome in a toast. On success the dialog closes; on an error it stays open with what
 * was typed.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { NumberField } from "../../core/forms/Field";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import type { Dish } from "../menu-data";

type Props = {
  restaurant: Restaurant;
  dish: Dish;
  onClose: () => void;
  onSaved: () => Promise<unknown>;
};

/** For an outlet that sets its prices, of a dish that is the head office's otherwise. */
export function DishPriceDialog({ restaurant, dish, onClose, onSaved }: Props) {
  // Text rather than a number, so the field can be empty while someone types. The confirm button
  // is off for blank text, because Number("") would give a price of 0.
  const [price, setPrice] = useState(String(dish.price));
  const [isBusy, setIsBusy] = useState(false);

  async function save() {
    setIsBusy(true);
    const { error } = await supabase.rpc("change_dish_prices", {
      p_restaurant: restaurant.id,
      p_prices: [{ id: dish.id, old: dish.price, new: Number(price) }],
    });
    // Comes before the error is looked at, so the caller's work runs after a refused change too,
    // and the button stays busy until it is done.
    await onSaved();
    setIsBusy(false);
    if (error) return showToast(error.message, "err");
    showToast("Dish saved");
    onClose();
  }

  return (
    <Modal
      open
      onClose={onClose}
      title={dish.name}
      footer={
        <CancelOrConfirm
          onCancel={onClose}
          onConfirm={save}
          disabled={isBusy || price.trim() === "" || Number(price) < 0}
        >
          {isBusy ? "Saving…" : "Save price"}
        </CancelOrConfirm>
      }
    >
      <div className="grid gap-3 pb-2">
        <NumberField
          label="Price"
          currency={restaurant.currency}
          min={0}
          value={price}
          onChange={setPrice}
        />
        <p className="text-muted text-sm">
          Your outlet sets this price. Everything else about the dish comes from Brand HQ.
        </p>
      </div>
    </Modal>
  );
}
