type Props = { value: number; onChange: (value: number) => void; label: string };

/** People on chairs that are brought along. */
export function ExtraGuests({ value, onChange, label }: Props) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div role="group" aria-label={label} className="flex items-center gap-1">
      <button
        type="button"
        className="btn size-11 p-0 text-xl"
        aria-label="One extra person fewer"
        disabled={value === 0}
        onClick={() => onChange(value - 1)}
      >
        −
      </button>
      <output className="min-w-10 text-center font-extrabold text-xl">{value}</output>
      <button
        type="button"
        className="btn size-11 p-0 text-xl"
        aria-label="One extra person more"
        onClick={() => onChange(value + 1)}
      >
        +
      </button>
    </div>
  );
}
