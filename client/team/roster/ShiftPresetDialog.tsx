/*
 * Collects the hours and label of a new shift, from a preset button or typed by hand, and hands
 * them to the caller on submit. Hours and label live in local state that is seeded once, on mount,
 * from the initial values. The chosen person stays with the caller instead: `onPerson` reports a
 * pick and `personId` brings it back, so switching person keeps what was typed. The answer of
 * `onSave` is not looked at here, so closing the dialog is the caller's job.
 */
import { useState } from "react";
import { Field, SelectField } from "../../core/forms/Field";
import { submits } from "../../core/ui/submits";
import type { Person } from "./roster";
import { SHIFT_PRESETS } from "./shift-presets";

type Props = {
  day: string;
  initialFrom?: string;
  initialTo?: string;
  initialLabel?: string;
  /** Offered where the shift was not asked for on somebody's own line. */
  people?: readonly Person[];
  personId: string;
  onPerson: (person: Person) => void;
  onSave: (from: string, to: string, label: string) => Promise<unknown>;
};

export function ShiftPresetDialog(props: Props) {
  // Defaults step in for undefined alone: a caller that passes no hours gets 10:00–18:00, while an
  // empty string would stay empty.
  const { day, initialFrom = "10:00", initialTo = "18:00", initialLabel = "Day shift" } = props;
  const [from, setFrom] = useState(initialFrom);
  const [to, setTo] = useState(initialTo);
  const [label, setLabel] = useState(initialLabel);
  const [isSaving, setIsSaving] = useState(false);

  async function save() {
    // Keeps the submit button disabled while `onSave` is awaited, so a second click can't send the
    // same shift again.
    setIsSaving(true);
    await props.onSave(from, to, label);
    setIsSaving(false);
  }

  return (
    <form className="grid gap-4" onSubmit={submits(save)}>
      <p>
        Date: <strong>{day}</strong>
      </p>
      {props.people && (
        <SelectField
          label="Team member"
          value={props.personId}
          onChange={({ target }) => {
            // The select yields an id, but the caller wants the whole person. An id that isn't in
            // the list changes nothing.
            const person = props.people?.find(({ id }) => id === target.value);
            if (person) props.onPerson(person);
          }}
          options={props.people}
        />
      )}
      <fieldset>
        <legend className="mb-1 font-semibold text-sm">Quick Presets</legend>
        <div className="grid grid-cols-2 gap-2 sm:grid-cols-3">
          {SHIFT_PRESETS.map((preset) => (
            <button
              key={preset.label}
              type="button"
              aria-pressed={label === preset.label && from === preset.from && to === preset.to}
              className="btn grid gap-0 py-2 aria-pressed:ring-2 aria-pressed:ring-brand"
              onClick={() => {
                // All three are set together because a preset shows as pressed only while its
                // label and both times match; changing one time by hand releases it.
                setFrom(preset.from);
                setTo(preset.to);
                setLabel(preset.label);
              }}
            >
              <span>
                {preset.icon} {preset.label}
              </span>
              <span className="font-normal text-muted text-xs">
                {preset.from}–{preset.to}
              </span>
            </button>
          ))}
        </div>
      </fieldset>
      <fieldset className="grid grid-cols-2 gap-3">
        <legend className="mb-1 font-semibold text-sm">Custom Timings</legend>
        <Field
          label="Start Time"
          type="time"
          required
          value={from}
          onChange={({ target }) => setFrom(target.value)}
        />
        <Field
          label="End Time"
          type="time"
          required
          value={to}
          onChange={({ target }) => setTo(target.value)}
        />
        <Field
          label="Shift Label / Notes"
          className="col-span-2"
          maxLength={100}
          placeholder="e.g. Lunch Rush, Section 1, Closing Prep"
          value={label}
          onChange={({ target }) => setLabel(target.value)}
        />
      </fieldset>
      <button type="submit" className="btn btn-primary" disabled={isSaving}>
        💾 Save Shift
      </button>
    </form>
  );
}
