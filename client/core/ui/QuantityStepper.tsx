type Props = {
  value: number;
  onChange: (value: number) => void;
  min?: number;
  max?: number;
  label: string;
};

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
      {/* Small terminals have no font with the full-width sign, so an ordinary plus is drawn over it. */}
      <button
        type="button"
        className="btn size-11 gap-0 p-0 [font-size:0] before:text-2xl before:content-['+']"
        aria-label={`Increase ${label}`}
        onClick={() => onChange(Math.min(max, value + 1))}
      >
        ＋
      </button>
    </div>
  );
}
