/*
 * Lays a currency sign over the start of a number input, under a label and above an optional hint.
 */
import type { ReactNode } from "react";
import { NumberInput, type NumberInputProps } from "../core/forms/NumberInput";

type Props = NumberInputProps & { label: ReactNode; currency: string; hint?: string };

/** An amount of money with its sign before it. */
export function AmountField({ label, currency, hint, ...input }: Props) {
  // What comes after the spread wins: a className handed in by the caller is replaced by the one
  // built here. The padding makes room for the sign, ps-8 for the single ₹ and ps-14 for a code
  // such as USD.
  return (
    <div className="grid content-start gap-1">
      <label className="label">
        {label}
        <span className="relative block">
          <span
            aria-hidden
            className="absolute inset-y-0 start-3 grid place-items-center text-muted"
          >
            {currency === "INR" ? "₹" : currency}
          </span>
          <NumberInput
            {...input}
            currency={currency}
            className={`input ${currency === "INR" ? "ps-8" : "ps-14"}`}
          />
        </span>
      </label>
      {hint && <p className="text-muted text-sm">{hint}</p>}
    </div>
  );
}
