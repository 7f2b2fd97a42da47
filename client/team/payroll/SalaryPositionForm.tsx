/*
 * Shows a dialog that creates a salary position, or edits the one passed as positionToEdit.
 * Everything typed lives in one draft object: draftOf fills it from the stored record or from
 * defaults, the inputs alter it through change, and rowOf turns it back into database columns for
 * saveRow. Numbers typed into the boxes stay text until rowOf or typedAllowance converts them, so
 * a box may be empty while somebody edits. After a successful save onSuccess runs before onClose;
 * after an error the dialog stays open with the draft intact.
 */
import { useId, useState } from "react";
import { NumberInput } from "../../core/forms/NumberInput";
import { useRowForm } from "../../core/forms/row-form";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import type { SalaryPosition } from "./records";

/**
 * The text of each option is also what gets stored, because the options carry no separate value.
 * Rewording an entry changes what new rows hold, and "Kitchen" has to match the default in
 * draftOf.
 */
const STAFF_DEPARTMENTS = [
  ...["Kitchen", "Floor / Service", "Bar", "Cash & Billing", "Management", "Delivery"],
  ...["Stewarding & Cleanliness", "Logistics & Store", "Other"],
];
/**
 * Only suggestions for the datalist; the name box accepts other text as well.
 */
const ALLOWANCE_NAMES = [
  ...["Housing Allowance", "Transport Allowance", "Duty Meal Allowance"],
  ...["Uniform & Grooming Allowance", "Special Role Allowance", "Shift / Night Allowance"],
  "Fuel & Mobile Allowance",
];
const PAY_TYPES = [
  { value: "monthly", label: "Monthly Fixed" },
  { value: "hourly", label: "Hourly Rate" },
  { value: "daily", label: "Daily Wage" },
];

type Allowance = { name: string; amount: number; is_taxable: true };

/**
 * Builds the starting draft. The ?? operator falls back only on null or undefined, so a stored
 * base pay of 0 opens as "0", while a new position opens with "25000". The last two fields belong
 * to the input row for the next allowance and start empty even when editing.
 */
const draftOf = (position?: SalaryPosition) => ({
  title: position?.title ?? "",
  department: position?.department ?? "Kitchen",
  payType: position?.pay_type ?? "monthly",
  basePay: String(position?.base_pay ?? 25_000),
  daysPerWeek: String(position?.working_days_per_week ?? 6),
  dailyHours: String(position?.daily_working_hours ?? 8),
  hasOvertime: position?.overtime_eligible ?? true,
  multiplier: String(position?.overtime_rate_multiplier ?? 1.5),
  allowances: (position?.allowances ?? []) as Allowance[],
  notes: position?.notes ?? "",
  newName: "",
  newAmount: "",
});
type Draft = ReturnType<typeof draftOf>;
/**
 * Keys of Draft whose value is a string, which leaves out hasOvertime and allowances. This keeps
 * field and number from being bound to something a text box can't hold.
 */
type TextField = { [Key in keyof Draft]: Draft[Key] extends string ? Key : never }[keyof Draft];

/** What is typed in the row for a new allowance, once it is one. */
const typedAllowance = ({ newName, newAmount }: Draft): Allowance[] =>
  newName.trim() && Number(newAmount) > 0
    ? [{ name: newName.trim(), amount: Number(newAmount), is_taxable: true }]
    : [];

/**
 * Converts the draft into columns. Because || also replaces 0 and NaN, an emptied days box gives
 * Number("") = 0 and is saved as 6, whereas an emptied base pay is saved as 0. A valid allowance
 * still standing in the input row is included, so it isn't lost when the user saves without
 * pressing Add. Blank notes become null.
 */
const rowOf = (draft: Draft) => ({
  title: draft.title.trim(),
  department: draft.department,
  pay_type: draft.payType,
  base_pay: Number(draft.basePay) || 0,
  working_days_per_week: Number(draft.daysPerWeek) || 6,
  daily_working_hours: Number(draft.dailyHours) || 8,
  overtime_eligible: draft.hasOvertime,
  overtime_rate_multiplier: Number(draft.multiplier) || 1.5,
  allowances: [...draft.allowances, ...typedAllowance(draft)],
  notes: draft.notes.trim() || null,
});

type Props = {
  open: boolean;
  onClose: () => void;
  onSuccess: () => unknown;
  restaurant: Restaurant;
  /**
   * When this is missing, the form creates a position.
   */
  positionToEdit?: SalaryPosition;
  /** How many people have the position, and a pay of their own beside it. */
  ownPays: number;
};

/** A job and its pay, on which payroll falls back for everybody who has it. */
export function SalaryPositionForm(props: Props) {
  const { open, onClose, onSuccess, restaurant, positionToEdit } = props;
  // The initializer runs on mount only. A different positionToEdit given to a mounted form doesn't
  // refill the draft.
  const [draft, setDraft] = useState(() => draftOf(positionToEdit));
  const [isSaving, setIsSaving] = useState(false);
  const saveRow = useRowForm("salary_positions", positionToEdit, rowOf(draft), [
    ["pay_type", "base_pay"],
  ]);
  // The confirm button sits in the footer, outside the form element, and refers to the form by
  // this id.
  const formId = useId();
  const namesId = useId();
  // Merges into the latest state, not the rendered one, so several changes before the next render
  // don't overwrite each other.
  const change = (fields: Partial<Draft>) => setDraft((old) => ({ ...old, ...fields }));
  // Props for a native control. Attributes written after the spread win, as className does on the
  // allowance name box.
  const field = (name: TextField) => ({
    className: "input",
    value: draft[name],
    onChange: ({ target }: { target: { value: string } }) => change({ [name]: target.value }),
  });
  const number = (name: TextField) => ({
    value: draft[name],
    onChange: (text: string) => change({ [name]: text }),
  });

  function addAllowance() {
    const added = typedAllowance(draft);
    if (added.length === 0) {
      return showToast("Please enter a valid allowance name and amount", "err");
    }
    // Both boxes must be emptied in the same update: rowOf also counts what stands in them, so a
    // leftover would be saved a second time.
    change({ allowances: [...draft.allowances, ...added], newName: "", newAmount: "" });
  }

  async function save() {
    // The browser's required check accepts a title made of spaces, hence the test on the trimmed
    // text.
    if (!draft.title.trim()) return showToast("Position title is required", "err");
    setIsSaving(true);
    const { error } = await saveRow({ restaurant_id: restaurant.id });
    // Comes before the error check so that the button works again after a failed save.
    setIsSaving(false);
    if (error) return showToast(`Failed to save position: ${error.message}`, "err");
    showToast(`Position "${draft.title}" ${positionToEdit ? "updated" : "created"}`);
    onSuccess();
    onClose();
  }

  // Sums the allowances already in the list; one still in the input row joins after Add. Number()
  // keeps this an addition even if a stored amount arrives as text, since draftOf casts the list
  // without converting it. Amounts of 2000 and 500 give 2500.
  const total = draft.allowances.reduce((sum, { amount }) => sum + Number(amount), 0);
  // Removing an allowance compares object identity, not names, so of two entries called "Transport
  // Allowance" only the clicked one goes.
  return (
    <Modal
      open={open}
      onClose={onClose}
      wide
      title={
        positionToEdit ? `Edit Position: ${positionToEdit.title}` : "➕ Add Custom Salary Position"
      }
      footer={
        <CancelOrConfirm onCancel={onClose} form={formId} disabled={isSaving}>
          {isSaving ? "Saving..." : positionToEdit ? "Save Changes" : "Create Position"}
        </CancelOrConfirm>
      }
    >
      <form id={formId} className="grid gap-4 py-2" onSubmit={submits(save)}>
        <div className="grid gap-4 sm:grid-cols-2">
          <label className="label">
            Position / Job Title *
            <input
              {...field("title")}
              required
              placeholder="e.g. Sous Chef, Barista, Floor Captain"
            />
          </label>
          <label className="label">
            Department *
            <select {...field("department")}>
              {STAFF_DEPARTMENTS.map((department) => (
                <option key={department}>{department}</option>
              ))}
            </select>
          </label>
          <label className="label">
            Pay Type
            <select {...field("payType")}>
              {PAY_TYPES.map(({ value, label }) => (
                <option key={value} value={value}>
                  {label}
                </option>
              ))}
            </select>
          </label>
          <label className="label">
            Base Pay ({restaurant.currency}) *
            <NumberInput {...number("basePay")} min={0} currency={restaurant.currency} />
          </label>
          <label className="label">
            Standard Days / Week
            <NumberInput {...number("daysPerWeek")} min={1} max={7} decimals={0} />
          </label>
          <label className="label">
            Daily Hours
            <NumberInput {...number("dailyHours")} min={1} max={24} decimals={0} />
          </label>
          <div className="label">
            Overtime Eligible
            <label className="flex min-h-11 items-center gap-3 font-normal">
              <input
                type="checkbox"
                className="checkbox checkbox-primary"
                checked={draft.hasOvertime}
                onChange={({ target }) => change({ hasOvertime: target.checked })}
              />
              Eligible for OT pay
            </label>
          </div>
          <label className="label">
            OT Rate Multiplier
            <NumberInput {...number("multiplier")} min={1} max={3} disabled={!draft.hasOvertime} />
          </label>
        </div>

        {props.ownPays > 0 && (
          <p className="tone-info rounded-xl p-3 text-sm">
            {`${props.ownPays} staff profile(s) with this position keep the pay and hours that stand there. Change them under Staff Profiles.`}
          </p>
        )}
        <fieldset className="grid gap-3 rounded-xl border border-line p-4">
          <legend className="px-1 font-bold">Standard Allowances ({restaurant.currency})</legend>
          <p className="text-muted">
            Total Allowances: {restaurant.currency} {total}
          </p>
          {draft.allowances.map((allowance, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same name may stand there twice
            <div key={place} className="flex flex-wrap items-center gap-3">
              <span className="min-w-0 flex-1">🏷️ {allowance.name}</span>
              <b>
                {restaurant.currency} {allowance.amount}
              </b>
              <button
                type="button"
                className="btn btn-sm"
                title="Remove"
                aria-label={`Remove ${allowance.name}`}
                onClick={() =>
                  change({ allowances: draft.allowances.filter((other) => other !== allowance) })
                }
              >
                ✕
              </button>
            </div>
          ))}
          <div className="flex flex-wrap gap-3">
            <input
              {...field("newName")}
              className="input min-w-0 flex-[2_1_12rem]"
              aria-label="Allowance name"
              placeholder="Allowance name (e.g. Housing, Transport, Meal)"
              list={namesId}
            />
            <datalist id={namesId}>
              {ALLOWANCE_NAMES.map((name) => (
                <option key={name} value={name} />
              ))}
            </datalist>
            <NumberInput
              {...number("newAmount")}
              className="input min-w-0 flex-[1_1_6rem]"
              aria-label="Allowance amount"
              placeholder="Amount"
              min={0}
              currency={restaurant.currency}
            />
            <button type="button" className="btn" onClick={addAllowance}>
              + Add
            </button>
          </div>
        </fieldset>

        <label className="label">
          Notes / Job Responsibilities
          <textarea
            {...field("notes")}
            rows={2}
            placeholder="Brief requirements, responsibilities, or shift specifics..."
          />
        </label>
      </form>
    </Modal>
  );
}
