/*
 * Asks for confirmation before a guest is removed from the current restaurant. Confirming runs
 * `remove`, which sends the request through `runWithToast` and calls `onDeleted` only when that
 * reports ok, while Cancel goes to `onClose`. The modal is open for as long as it is rendered, so
 * the parent shows or hides it by mounting it.
 */
import { useState } from "react";
import { useRestaurant } from "../../core/session/app-context";
import { runWithToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import type { GuestProfile } from "../profiles/profile";
import { removeGuest } from "../profiles/queries";

type Props = { guest: GuestProfile; onClose: () => void; onDeleted: () => void };

export function DeleteGuestDialog({ guest, onClose, onDeleted }: Props) {
  const restaurant = useRestaurant();
  const [isDeleting, setIsDeleting] = useState(false);

  async function remove() {
    // Disables the confirm button while the request runs, so that a second click does not send
    // another removal.
    setIsDeleting(true);
    const { ok } = await runWithToast(
      () => removeGuest(restaurant.id, guest),
      `Guest "${guest.name}" deleted from ${restaurant.name}`,
    );
    // Reset on a failed result too: the dialog is still there then, and the button must work for
    // another try.
    setIsDeleting(false);
    if (ok) onDeleted();
  }
  return (
    <Modal
      open
      onClose={onClose}
      title={`🗑️ Delete Guest from ${restaurant.name}`}
      footer={
        <div className="flex justify-end gap-2">
          <button type="button" className="btn" onClick={onClose}>
            Cancel
          </button>
          <button
            type="button"
            className="btn btn-danger"
            data-testid="confirm-delete-guest-btn"
            disabled={isDeleting}
            aria-busy={isDeleting}
            onClick={remove}
          >
            🗑️ Confirm Delete
          </button>
        </div>
      }
    >
      <div className="tone-danger grid gap-1 rounded-xl px-4 py-3">
        <strong>
          Remove "{guest.name}" ({guest.displayPhone})?
        </strong>
        <p>
          Their profile, {guest.loyaltyPoints} points, bookings and waiting list entries are
          removed. Orders stay, without their name.
        </p>
      </div>
    </Modal>
  );
}
