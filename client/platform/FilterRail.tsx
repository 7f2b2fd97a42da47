type Props<Id extends string> = {
  label: string;
  options: readonly { id: Id; label: string }[];
  value: Id;
  onChange: (id: Id) => void;
};

/** Filters in one row, which scrolls where there is no room for all. */
export function FilterRail<Id extends string>({ label, options, value, onChange }: Props<Id>) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div role="group" aria-label={label} className="kv-pill-rail kv-pill-rail-md-wrap min-w-0">
      {options.map((option) => (
        <button
          key={option.id}
          type="button"
          aria-pressed={option.id === value}
          className={`btn btn-sm ${option.id === value ? "btn-primary" : ""}`}
          onClick={() => onChange(option.id)}
        >
          {option.label}
        </button>
      ))}
    </div>
  );
}
