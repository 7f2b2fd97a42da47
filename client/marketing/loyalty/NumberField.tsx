import { type ReactNode, useState } from "react";

type Range = { fallback: number; min: number; max?: number; isWhole?: boolean };

/** What was typed, made to fit: nothing, a word and 0 become the fallback. */
export function readNumber(text: string, { fallback, min, max = Infinity, isWhole }: Range) {
  const number = isWhole ? Number.parseInt(text, 10) : Number(text);
  return Math.min(max, Math.max(min, number || fallback));
}

type Props = {
  label: ReactNode;
  value: number | null;
  onChange: (text: string) => void;
  hint?: ReactNode;
  min?: number;
  max?: number;
  step?: number | "any";
  placeholder?: string;
  required?: boolean;
};

/**
 * Shows what is being typed, and once it is left the number that was made of it: corrected at every key, "0.5" could
 * never be typed.
 */
export function NumberField({ label, value, onChange, hint, ...input }: Props) {
  const [typed, setTyped] = useState<string>();
  return (
    <label className="label">
      {label}
      <input
        type="number"
        inputMode="decimal"
        className="input"
        {...input}
        value={typed ?? value ?? ""}
        onFocus={(event) => event.target.select()}
        onChange={(event) => {
          setTyped(event.target.value);
          onChange(event.target.value);
        }}
        onBlur={() => setTyped(undefined)}
      />
      {hint && <span className="font-normal text-muted text-sm">{hint}</span>}
    </label>
  );
}
