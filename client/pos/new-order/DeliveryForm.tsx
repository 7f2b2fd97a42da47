/*
 * Collects the guest's details for a delivery order and hands them to the caller as a plain record
 * of texts. Only the address is required. The form creates no order itself: NewOrderDialog wraps
 * the record into a start request and passes isBusy back while that runs.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";

type Props = {
  isBusy: boolean;
  onBack: () => void;
  onStart: (meta: Record<string, string>) => void;
};

export function DeliveryForm({ isBusy, onBack, onStart }: Props) {
  const [name, setName] = useState("");
  const [phone, setPhone] = useState("");
  const [address, setAddress] = useState("");

  function submit(event: React.FormEvent) {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault();
    const given = { customer_name: name.trim(), phone: phone.trim(), address: address.trim() };
    // Applies the same condition as the button's disabled state. The text is already trimmed, so
    // an address of spaces counts as missing.
    if (!given.address || isBusy) return;
    // Drops the fields left blank, so the record has no empty texts. An empty name, phone "555"
    // and address "12 Hill Rd" give just phone and address.
    onStart(Object.fromEntries(Object.entries(given).filter(([, text]) => text !== "")));
  }

  return (
    <form className="grid gap-4" onSubmit={submit}>
      <button type="button" className="btn btn-sm justify-self-start" onClick={onBack}>
        ← Back
      </button>
      <div className="grid gap-4 sm:grid-cols-2">
        <Field
          label="Name"
          autoFocus
          autoComplete="off"
          value={name}
          onChange={(event) => setName(event.target.value)}
        />
        <Field
          label="Phone"
          type="tel"
          autoComplete="off"
          value={phone}
          onChange={(event) => setPhone(event.target.value)}
        />
      </div>
      <label className="label">
        Address
        <textarea
          rows={2}
          className="input"
          placeholder="Street, flat / landmark"
          value={address}
          onChange={(event) => setAddress(event.target.value)}
        />
      </label>
      <button
        type="submit"
        className="btn btn-primary btn-op"
        disabled={!address.trim() || isBusy}
        aria-busy={isBusy}
      >
        Start delivery order
      </button>
    </form>
  );
}
