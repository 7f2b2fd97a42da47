type Props<T> = {
  options: readonly { value: T; label: string }[];
  value: T;
  onChange: (value: T) => void;
  label: string;
};

export function SegmentedButtons<T extends string | number | boolean>({
  options,
  value,
  onChange,
  label,
}: Props<T>) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div role="group" aria-label={label} className="flex flex-wrap gap-2">
      {options.map((option) => {
        const isChosen = option.value === value;
        return (
          <button
            key={String(option.value)}
            type="button"
            className={`btn btn-sm ${isChosen ? "btn-primary" : "btn-secondary"}`}
            aria-pressed={isChosen}
            onClick={() => onChange(option.value)}
          >
            {option.label}
          </button>
        );
      })}
    </div>
  );
}
