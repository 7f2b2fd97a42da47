/*
 * Edits three texts from the order's meta and saves them together on the orders row. The texts
 * live in one array in the order of FIELDS, and the position ties each input to its key, both on
 * typing and on saving. A successful save closes the dialog and then refreshes the order; a failed
 * one leaves the form open with what was typed.
 */
import { type ComponentProps, useState } from "react";
import { Field } from "../../core/forms/Field";
import { useRowForm } from "../../core/forms/row-form";
import { metaText } from "../../core/orders/order-meta";
import { runWithToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import type { OrderDialog } from "../till/capability";

/** Whom to call when a takeaway is ready, and where a delivery goes. */
export function CustomerDetailsDialog(props: ComponentProps<OrderDialog>) {
  return (
    <Modal open={props.open} onClose={props.onClose} title="Customer details">
      <DeliveryDetailsForm {...props} />
    </Modal>
  );
}

/**
 * The order matters: the names taken from the array below and change(0), change(1) and change(2)
 * go by these positions.
 */
const FIELDS = ["customer_name", "phone", "address"] as const;

function DeliveryDetailsForm({ order, refresh, onClose }: ComponentProps<OrderDialog>) {
  // Read from the order only when the form is mounted, so a later refresh of the order doesn't
  // overwrite what is being typed.
  const [texts, setTexts] = useState(() => FIELDS.map((key) => metaText(order, key)));
  const [isSaving, setIsSaving] = useState(false);
  const [name = "", phone = "", address = ""] = texts;
  const change = (index: number) => (event: { target: { value: string } }) =>
    setTexts(texts.map((text, n) => (n === index ? event.target.value : text)));

  // The server merges these into what it knows; null removes a key.
  const meta = Object.fromEntries(FIELDS.map((key, n) => [key, texts[n]?.trim() || null]));
  // A field of blanks only, such as "  ", is trimmed to nothing and sent as null. The address goes
  // along even when its input is hidden because the order is no delivery; it then goes back as it
  // was read, but trimmed.
  const saveRow = useRowForm("orders", order, { meta });

  async function save() {
    setIsSaving(true);
    const { ok } = await runWithToast(() => saveRow(), "Saved");
    setIsSaving(false);
    if (!ok) return;
    onClose();
    refresh();
  }

  return (
    <form className="grid gap-4" onSubmit={submits(save)}>
      <Field
        label="Name"
        autoFocus
        placeholder="Called out when ready"
        value={name}
        onChange={change(0)}
      />
      <Field label="Phone" type="tel" value={phone} onChange={change(1)} />
      {order.channel === "delivery" && (
        <label className="label">
          Address
          <textarea className="input" rows={2} value={address} onChange={change(2)} />
        </label>
      )}
      <button type="submit" className="btn btn-primary btn-op" disabled={isSaving}>
        Save
      </button>
    </form>
  );
}
