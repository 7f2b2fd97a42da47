/**
 * Shows a number between a minus and a plus button. It holds no state: a tap passes `value` ± 1 to
 * `onChange`, and the caller must pass the new value back. Minus stops at `least`; plus has no
 * upper limit.
 */
type Props = {
  name: string;
  value: number;
  disabled?: boolean;
  least?: number;
  onChange: (value: number) => void;
};

export const Stepper = ({ name, value, disabled, least = 0, onChange }: Props) => (
  <div className="flex items-center">
    <button
      type="button"
      className="btn p-0 text-2xl"
      aria-label={`Decrease ${name}`}
      disabled={disabled || value <= least}
      onClick={() => onChange(value - 1)}
    >
      −
    </button>
    <output className="min-w-9 text-center font-extrabold text-lg">{value}</output>
    <button
      type="button"
      className="btn p-0 text-2xl"
      aria-label={`Increase ${name}`}
      disabled={disabled}
      onClick={() => onChange(value + 1)}
    >
      +
    </button>
  </div>
);
