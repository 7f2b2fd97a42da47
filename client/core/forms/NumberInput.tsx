import { type ComponentProps, useState } from "react";
import { translateText } from "../language/translate-text";
import { decimalsOf } from "../money";
import { readTypedNumber, writeTypedNumber } from "../read-number";
import { numberProblem, withoutLetters } from "./number-text";

export type NumberInputProps = Omit<
  ComponentProps<"input">,
  "type" | "value" | "onChange" | "step" | "min" | "max" | "ref"
> & {
  /** As programs write it, whatever the device's language: `"1234.5"`, or nothing. */
  value: string | number | null | undefined;
  /** Gets the same form, and `""` for an empty field. */
  onChange: (value: string) => void;
  min?: number;
  max?: number;
  /** The most that may be typed: 0 for what is counted. */
  decimals?: number;
  /** Makes it an amount of money, with the decimals of this currency. */
  currency?: string;
};

/**
 * A number as people write it here: on a German device 9,50 and 1.500 are what they seem. What doesn't fit is marked,
 * and a form isn't sent with it.
 */
export function NumberInput(props: NumberInputProps) {
  const { value, onChange, min, max, decimals, currency, className = "input", ...input } = props;
  const bounds = { min, max, decimals: decimals ?? (currency ? decimalsOf(currency) : undefined) };
  const read = (entry: string) => readTypedNumber(entry, undefined, max);
  const given = String(value ?? "");
  // What is being typed stays as it is ("0,") until somebody else changes the number, or the field is left.
  const [typed, setTyped] = useState<{ text: string; answer?: string }>();
  if (typed && typed.answer === undefined) setTyped({ ...typed, answer: given });
  else if (typed && typed.answer !== given) setTyped(undefined);

  const text = typed?.text ?? writeTypedNumber(currency ? withCents(given, currency) : given);
  const problem = numberProblem(text, bounds);
  // On a phone, pads of digits have no minus.
  const digitPad = bounds.decimals === 0 ? "numeric" : "decimal";
  return (
    <input
      inputMode={min !== undefined && min >= 0 ? digitPad : "text"}
      autoComplete="off"
      aria-invalid={problem !== "" || undefined}
      {...input}
      className={className}
      ref={(field) => field?.setCustomValidity(translateText(problem))}
      value={text}
      onChange={({ target }) => {
        const entry = withoutLetters(target.value, min);
        setTyped({ text: entry });
        onChange(String(read(entry) ?? ""));
      }}
      onBlur={(event) => {
        // What can't be read stays for its writer to mend.
        if (!text || read(text) !== null) setTyped(undefined);
        input.onBlur?.(event);
      }}
    />
  );
}

/** 9.5 is written as 9.50, and 450 as it is. */
function withCents(amount: string, currency: string) {
  const isSplit = /^-?\d*\.\d$/.test(amount) && decimalsOf(currency) === 2;
  return isSplit ? `${amount}0` : amount;
}
