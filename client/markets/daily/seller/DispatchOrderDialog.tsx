/*
 * Asks a seller for carrier and tracking number and reports the order as out for delivery. The
 * form's submit runs `dispatch`, which calls `takeOrderOn` and shows the outcome as a toast. On
 * success it calls `onDone` and leaves closing to the parent.
 */
import { useState } from "react";
import { Field } from "../../../core/forms/Field";
import { showToast } from "../../../core/toast";
import { CancelOrConfirm } from "../../../core/ui/CancelOrConfirm";
import { Modal } from "../../../core/ui/Modal";
import { submits } from "../../../core/ui/submits";
import type { GroceryOrder } from "../goods";
import { takeOrderOn } from "../queries";

type Props = {
  open: boolean;
  onClose: () => void;
  order: GroceryOrder;
  onDone: () => void;
};

/** Hands an order to a carrier. */
export function DispatchOrderDialog({ open, onClose, order, onDone }: Props) {
  // Both texts live as long as the component is mounted. Setting `open` to false doesn't clear
  // them.
  const [carrier, setCarrier] = useState("");
  const [tracking, setTracking] = useState("");
  const [isSaving, setIsSaving] = useState(false);

  // Runs through the form's submit, so the browser first insists on the two required fields. The
  // button stands in the footer, outside the form, and is tied to it by the id "dispatch-order".
  async function dispatch() {
    setIsSaving(true);
    const { error } = await takeOrderOn(order.id, "out_for_delivery", {
      p_carrier: carrier.trim(),
      p_tracking: tracking.trim(),
    });
    // Released before the error is looked at, so that after a refusal the seller can try again
    // with his texts still there.
    setIsSaving(false);
    if (error) return showToast(`Failed: ${error.message}`, "err");
    showToast(`Order #${order.order_no} marked out for delivery with tracking #${tracking}`);
    onDone();
  }

  return (
    <Modal
      open={open}
      onClose={onClose}
      title={`Dispatch Order #${order.order_no}`}
      footer={
        <CancelOrConfirm onCancel={onClose} form="dispatch-order" disabled={isSaving}>
          {isSaving ? "Saving…" : "🚚 Mark Out for Delivery"}
        </CancelOrConfirm>
      }
    >
      <form id="dispatch-order" className="grid gap-3" onSubmit={submits(dispatch)}>
        <Field
          label="Delivery Carrier / Courier Fleet"
          placeholder="e.g. city courier, cold-chain van, own fleet"
          required
          autoFocus
          maxLength={120}
          value={carrier}
          onChange={(event) => setCarrier(event.target.value)}
        />
        <label className="label">
          Consignment / Tracking Number
          <input
            className="input font-bold font-mono"
            placeholder="e.g. TRK-892341"
            required
            maxLength={120}
            value={tracking}
            onChange={(event) => setTracking(event.target.value)}
          />
        </label>
      </form>
    </Modal>
  );
}
