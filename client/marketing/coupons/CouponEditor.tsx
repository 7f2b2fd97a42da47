/*
 * Edits one coupon, new or stored, as a form of text fields and switches. formOf turns the coupon
 * into form values once, when the editor mounts; rowOf turns the current values back into database
 * columns on every render. Saving and deleting both run through one helper that blocks the buttons
 * meanwhile, shows the outcome as a toast and calls onDone on success. After a failure the editor
 * stays open with everything that was typed. An id on the initial coupon decides between creating
 * and changing, and whether deletion is offered.
 */
import { useState } from "react";
import { deleteRow } from "../../core/backend/write";
import { Field } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import { useRowForm } from "../../core/forms/row-form";
import { useRestaurant } from "../../core/session/app-context";
import { runWithToast } from "../../core/toast";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { submits } from "../../core/ui/submits";
import { useConfirm } from "../../core/ui/use-confirm";
import { addDaysToDateKey, formatVenueDateTime, venueBusinessDate } from "../../core/venue-time";
import { Group } from "../Group";
import { type Coupon, generateCouponCode, validityOf } from "./coupon";

type Props = {
  /** Without an id it becomes a new coupon. */
  initial: Partial<Coupon>;
  /**
   * Called after a successful save or deletion, not after a failure or a declined question.
   */
  onDone: () => void;
};

/**
 * Days are counted from the venue's current business day. Zero stands for no limit and clears both
 * dates.
 */
const VALIDITY_PRESETS = [
  { label: "1 week", days: 7 },
  { label: "1 month", days: 30 },
  { label: "3 months", days: 90 },
  { label: "No expiration", days: 0 },
];
const SCOPES = [
  { value: "per_customer", label: "👤 1× per Customer" },
  { value: "per_table", label: "🪑 1× per Table session" },
  { value: "per_order", label: "🧾 1× per Order" },
  { value: "unlimited", label: "♾️ Unlimited" },
] as const;

/**
 * Numbers become text so that a field can be empty while someone types. A stored minimum of 0 or a
 * missing maximum shows as an empty field. A coupon without a usage scope gets one from its limit
 * for each customer: 1 gives "per_customer", anything else "per_order".
 */
function formOf(coupon: Partial<Coupon>, timezone: string) {
  // Stored moments become calendar days in the venue's timezone, in the form that a date input
  // accepts; no moment gives an empty input.
  const day = (moment: string | null | undefined) =>
    moment ? formatVenueDateTime(moment, timezone, "yyyy-MM-dd") : "";
  return {
    code: coupon.code ?? generateCouponCode(),
    description: coupon.description ?? "",
    kind: coupon.kind ?? "percent",
    value: String(coupon.value ?? 10),
    from: coupon.min_order ? String(coupon.min_order) : "",
    to: coupon.max_order ? String(coupon.max_order) : "",
    validFrom: day(coupon.valid_from),
    validUntil: day(coupon.valid_to),
    scope:
      coupon.usage_scope || (coupon.max_uses_per_customer === 1 ? "per_customer" : "per_order"),
    isCapped: Boolean(coupon.max_uses),
    cap: String(coupon.max_uses ?? 100),
    active: coupon.active ?? true,
  };
}
/**
 * Derived from formOf, so a field added there is at once known to the setter and to rowOf.
 */
type Form = ReturnType<typeof formOf>;

/**
 * The reverse of formOf. An empty minimum becomes 0, but an empty or zero maximum becomes null,
 * meaning no upper limit: "20" and "" give 20 and null. The limits for each customer and table
 * follow from the scope, so at most one of them is 1. The total cap counts only while its box is
 * ticked; "50" with the box cleared is saved as null.
 */
const rowOf = (form: Form, timezone: string) => ({
  code: form.code.trim().toUpperCase(),
  description: form.description.trim() || null,
  kind: form.kind,
  value: Number(form.value),
  min_order: Number(form.from) || 0,
  max_order: Number(form.to) > 0 ? Number(form.to) : null,
  ...validityOf(form.validFrom, form.validUntil, timezone),
  usage_scope: form.scope,
  max_uses_per_customer: form.scope === "per_customer" ? 1 : null,
  max_uses_per_table: form.scope === "per_table" ? 1 : null,
  max_uses: form.isCapped && Number(form.cap) > 0 ? Number(form.cap) : null,
  active: form.active,
});

export function CouponEditor({ initial, onDone }: Props) {
  const { id: restaurantId, currency, timezone, business_day_start } = useRestaurant();
  const { confirm, dialog } = useConfirm();
  // The initializer runs once for each mount. Otherwise a new coupon would get another random code
  // on every render; it also means that a later change of the initial coupon doesn't reach an open
  // form.
  const [form, setForm] = useState(() => formOf(initial, timezone));
  const [isSaving, setIsSaving] = useState(false);
  // Merges into the latest state, so two changes made before the next render don't undo each
  // other.
  const set = (change: Partial<Form>) => setForm((known) => ({ ...known, ...change }));
  // A code of blanks doesn't count, and an empty value reads as 0, so both keep the button
  // disabled.
  const canSave = form.code.trim() !== "" && Number(form.value) > 0;

  const row = rowOf(form, timezone);
  // The grouped columns have meaning only together: a value of 10 is ten percent or an amount of
  // money depending on the kind, and the two limits restate the scope.
  const saveRow = useRowForm("coupons", initial, row, [
    ["kind", "value"],
    ["usage_scope", "max_uses_per_customer", "max_uses_per_table"],
  ]);

  // The buttons are released before onDone is called, because that call may take the editor off
  // the screen.
  async function write(call: Parameters<typeof runWithToast>[0], success: string) {
    setIsSaving(true);
    const { ok } = await runWithToast(call, success);
    setIsSaving(false);
    if (ok) onDone();
  }

  function saveCoupon() {
    if (!canSave) return;
    // The message names the code from the row, trimmed and in capitals as it is saved, not the raw
    // text of the field.
    const success = initial.id ? "Saved" : `Coupon ${row.code} created`;
    return write(() => saveRow({ restaurant_id: restaurantId }), success);
  }

  async function deleteCoupon(id: string) {
    // Nothing is written, and the buttons aren't blocked, until the question is answered with yes.
    if (!(await confirm("Delete this coupon?", "Delete"))) return;
    await write(() => deleteRow("coupons", id), "Deleted");
  }

  // The first day is the business day, which may still be yesterday's date shortly after midnight.
  // One week chosen on the 10th fills in the 10th and the 17th. Only the form changes; nothing is
  // stored until it is saved.
  function applyValidityPreset(days: number) {
    const today = venueBusinessDate(timezone, business_day_start);
    set({
      validFrom: days ? today : "",
      validUntil: days ? addDaysToDateKey(today, days) : "",
    });
  }

  return (
    <form className="grid grid-cols-1 gap-5" onSubmit={submits(saveCoupon)}>
      <div className="flex items-end gap-2">
        <label className="label min-w-0 flex-1">
          Coupon Code (uppercase)
          <input
            className="input font-mono"
            autoComplete="off"
            value={form.code}
            onChange={(event) => set({ code: event.target.value.toUpperCase() })}
          />
        </label>
        <button
          type="button"
          className="btn"
          aria-label="Generate random code"
          title="Generate random code"
          onClick={() => set({ code: generateCouponCode() })}
        >
          🎲
        </button>
      </div>
      <Field
        label="Description / Marketing Note (optional)"
        placeholder="e.g. 15% off lunch orders between €20 and €100"
        value={form.description}
        onChange={(event) => set({ description: event.target.value })}
      />

      <Group title="Discount Value">
        <SegmentedButtons
          label="type"
          value={form.kind}
          onChange={(kind) => set({ kind })}
          options={[
            { value: "percent", label: "％ Percentage off" },
            { value: "fixed", label: `${currency} Fixed amount off` },
          ]}
        />
        <div className="flex items-center gap-2">
          <NumberInput
            min={0}
            currency={form.kind === "percent" ? undefined : currency}
            aria-label="Discount value"
            className="input max-w-36"
            value={form.value}
            onChange={(text) => set({ value: text })}
          />
          {form.kind === "percent" ? "%" : currency}
        </div>
      </Group>

      <Group title="Qualifying Order Amount Range">
        <output className="text-sm">
          {`From ${currency}${form.from || 0} `}
          {form.to ? `to ${currency}${form.to}` : "(unlimited)"}
        </output>
        <div className="grid grid-cols-2 gap-3">
          <label className="label">
            From amount ({currency})
            <NumberInput
              min={0}
              currency={currency}
              placeholder="0 (no min)"
              value={form.from}
              onChange={(text) => set({ from: text })}
            />
          </label>
          <label className="label">
            To amount ({currency})
            <NumberInput
              min={0}
              currency={currency}
              placeholder="Blank = Unlimited"
              value={form.to}
              onChange={(text) => set({ to: text })}
            />
          </label>
        </div>
        <p className="text-muted text-sm">
          Leave “To amount” empty for an unlimited upper order total.
        </p>
      </Group>

      <Group title="Validity Period (Date Range)">
        <div className="grid grid-cols-2 gap-3">
          <Field
            label="Valid from"
            type="date"
            value={form.validFrom}
            onChange={(event) => set({ validFrom: event.target.value })}
          />
          <Field
            label="Valid until"
            type="date"
            value={form.validUntil}
            onChange={(event) => set({ validUntil: event.target.value })}
          />
        </div>
        <div className="flex flex-wrap items-center gap-2">
          <span className="text-muted text-sm">Quick presets:</span>
          {VALIDITY_PRESETS.map(({ label, days }) => (
            <button
              key={label}
              type="button"
              className="btn btn-xs"
              onClick={() => applyValidityPreset(days)}
            >
              {label}
            </button>
          ))}
        </div>
      </Group>

      <Group title="Usage Restriction">
        <SegmentedButtons
          label="usage_scope"
          value={form.scope}
          onChange={(scope) => set({ scope })}
          options={SCOPES}
        />
        <label className="flex min-h-11 items-center gap-3">
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            checked={form.isCapped}
            onChange={(event) => set({ isCapped: event.target.checked })}
          />
          Cap Total Number of Redemptions (e.g. first 50 customers)
        </label>
        {form.isCapped && (
          <label className="flex items-center gap-2 ps-9">
            Max total uses:
            <NumberInput
              decimals={0}
              min={1}
              className="input w-28"
              value={form.cap}
              onChange={(text) => set({ cap: text })}
            />
            redemptions
          </label>
        )}
        <label className="flex min-h-11 items-center gap-3">
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            checked={form.active}
            onChange={(event) => set({ active: event.target.checked })}
          />
          Active (can be redeemed)
        </label>
      </Group>

      <div className="grid gap-2">
        <button
          type="submit"
          className="btn btn-primary btn-op"
          disabled={!canSave || isSaving}
          aria-busy={isSaving}
        >
          {initial.id ? "Save Coupon" : "Create Coupon"}
        </button>
        {initial.id && (
          <button
            type="button"
            className="btn btn-ghost text-danger"
            disabled={isSaving}
            onClick={() => deleteCoupon(initial.id as string)}
          >
            Delete Coupon
          </button>
        )}
      </div>
      {dialog}
    </form>
  );
}
