/*
 * A labelled select of currencies that passes other select props through.
 */
import type { ComponentProps } from "react";

const TENANT_CURRENCIES = ["INR", "USD", "EUR", "GBP", "AED", "SGD", "AUD"] as const;

/**
 * The set drops duplicates, so `INR` leaves the seven options as they are, while `CHF` is added as
 * an eighth and can be shown as selected.
 */
export function CurrencyField({ id, value, ...select }: ComponentProps<"select">) {
  // An outlet may have another one from its own settings.
  const currencies = [...new Set([...TENANT_CURRENCIES, String(value)])];
  return (
    <label className="label" htmlFor={id}>
      Currency
      <select {...select} id={id} className="input" value={value}>
        {currencies.map((currency) => (
          <option key={currency}>{currency}</option>
        ))}
      </select>
    </label>
  );
}
