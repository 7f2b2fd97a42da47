/*
 * A row of buttons of which the one that equals `value` is shown as pressed. The choice is held by
 * the caller: a press only reports the option's value, and the look changes when a new `value`
 * comes back.
 */
import { Icon } from "./Icon";

type Props<T> = {
  options: readonly { value: T; label: string; icon?: string }[];
  value: T;
  onChange: (value: T) => void;
  label: string;
  /** All in one row of equal widths, for short labels. */
  isOneRow?: boolean;
};

export function SegmentedButtons<T extends string | number | boolean>({
  options,
  value,
  onChange,
  label,
  isOneRow,
}: Props<T>) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div
      role="group"
      aria-label={label}
      className={isOneRow ? "grid auto-cols-fr grid-flow-col gap-1" : "flex flex-wrap gap-2"}
    >
      {options.map((option) => {
        // Compared strictly, so a value that is not among the options leaves all of them
        // unpressed.
        const isChosen = option.value === value;
        return (
          <button
            key={String(option.value)}
            type="button"
            className={`btn btn-sm ${isOneRow ? "px-0" : ""} ${isChosen ? "btn-primary" : "btn-secondary"}`}
            aria-pressed={isChosen}
            onClick={() => onChange(option.value)}
          >
            {option.icon && <Icon name={option.icon} size={18} />}
            {option.label}
          </button>
        );
      })}
    </div>
  );
}
