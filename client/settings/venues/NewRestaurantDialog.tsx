/*
 * Shows a modal form for a new restaurant and creates it through one database call. Edits collect
 * in a single fields object, mostly as raw text, and are trimmed, checked and converted only on
 * submit. A failed check or a database error appears inside the form and leaves the entries in
 * place. After success the parent receives the new id, the onboarding assistant opens for that
 * restaurant, and the dialog asks the parent to close it. Visibility belongs to the parent through
 * the open prop, so the dialog never hides itself.
 */
import { type FormEvent, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { listTimeZones } from "../../core/time-zones";
import { showToast } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import { browserTimeZone } from "../../core/venue-time";
import { openOnboardingAssistant } from "../../onboarding";
import { currencyChoices, isValidLocale } from "../restaurant/currencies";

type Props = {
  open: boolean;
  onClose: () => void;
  /**
   * Called with the new id after the database has accepted the restaurant, and before onClose.
   */
  onCreated: (restaurantId: string) => void;
  defaultTimezone?: string;
  defaultCurrency?: string;
  defaultLocale?: string;
};

export function NewRestaurantDialog(props: Props) {
  const { open, onClose, onCreated, defaultTimezone, defaultCurrency, defaultLocale } = props;
  // Passing the function itself makes React call it once, on the first render, instead of
  // rebuilding the zone list with each keystroke.
  const [zones] = useState(listTimeZones);
  // The default props are read on the first render only; later changes to them do not reach a
  // mounted form. Because || is used, an empty default falls back just like a missing one.
  const [fields, setFields] = useState({
    name: "",
    address: "",
    legalName: "",
    currency: defaultCurrency || "INR",
    locale: defaultLocale || "en-IN",
    timezone: defaultTimezone || browserTimeZone(),
    taxRate: "5.00",
    includesTax: true,
    dayStart: "04:00",
  });
  const [isBusy, setIsBusy] = useState(false);
  const [error, setError] = useState("");
  // Merges one edit over the fields of the current render, so two calls within the same event
  // would keep only the second. Any edit also removes the old error message.
  const set = (change: Partial<typeof fields>) => {
    setFields({ ...fields, ...change });
    setError("");
  };

  async function create(event: FormEvent) {
    event.preventDefault();
    // The checks, the request and the success message share these trimmed copies. The browser's
    // required check accepts a name made of spaces; trimming turns it into an empty string that is
    // refused below.
    const name = fields.name.trim();
    const address = fields.address.trim();
    const locale = fields.locale.trim() || "en-IN";
    // A submit that arrives while a request is still running ends here, which keeps it from
    // creating a second restaurant.
    if (isBusy) return;
    if (!name) return setError("Please enter a restaurant name");
    if (!address) return setError("Please enter the restaurant address");
    if (!isValidLocale(locale)) return setError("Enter a valid locale (e.g. en-IN, en-GB)");
    setError("");
    setIsBusy(true);
    // Text is converted here for the database: a blank legal name becomes null and a blank zone
    // becomes UTC. A blank tax rate becomes 5, but "0" is non-empty text and stays 0. A day start
    // of "06:30" is sent as "06:30:00".
    const { data, error } = await supabase.rpc("create_restaurant", {
      p_name: name,
      p_address: address,
      p_legal_name: fields.legalName.trim() || null,
      p_currency: fields.currency.toUpperCase(),
      p_locale: locale,
      p_timezone: fields.timezone.trim() || "UTC",
      p_default_tax_rate: fields.taxRate.trim() ? Number(fields.taxRate) : 5,
      p_price_includes_tax: fields.includesTax,
      p_business_day_start: `${fields.dayStart || "04:00"}:00`,
    });
    setIsBusy(false);
    // The call reports a refusal in its result, so it must be checked before data is used. Leaving
    // here keeps the dialog open with the entries ready for another attempt.
    if (error) return setError(error.message);
    showToast(`✓ Restaurant "${name}" created successfully!`);
    // Currency, locale, zone, tax and day start are kept as a starting point for the next branch;
    // only what identifies this restaurant is emptied.
    setFields({ ...fields, name: "", address: "", legalName: "" });
    // The cast is not checked at run time: the database function has to return an object with an
    // id, because both following calls depend on it.
    const { id: restaurantId } = data as { id: string };
    onCreated(restaurantId);
    openOnboardingAssistant({ restaurantId });
    onClose();
  }

  // Dismissing drops the error but keeps the typed fields, so they are still there on reopening if
  // the component stayed mounted.
  function close() {
    setError("");
    onClose();
  }

  return (
    <Modal
      open={open}
      onClose={close}
      title="＋ Create New Restaurant"
      footer={
        <CancelOrConfirm
          onCancel={close}
          form="new-restaurant"
          disabled={isBusy || !fields.name.trim()}
        >
          {isBusy ? "Creating…" : "Create restaurant"}
        </CancelOrConfirm>
      }
    >
      <form id="new-restaurant" className="grid gap-4 py-2" onSubmit={create}>
        {error && (
          <p role="alert" className="rounded-xl p-3 text-sm tone-danger">
            {error}
          </p>
        )}
        <p className="text-muted text-sm">
          Set up a new restaurant location or branch. Floor plans, initial kitchen stations, and
          default workflow settings will be automatically initialized.
        </p>
        <Field
          label="Restaurant / Branch Name *"
          placeholder="e.g. Marigold Riverside"
          required
          autoFocus
          value={fields.name}
          onChange={(event) => set({ name: event.target.value })}
        />
        <label className="label">
          Restaurant Street Address *
          <textarea
            className="input"
            rows={2}
            maxLength={300}
            required
            autoComplete="street-address"
            placeholder="e.g. 12 Harbour Road, Kochi"
            value={fields.address}
            onChange={(event) => set({ address: event.target.value })}
          />
        </label>
        <Field
          label="Legal Entity / Registered Business Name"
          placeholder="e.g. Marigold Foods Ltd"
          value={fields.legalName}
          onChange={(event) => set({ legalName: event.target.value })}
        />
        <div className="grid gap-4 sm:grid-cols-2">
          <SelectField
            label="Operating Currency"
            value={fields.currency}
            onChange={(event) => set({ currency: event.target.value })}
            options={currencyChoices(fields.currency)}
          />
          <Field
            label="Number Format Locale"
            placeholder="e.g. en-GB, en-US, en-IN, de-DE"
            value={fields.locale}
            onChange={(event) => set({ locale: event.target.value })}
          />
        </div>
        <Field
          label="Time Zone"
          list="new-restaurant-zones"
          hint="Order times, shift reporting, and kitchen timers will be formatted in this zone."
          value={fields.timezone}
          onChange={(event) => set({ timezone: event.target.value })}
        />
        <datalist id="new-restaurant-zones">
          {zones.map((zone) => (
            <option key={zone} value={zone} />
          ))}
        </datalist>
        <div className="grid gap-4 sm:grid-cols-2">
          <NumberField
            min={0}
            max={100}
            label="Default Tax Rate (%)"
            value={fields.taxRate}
            onChange={(text) => set({ taxRate: text })}
          />
          <Field
            type="time"
            label="Business Day Start Time"
            value={fields.dayStart}
            onChange={(event) => set({ dayStart: event.target.value })}
          />
        </div>
        <label className="flex min-h-11 items-center gap-3">
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            checked={fields.includesTax}
            onChange={(event) => set({ includesTax: event.target.checked })}
          />
          Menu prices include tax (VAT / GST gross pricing)
        </label>
      </form>
    </Modal>
  );
}
