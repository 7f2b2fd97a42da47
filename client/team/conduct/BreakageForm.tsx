/*
 * Collects one breakage and hands it to onSave as a record with numbers and trimmed texts. The
 * fields live in local state that survives closing, because the component stays mounted and merely
 * renders nothing. A successful save empties the texts, draws a new id and closes the form, while
 * a refused one leaves it open as it was. Typing a cost also sets the charge through
 * chargeForCost, and the charge can then be changed on its own.
 */
import { useState } from "react";
import { Field, SelectField } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import { newId } from "../../core/new-id";
import { showToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import { BREAKAGE_CATEGORIES, BREAKAGE_PAYMENT_STATUSES, chargeForCost } from "./breakages";
import type { NewBreakage } from "./queries";

type Props = {
  isOpen: boolean;
  currency: string;
  onClose: () => void;
  /**
   * Must resolve to true only when the record was stored, since the form discards the typed texts
   * on that answer.
   */
  onSave: (breakage: NewBreakage) => Promise<boolean>;
};

/**
 * Amounts are kept as text while they are typed, so an empty field stays distinct from a typed 0.
 * They become numbers in save.
 */
const EMPTY = { item: "", cost: "", charge: "", notes: "" };

/** Keeps what was typed while it is closed. */
export function BreakageForm({ isOpen, currency, onClose, onSave }: Props) {
  const [texts, setTexts] = useState(EMPTY);
  // The id is made before the first attempt and kept when saving fails, so a second try sends the
  // same id instead of posing as another breakage.
  const [id, setId] = useState(newId);
  // The initializer runs once on mount. Date, category and status are not reset after a save, so
  // the next record starts with the last choices.
  const [date, setDate] = useState(() => new Date().toISOString().slice(0, 10));
  const [category, setCategory] = useState<NewBreakage["category"]>(BREAKAGE_CATEGORIES[0].key);
  const [status, setStatus] = useState<NewBreakage["payment_status"]>(
    BREAKAGE_PAYMENT_STATUSES[0].value,
  );
  const [isSaving, setIsSaving] = useState(false);
  // Has to stay below the hooks, because React needs the same hooks in the same order whether the
  // form is open or closed.
  if (!isOpen) return null;
  // Spreads the texts of the current render, so two calls in one event would let the second undo
  // the first. That is why the cost field passes cost and charge in a single call.
  const change = (part: Partial<typeof EMPTY>) => setTexts({ ...texts, ...part });

  async function save() {
    const item = texts.item.trim();
    // Spaces alone count as empty. The submit button is disabled in that case too, and this check
    // covers a submit that doesn't come from the button.
    if (!item) return showToast("Please enter the broken item or damage description", "err");
    setIsSaving(true);
    // Empty or unreadable amounts are sent as 0, so "12.50" becomes 12.5 and "" becomes 0. Notes
    // made of spaces are sent as null.
    const isSaved = await onSave({
      id,
      incident_date: date,
      item_name: item,
      category,
      total_cost: Number(texts.cost) || 0,
      amount_charged: Number(texts.charge) || 0,
      payment_status: status,
      notes: texts.notes.trim() || null,
    });
    setIsSaving(false);
    // The form stays open with its texts and id, ready for another try.
    if (!isSaved) return;
    setTexts(EMPTY);
    // Without a new id the next breakage would be sent under the id of the one just saved.
    setId(newId());
    onClose();
  }

  return (
    <form className="card grid gap-4" onSubmit={submits(save)}>
      <header className="flex items-center justify-between gap-3">
        <h3 className="font-bold">💥 Record New Breakage / Damage</h3>
        <button type="button" className="btn btn-ghost btn-sm" onClick={onClose}>
          ✕ Cancel
        </button>
      </header>
      <Field
        label="Item Name / Incident Summary *"
        autoFocus
        placeholder="e.g. Wine glass set (6 pcs) dropped during banquet"
        value={texts.item}
        onChange={(event) => change({ item: event.target.value })}
      />
      <div className="grid gap-4 sm:grid-cols-2">
        <Field
          label="Incident Date *"
          type="date"
          required
          value={date}
          onChange={(event) => setDate(event.target.value)}
        />
        <SelectField
          label="Category"
          value={category}
          onChange={(event) => setCategory(event.target.value)}
        >
          {BREAKAGE_CATEGORIES.map(({ key, icon, label }) => (
            <option key={key} value={key}>
              {icon} {label}
            </option>
          ))}
        </SelectField>
        <label className="label">
          Total Replacement Cost ({currency})
          <NumberInput
            currency={currency}
            min={0}
            placeholder="0.00"
            value={texts.cost}
            onChange={(text) => change({ cost: text, charge: chargeForCost(text, texts) })}
          />
        </label>
        <label className="label">
          Amount to Charge Staff ({currency}) *
          <NumberInput
            currency={currency}
            min={0}
            placeholder="0.00"
            value={texts.charge}
            onChange={(text) => change({ charge: text })}
          />
        </label>
      </div>
      <SelectField
        label="Recovery / Deduction Status"
        value={status}
        onChange={(event) => setStatus(event.target.value)}
        options={BREAKAGE_PAYMENT_STATUSES}
      />
      <Field
        label="Incident Notes / Manager Comments"
        placeholder="e.g. Accidental slip while clearing Table 14; staff agreed to 50% split."
        value={texts.notes}
        onChange={(event) => change({ notes: event.target.value })}
      />
      <div className="flex flex-wrap justify-end gap-2">
        <button type="button" className="btn btn-ghost" onClick={onClose}>
          Cancel
        </button>
        <button type="submit" className="btn btn-primary" disabled={!texts.item.trim() || isSaving}>
          {isSaving ? "Recording..." : "✓ Confirm & Save Breakage"}
        </button>
      </div>
    </form>
  );
}
