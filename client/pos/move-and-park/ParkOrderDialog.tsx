/*
 * Sets an open order aside, with an optional note. The form sends the order's id and the held flag
 * to hold_order, the procedure that ParkedOrdersDialog calls with the opposite flag. Success
 * closes the dialog, refreshes the caller's data and then navigates; failure leaves the form open
 * with its note.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { Field } from "../../core/forms/Field";
import { runWithToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import type { OrderProps } from "../till/capability";

type Props = Pick<OrderProps, "order" | "refresh" | "goTo"> & {
  open: boolean;
  onClose: () => void;
};

export function ParkOrderDialog({ open, ...props }: Props) {
  return (
    <Modal open={open} onClose={props.onClose} title="⏸️ Park / Hold Order">
      <ParkForm {...props} />
    </Modal>
  );
}

function ParkForm({ order, refresh, goTo, onClose }: Omit<Props, "open">) {
  const [note, setNote] = useState("");
  const [isParking, setIsParking] = useState(false);

  async function park() {
    setIsParking(true);
    // The note is trimmed first, so one made of spaces becomes an empty string and is sent as
    // null.
    const args = { p_order_id: order.id, p_is_held: true, p_note: note.trim() || null };
    const { ok } = await runWithToast(() => supabase.rpc("hold_order", args), "Order parked");
    // Resets the button on failure too, so that the same form can be submitted again.
    setIsParking(false);
    if (!ok) return;
    onClose();
    refresh();
    // Passes no order id, unlike the resume in ParkedOrdersDialog, which goes to the order it has
    // just released.
    goTo();
  }

  return (
    <form className="grid gap-4" onSubmit={submits(park)}>
      <p className="text-muted">
        Park this ticket to free the station or wait for a table. You can resume it anytime from the
        Parked Orders list.
      </p>
      <Field
        label="Note or Guest Name (optional)"
        autoFocus
        placeholder="e.g. Rahul walk-in, waiting at bar"
        value={note}
        onChange={(event) => setNote(event.target.value)}
      />
      <button type="submit" className="btn btn-primary btn-op" disabled={isParking}>
        {isParking ? "Parking…" : "⏸️ Park Order"}
      </button>
    </form>
  );
}
