/*
 * Edits the times and the label of one shift, and also offers to duplicate or remove it. The
 * fields hold clock times in the venue's timezone; they are turned back into instants from the
 * shift's own start day, so the date can't be changed here. The form builds the write but leaves
 * running it to onSave.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { type Saved, useRowForm } from "../../core/forms/row-form";
import { Icon } from "../../core/ui/Icon";
import { submits } from "../../core/ui/submits";
import { formatVenueDateTime, formatVenueTime } from "../../core/venue-time";
import type { Shift } from "./roster";
import { asColumns, clockText, minutesOfClock, shiftTimesToInstants, startDay } from "./shift-time";

type Props = {
  shift: Shift;
  timezone: string;
  /**
   * Receives the write as a function, not its result: nothing is saved unless the caller calls it.
   */
  onSave: (write: () => Promise<Saved>) => Promise<unknown>;
  onDelete: () => Promise<unknown>;
  onDuplicate: () => Promise<unknown>;
};

export function ShiftEditDialog({ shift, timezone, onSave, onDelete, onDuplicate }: Props) {
  // The shift is read into the fields on mounting only. To show another shift, the dialog must be
  // mounted anew, for instance by a key.
  const [from, setFrom] = useState(() => formatVenueTime(shift.starts_at, timezone));
  const [to, setTo] = useState(() => formatVenueTime(shift.ends_at, timezone));
  const [label, setLabel] = useState(shift.label ?? "");
  const [isSaving, setIsSaving] = useState(false);
  // A time that is being typed may be empty for a moment.
  const hours =
    from && to && asColumns(shiftTimesToInstants(startDay(shift, timezone), from, to, timezone));
  // While a time is empty, the row carries just the label and no broken instants. A label of
  // nothing but spaces is stored as null.
  const row = { ...(hours || {}), label: label.trim() || null };
  const saveRow = useRowForm("shifts", shift, row, [["starts_at", "ends_at"]]);

  // Saving, duplicating and removing share this flag, so while one runs the other two can't be
  // started.
  async function run(action: () => Promise<unknown>) {
    setIsSaving(true);
    await action();
    setIsSaving(false);
  }

  return (
    <form className="grid gap-4" onSubmit={submits(() => run(() => onSave(saveRow)))}>
      <p>
        Date: <strong>{formatVenueDateTime(shift.starts_at, timezone, "EEEE, d MMMM yyyy")}</strong>
      </p>
      <div className="grid gap-3 sm:grid-cols-2">
        <TimeField label="Start Time" value={from} onChange={setFrom} />
        <TimeField label="End Time" value={to} onChange={setTo} />
      </div>
      <Field
        label="Label"
        maxLength={100}
        placeholder="e.g. Lunch Shift, Evening Grill"
        value={label}
        onChange={({ target }) => setLabel(target.value)}
      />
      <button type="submit" className="btn btn-primary" disabled={isSaving}>
        Save Changes
      </button>
      <div className="grid grid-cols-2 gap-3">
        <button
          type="button"
          className="btn"
          title="Duplicate to tomorrow"
          disabled={isSaving}
          onClick={() => run(onDuplicate)}
        >
          <Icon name="copy" size={16} /> Duplicate to Tomorrow
        </button>
        <button
          type="button"
          className="btn btn-danger"
          disabled={isSaving}
          onClick={() => run(onDelete)}
        >
          🗑 Remove Shift
        </button>
      </div>
    </form>
  );
}

type FieldProps = { label: string; value: string; onChange: (time: string) => void };

function TimeField({ label, value, onChange }: FieldProps) {
  // Steps through minutes of the day: 14:00 is 840, less 30 is 810, so 13:30. The sum isn't
  // limited here, so clockText has to cope with values outside the day: 23:45 plus 30 gives 1455.
  // An empty field has nothing to count from, so the button is disabled.
  const step = (minutes: number) => (
    <button
      type="button"
      className="btn btn-sm"
      aria-label={`${label} ${minutes < 0 ? "−" : "+"}30m`}
      disabled={!value}
      onClick={() => onChange(clockText(minutesOfClock(value) + minutes))}
    >
      {minutes < 0 ? "−" : "+"}30m
    </button>
  );
  // Typing and stepping both report through onChange, so the parent holds the single value.
  return (
    <div className="grid gap-2">
      <Field
        label={label}
        type="time"
        required
        value={value}
        onChange={({ target }) => onChange(target.value)}
      />
      <div className="grid grid-cols-2 gap-2">
        {step(-30)}
        {step(30)}
      </div>
    </div>
  );
}
