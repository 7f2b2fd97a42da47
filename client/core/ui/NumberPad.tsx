import { pressKey } from "./number-pad";

type Props = { value: string; onChange: (value: string) => void; decimal?: boolean };

export function NumberPad({ value, onChange, decimal = true }: Props) {
  const keys = ["7", "8", "9", "4", "5", "6", "1", "2", "3", decimal ? "." : "C", "0", "⌫"];
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div role="group" aria-label="Number pad" className="grid grid-cols-3 gap-2">
      {keys.map((key) => (
        <button
          key={key}
          type="button"
          className="btn min-h-14 font-bold text-2xl"
          onClick={() => onChange(pressKey(value, key, decimal))}
        >
          {key}
        </button>
      ))}
    </div>
  );
}
