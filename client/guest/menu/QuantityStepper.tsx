/**
 * Draws minus and plus around a quantity that the caller holds, and reports each step through
 * onChange.
 */
type Props = { value: number; most?: number; onChange: (value: number) => void };

/** How many of a dish: one at least. */
export function QuantityStepper({ value, most, onChange }: Props) {
  // Both ends are tested for equality, so value has to lie between 1 and most from the start.
  // Without most, plus is never disabled.
  return (
    <div className="flex items-center">
      <button
        type="button"
        className="btn size-11 p-0 text-2xl"
        aria-label="Decrease quantity"
        disabled={value === 1}
        onClick={() => onChange(value - 1)}
      >
        −
      </button>
      <output className="min-w-9 text-center font-extrabold text-xl">{value}</output>
      <button
        type="button"
        className="btn size-11 p-0 text-2xl"
        aria-label="Increase quantity"
        disabled={value === most}
        onClick={() => onChange(value + 1)}
      >
        +
      </button>
    </div>
  );
}
