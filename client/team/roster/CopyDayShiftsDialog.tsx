/*
 * Lets a manager tick the days that shall receive a copy of one day's shifts. The ticked days are
 * held here as date keys, and submitting hands them to onCopy, which does the actual copying. The
 * source day is left out of the choices, so a day can't be copied onto itself.
 */
import { useState } from "react";
import { submits } from "../../core/ui/submits";
import { addDaysToDateKey } from "../../core/venue-time";
import { formatDay } from "./shift-time";

type Props = {
  sourceDay: string;
  days: readonly string[];
  shiftsCount: number;
  onCopy: (days: string[]) => Promise<unknown>;
};

export function CopyDayShiftsDialog({ sourceDay, days, shiftsCount, onCopy }: Props) {
  // The day after the source is ticked at first, but only if it is among the offered days. With
  // Monday to Sunday on offer, Wednesday starts with Thursday ticked; Sunday starts with nothing,
  // and the button stays disabled until a day is chosen.
  const [chosen, setChosen] = useState(() =>
    days.filter((day) => day === addDaysToDateKey(sourceDay, 1)),
  );
  const [isCopying, setIsCopying] = useState(false);

  // The flag goes up before the wait and disables the button, so a second press can't copy the
  // same shifts twice.
  async function copy() {
    setIsCopying(true);
    await onCopy(chosen);
    setIsCopying(false);
  }

  return (
    <form className="grid gap-4" onSubmit={submits(copy)}>
      <p>
        Copy all <strong>{shiftsCount}</strong> shifts from <strong>{sourceDay}</strong> to the
        selected day(s):
      </p>
      <div className="grid gap-2 sm:grid-cols-2">
        {days
          .filter((day) => day !== sourceDay)
          .map((day) => (
            <label
              key={day}
              className="flex cursor-pointer items-center gap-3 rounded-xl border border-line px-3 py-2 has-checked:border-brand has-checked:bg-brand-soft"
            >
              <input
                type="checkbox"
                className="checkbox checkbox-primary"
                checked={chosen.includes(day)}
                onChange={({ target }) =>
                  setChosen(
                    target.checked ? [...chosen, day] : chosen.filter((other) => other !== day),
                  )
                }
              />
              {formatDay(day, "EEE d MMM")}
            </label>
          ))}
      </div>
      <button type="submit" className="btn btn-primary" disabled={chosen.length === 0 || isCopying}>
        Copy to Selected Days
      </button>
    </form>
  );
}
