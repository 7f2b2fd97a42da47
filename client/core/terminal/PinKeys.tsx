/**
 * Draws the two halves of a PIN entry, the row of dots and the number pad, and keeps no state of
 * its own. The caller owns the entry: it passes the digits so far to the dots and changes them
 * when the pad reports a key. Limits on length and the moment of completion are therefore the
 * caller's business too.
 */
type Props = {
  disabled: boolean;
  onDigit: (digit: string) => void;
  onBackspace: () => void;
  onClear: () => void;
  clearTitle?: string;
};

/**
 * Only the number of digits is shown or read out, not the digits: "48" of 4 fills places 0 and 1
 * and leaves 2 and 3 hollow.
 */
export function PinDots({ entry, length = 4 }: { entry: string; length?: number }) {
  return (
    <div
      className="flex justify-center gap-4"
      role="img"
      aria-label={`${entry.length} of ${length} digits entered`}
    >
      {Array.from({ length }, (_, place) => (
        <span
          // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place
          key={place}
          className={`size-4 rounded-full border-2 transition-colors ${place < entry.length ? "border-[var(--kv-brand-text)] bg-[var(--kv-brand-text)]" : "border-line-strong"}`}
        />
      ))}
    </div>
  );
}

/**
 * Digits are reported as strings, so a PIN such as "0042" keeps its leading zeros when the caller
 * joins them.
 */
export function PinKeys({ disabled, onDigit, onBackspace, onClear, clearTitle = "Clear" }: Props) {
  const key = "btn min-h-14 text-2xl";
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div role="group" aria-label="Number pad" data-pad className="grid grid-cols-3 gap-2">
      {[..."123456789"].map((digit) => (
        <button
          key={digit}
          type="button"
          className={key}
          disabled={disabled}
          onClick={() => onDigit(digit)}
        >
          {digit}
        </button>
      ))}
      <button
        type="button"
        className="btn min-h-14 text-sm"
        title={clearTitle}
        disabled={disabled}
        onClick={onClear}
      >
        CLEAR
      </button>
      <button type="button" className={key} disabled={disabled} onClick={() => onDigit("0")}>
        0
      </button>
      <button
        type="button"
        className={key}
        title="Backspace"
        aria-label="Backspace"
        disabled={disabled}
        onClick={onBackspace}
      >
        ⌫
      </button>
    </div>
  );
}
