/*
 * Steps a number by one; the caller holds it, takes each result from `onChange` and hands it back
 * as `value`.
 */
import { PlusSign } from "./PlusSign";

type Props = {
  value: number;
  onChange: (value: number) => void;
  min?: number;
  max?: number;
  /**
   * Also completes the buttons' spoken names, as in "Increase" plus the label.
   */
  label: string;
};

/**
 * Each button checks only its own limit, and still calls `onChange` there: at 99, plus answers 99
 * again. A `value` of 120 is shown as it is; minus gives 119, plus 99.
 */
export function QuantityStepper({ value, onChange, min = 1, max = 99, label }: Props) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div role="group" aria-label={label} className="inline-flex items-center gap-1">
      <button
        type="button"
        className="btn size-11 p-0 text-2xl"
        aria-label={`Decrease ${label}`}
        onClick={() => onChange(Math.max(min, value - 1))}
      >
        −
      </button>
      <output aria-live="polite" className="min-w-11 text-center font-extrabold text-2xl">
        {value}
      </output>
      <button
        type="button"
        className="btn size-11 p-0 text-2xl"
        aria-label={`Increase ${label}`}
        onClick={() => onChange(Math.min(max, value + 1))}
      >
        <PlusSign />
      </button>
    </div>
  );
}
