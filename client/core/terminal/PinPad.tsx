import { useState } from "react";
import { PinDots, PinKeys } from "./PinKeys";

type Props = {
  length?: number;
  label?: string;
  /** Runs once for every complete entry. */
  onComplete: (pin: string) => void;
  error?: string | null;
  disabled?: boolean;
};

/** After a refusal the dots stay full, so that nobody types a second PIN into the first one's end. */
export function PinPad({
  length = 4,
  label = "Enter 4-digit PIN",
  onComplete,
  error,
  disabled = false,
}: Props) {
  const [entry, setEntry] = useState("");

  function add(digit: string) {
    if (entry.length >= length) return;
    const next = entry + digit;
    setEntry(next);
    if (next.length === length) onComplete(next);
  }

  return (
    <div className="mx-auto grid w-full max-w-72 gap-4">
      <p className="text-center font-bold">{label}</p>
      <PinDots entry={entry} length={length} />
      {error && (
        <p role="alert" className="text-center text-danger text-sm">
          {error}
        </p>
      )}
      <PinKeys
        disabled={disabled}
        onDigit={add}
        onBackspace={() => setEntry(entry.slice(0, -1))}
        onClear={() => setEntry("")}
      />
    </div>
  );
}
