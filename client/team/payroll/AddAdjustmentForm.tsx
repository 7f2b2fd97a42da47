/*
 * Lets somebody enter a manual earning or deduction for a payslip. The draft lives with the caller
 * and comes back through onChange at each edit, so the caller can also turn a half-filled form
 * into a line with adjustmentOf. The button runs the same conversion, but asks for a reason as
 * well before it hands the line on.
 */
import { Field, SelectField } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import { showToast } from "../../core/toast";
import type { Adjustment } from "./adjustments";

/**
 * The amount stays text while it is being typed and becomes a number in adjustmentOf.
 */
type Draft = { title: string; type: Adjustment["type"]; amount: string; reason: string };
export const NO_DRAFT: Draft = { title: "", type: "earning", amount: "", reason: "" };

/** The line that a half-filled form stands for; nothing without a title and an amount. */
export function adjustmentOf({ title, type, amount, reason }: Draft): Adjustment | undefined {
  // Number("") is 0 and Number("abc") is NaN. Neither is greater than 0, and the negated form
  // catches both, where a test for <= 0 would let NaN through.
  if (!title.trim() || !(Number(amount) > 0)) return undefined;
  // The amount is always positive, and the type says whether it adds or deducts. The default
  // comment serves callers that convert a draft without a reason; the form's own button doesn't
  // get that far.
  return {
    title: title.trim(),
    amount: Number(amount),
    type,
    comment: reason.trim() || "Manual payroll adjustment",
  };
}

type Props = {
  draft: Draft;
  onChange: (draft: Draft) => void;
  currency: string;
  onCancel: () => void;
  onAdd: (line: Adjustment) => void;
};

export function AddAdjustmentForm({ draft, onChange, currency, onCancel, onAdd }: Props) {
  const { title, type, amount, reason } = draft;
  // Merges one field into the whole draft, because the caller replaces its draft with what it
  // gets.
  const change = (field: Partial<Draft>) => onChange({ ...draft, ...field });

  function add() {
    // Once the title has passed, an undefined line can only mean a bad amount, so the order of the
    // checks picks the right message. The button is disabled for empty fields but not for ones
    // holding just spaces; those are caught here.
    const line = adjustmentOf(draft);
    if (!title.trim()) showToast("Please enter adjustment title / position name", "err");
    else if (!line) showToast("Please enter a valid positive amount", "err");
    else if (!reason.trim()) {
      showToast("A comment / reason is mandatory for manual adjustments", "err");
    } else onAdd(line);
  }

  return (
    <fieldset className="grid gap-3 rounded-xl border border-line p-4">
      <legend className="px-1 font-bold">Add Manual Custom Position</legend>
      <div className="grid gap-3 sm:grid-cols-3">
        <Field
          label="Position Title *"
          placeholder="e.g. Festival Bonus, Broken Plate Fee"
          value={title}
          onChange={({ target }) => change({ title: target.value })}
        />
        <SelectField
          label="Type"
          value={type}
          onChange={({ target }) => change({ type: target.value })}
        >
          <option value="earning">Addition / Earning (+)</option>
          <option value="deduction">Deduction (-)</option>
        </SelectField>
        <label className="label">
          Amount ({currency}) *
          <NumberInput
            currency={currency}
            min={0}
            placeholder="0.00"
            value={amount}
            onChange={(text) => change({ amount: text })}
          />
        </label>
      </div>
      <Field
        label="Reason / Comment (Mandatory) *"
        placeholder="Explain why this adjustment is made (required for audit)..."
        value={reason}
        onChange={({ target }) => change({ reason: target.value })}
      />
      <div className="flex justify-end gap-2">
        <button type="button" className="btn" onClick={onCancel}>
          Cancel
        </button>
        <button
          type="button"
          className="btn btn-primary"
          disabled={!title || !amount || !reason}
          onClick={add}
        >
          Confirm & Add Item
        </button>
      </div>
    </fieldset>
  );
}
