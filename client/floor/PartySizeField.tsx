/*
 * Lets staff set the size of a party with step buttons, a number field or ready-made choices. The
 * caller holds the value, and all three ways pass through `set`, which runs the count through
 * `clampCount` before it reports it.
 */
import { clampCount } from "./seating/seating";

/**
 * `choices` aren't compared with `most` here; a choice above it is shown and goes through
 * `clampCount` like any other count.
 */
type Props = {
  label: string;
  value: number;
  most: number;
  onChange: (value: number) => void;
  choices: readonly number[];
  choiceLabel: (count: number) => string;
};

/** How many they are: by step, by number or with one tap. */
export function PartySizeField({ label, value, most, onChange, choices, choiceLabel }: Props) {
  // The step buttons are never disabled, so at 1 the minus button passes 0, and at `most` the plus
  // button passes one too many. An emptied field passes 0 as well, since `Number("")` is 0, and
  // `min` and `max` don't stop typed numbers.
  const set = (count: number) => onChange(clampCount(count, most));
  return (
    <fieldset className="grid gap-2">
      <legend className="label mb-1.5">{label}</legend>
      <div className="flex items-center gap-2">
        <button
          type="button"
          className="btn size-12 p-0 text-2xl"
          aria-label="One guest fewer"
          onClick={() => set(value - 1)}
        >
          −
        </button>
        <input
          type="number"
          inputMode="numeric"
          min={1}
          max={most}
          aria-label={label}
          className="input w-20 text-center font-extrabold text-2xl"
          value={value}
          onFocus={(event) => event.target.select()}
          onChange={(event) => set(Number(event.target.value))}
        />
        <button
          type="button"
          className="btn size-12 p-0 text-2xl"
          aria-label="One guest more"
          onClick={() => set(value + 1)}
        >
          +
        </button>
      </div>
      <div className="flex flex-wrap gap-2">
        {choices.map((count) => (
          <button
            key={count}
            type="button"
            className={`btn btn-sm ${count === value ? "btn-primary" : ""}`}
            aria-pressed={count === value}
            onClick={() => set(count)}
          >
            {choiceLabel(count)}
          </button>
        ))}
      </div>
    </fieldset>
  );
}
