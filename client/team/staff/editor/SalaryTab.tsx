/*
 * Edits employment dates, pay, working hours and identity numbers of a staff draft. Choosing a
 * salary position copies its terms into the draft through `withPosition`, after which each copied
 * value can still be changed by hand. The tab keeps no state; it looks up the chosen position on
 * each render to word the caption of the base pay.
 */
import { SelectField } from "../../../core/forms/Field";
import { SegmentedButtons } from "../../../core/ui/SegmentedButtons";
import { type SalaryPosition, withPosition } from "./draft";
import { type DraftProps, FormBox, NumberDraftField, SelectDraftField, TextField } from "./fields";

/**
 * Pairs of stored value and caption; the first part has to be a value that `draft.nationality`
 * accepts.
 */
const NATIONALITIES = [
  ["citizen", "Citizen / Resident"],
  ["expat", "Expatriate / Foreign Worker"],
  ["pr", "Permanent Resident"],
] as const;
/**
 * The draft knows only these two ways of pay. A position paid by the day has no button of its own
 * and appears here as monthly.
 */
const PAY_TYPES = [
  { value: "monthly", label: "Monthly Salary" },
  { value: "hourly", label: "Hourly Rate" },
] as const;

/**
 * `currency` is only printed, in the options and the pay caption; no amount is converted with it.
 */
type Props = DraftProps & { positions: readonly SalaryPosition[]; currency: string };

/**
 * `form` collects what is left, `draft` and `onChange`, so that it can be spread into each field
 * while `positions` and `currency` stay out of them.
 */
export function SalaryTab({ positions, currency, ...form }: Props) {
  const { draft, onChange } = form;
  // Undefined when no position is assigned, and also when the stored id is not in `positions`; the
  // caption then depends on `payType` alone.
  const position = positions.find(({ id }) => id === draft.positionId);
  // `withPosition` turns "daily" into a `payType` of "monthly", so the day can be recognised only
  // from the position itself. A position with `pay_type` "daily" gives "/ day"; pressing Hourly
  // Rate afterwards sets `payType` to "hourly" and the caption becomes "/ hour".
  const isDaily = position?.pay_type === "daily" && draft.payType !== "hourly";
  const unit = draft.payType === "hourly" ? "hour" : isDaily ? "day" : "month";

  // The empty option matches no position, so `withPosition` gets undefined and clears only
  // `positionId`: pay and hours stay as typed. Picking a real position overwrites pay, pay type,
  // hours, days and both overtime values at once. The number fields hand over text, which
  // `payrollRows` turns into numbers, whereas the overtime checkbox writes a boolean and so has
  // its own `input`.
  return (
    <div className="grid gap-4">
      <FormBox title="📅 Employment Timeline">
        <div className="grid gap-4 sm:grid-cols-2">
          <TextField
            {...form}
            field="joining_date"
            type="date"
            label="Starting Date (Joining Date) *"
            hint="Used to automatically prorate salary if the employee joins mid-period."
          />
          <TextField
            {...form}
            field="resignation_date"
            type="date"
            label="Resignation / Relieving Date (Optional)"
            hint="Leave blank if currently employed. If set, proration stops on this date."
          />
        </div>
      </FormBox>
      <FormBox title="💰 Salary Position & Base Remuneration">
        <SelectField
          label="Assigned Salary Position / Band"
          value={draft.positionId ?? ""}
          onChange={({ target }) =>
            onChange(withPosition(positions.find(({ id }) => id === target.value)))
          }
        >
          <option value="">-- No Position Assigned (Custom Pay) --</option>
          {positions.map((entry) => (
            <option key={entry.id} value={entry.id}>
              {entry.title} ({entry.department}) — {currency} {entry.base_pay} / {entry.pay_type}
            </option>
          ))}
        </SelectField>
        <div className="grid gap-4 sm:grid-cols-2">
          <div className="label">
            Pay Type
            <SegmentedButtons
              label="Pay Type"
              options={PAY_TYPES}
              value={draft.payType}
              onChange={(payType) => onChange({ payType })}
            />
          </div>
          <NumberDraftField
            {...form}
            field="basePay"
            currency={currency}
            min={0}
            label={`Base Pay Amount (${currency}) / ${unit}`}
          />
          <NumberDraftField
            {...form}
            field="daily_working_hours"
            min={0}
            max={24}
            label="Daily Working Hours"
            hint="Standard shift length (e.g. 8.0)"
          />
          <NumberDraftField
            {...form}
            field="working_days_per_week"
            min={0}
            max={7}
            label="Working Days / Week"
            hint="e.g. 6.0 days per week"
          />
          <NumberDraftField
            {...form}
            field="overtime_multiplier"
            min={0}
            label="Overtime Multiplier"
            hint="e.g. 1.5x regular wage"
          />
          <label className="flex items-start gap-3">
            <input
              type="checkbox"
              className="checkbox checkbox-primary"
              checked={draft.overtime_eligible}
              onChange={(event) => onChange({ overtime_eligible: event.target.checked })}
            />
            <span>
              <span className="font-semibold">Eligible for Overtime Compensation</span>
              <span className="block text-muted text-sm">
                If enabled, punch-in hours exceeding scheduled daily hours automatically yield OT
                pay.
              </span>
            </span>
          </label>
        </div>
      </FormBox>
      <FormBox title="🆔 National & Tax Identifiers (for Compliance & EPF/WPS)">
        <div className="grid gap-4 sm:grid-cols-2">
          <SelectDraftField
            {...form}
            field="nationality"
            label="Nationality Classification"
            options={NATIONALITIES}
          />
          <TextField
            {...form}
            field="national_id_number"
            label="National ID Number (Aadhaar / Emirates ID / NRIC / NIC)"
          />
          <TextField {...form} field="tax_id_number" label="Tax ID Number (PAN / TIN / IRD)" />
          <TextField
            {...form}
            field="social_security_number"
            label="Social Security / EPF / Pension No (UAN / GPSSA / KWSP)"
          />
        </div>
      </FormBox>
    </div>
  );
}
