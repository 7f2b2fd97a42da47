/** What the assistant offers of currencies and taxes, and what follows from a currency. */

export const SETUP_CURRENCIES = [
  { code: "INR", label: "INR (₹) — Indian Rupee", locale: "en-IN" },
  { code: "EUR", label: "EUR (€) — Euro", locale: "en-IE" },
  { code: "GBP", label: "GBP (£) — British Pound", locale: "en-GB" },
  { code: "USD", label: "USD ($) — US Dollar", locale: "en-US" },
  { code: "AED", label: "AED — UAE Dirham", locale: "en-AE" },
  { code: "SGD", label: "SGD — Singapore Dollar", locale: "en-SG" },
  { code: "AUD", label: "AUD — Australian Dollar", locale: "en-AU" },
  { code: "CAD", label: "CAD — Canadian Dollar", locale: "en-CA" },
  { code: "JPY", label: "JPY (¥) — Japanese Yen", locale: "ja-JP" },
  { code: "THB", label: "THB (฿) — Thai Baht", locale: "th-TH" },
  { code: "MYR", label: "MYR — Malaysian Ringgit", locale: "en-MY" },
  { code: "ZAR", label: "ZAR — South African Rand", locale: "en-ZA" },
] as const;

/**
 * Case doesn't matter: "eur" gives "en-IE". A currency that isn't offered, such as CHF, gives the
 * fallback.
 */
export function localeForCurrency(currency: string, fallback = "en-GB"): string {
  const code = currency.toUpperCase();
  return SETUP_CURRENCIES.find((known) => known.code === code)?.locale ?? fallback;
}

/**
 * The value is a percentage as text; the label may say more, as with "7% – 10%", which stands for
 * 9.
 */
type TaxPreset = { label: string; value: string };

/**
 * Order matters: usualTaxRate takes the second entry as the one to begin with, so INR starts at 5
 * and GBP at 20. Keep zero first and the common rate next.
 */
const TAX_PRESETS: Record<string, readonly TaxPreset[]> = {
  INR: [
    { label: "0% (No GST)", value: "0" },
    { label: "5% GST", value: "5" },
    { label: "18% GST", value: "18" },
  ],
  EUR: [
    { label: "0%", value: "0" },
    { label: "7% – 10%", value: "9" },
    { label: "13%", value: "13" },
    { label: "19% – 24%", value: "19" },
  ],
  GBP: [
    { label: "0%", value: "0" },
    { label: "20% VAT", value: "20" },
  ],
  AED: [
    { label: "0%", value: "0" },
    { label: "5% VAT", value: "5" },
  ],
};
/**
 * Puts zero in front, so rates(9, 21) offers 0%, 9% and 21%, and the first rate given becomes the
 * usual one.
 */
const rates = (...values: number[]): readonly TaxPreset[] =>
  [0, ...values].map((value) => ({ label: `${value}%`, value: String(value) }));

/** What restaurants charge in a currency's only country, or where the clock tells which one it is: food first. */
const TAXES_BY_PLACE: Record<string, readonly TaxPreset[]> = {
  AUD: rates(10),
  JPY: rates(10, 8),
  MYR: rates(6, 8),
  SGD: rates(9),
  THB: rates(7),
  ZAR: rates(15),
  "EUR Europe/Amsterdam": rates(9, 21),
  "EUR Europe/Athens": rates(13, 24),
  "EUR Europe/Berlin": rates(7, 19),
  "EUR Europe/Brussels": rates(12, 21),
  "EUR Europe/Lisbon": rates(13, 23),
  "EUR Europe/Madrid": rates(10, 21),
  "EUR Europe/Paris": rates(10, 20),
  "EUR Europe/Rome": rates(10, 22),
  "EUR Europe/Vienna": rates(10, 20),
};
/**
 * For currencies in neither table, such as USD and CAD: 0, 5, 8.5 and 10, beginning with 5.
 */
const OTHER_TAXES = rates(5, 8.5, 10);

/** The buttons of the tax question. */
export function taxPresets(currency: string, timezone: string): readonly TaxPreset[] {
  // Currency with timezone is tried first, then the currency alone, then the general list. EUR in
  // "Europe/Berlin" gives 0, 7 and 19; EUR in "Europe/Dublin" has no entry of its own and gets the
  // general EUR list, which begins with 9. The timezone is trimmed, but its case must match.
  const code = currency.toUpperCase();
  const known = { ...TAX_PRESETS, ...TAXES_BY_PLACE };
  return known[`${code} ${timezone.trim()}`] ?? known[code] ?? OTHER_TAXES;
}

/** What a restaurant there begins with. */
export const usualTaxRate = (currency: string, timezone: string): string =>
  taxPresets(currency, timezone)[1]?.value ?? "5";
