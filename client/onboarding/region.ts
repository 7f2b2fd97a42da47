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

export function localeForCurrency(currency: string, fallback = "en-GB"): string {
  const code = currency.toUpperCase();
  return SETUP_CURRENCIES.find((known) => known.code === code)?.locale ?? fallback;
}

type TaxPreset = { label: string; value: string };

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
const OTHER_TAXES: readonly TaxPreset[] = ["0", "5", "8.5", "10"].map((value) => ({
  label: `${value}%`,
  value,
}));

export function taxPresets(currency: string): readonly TaxPreset[] {
  const code = currency.toUpperCase();
  return (Object.hasOwn(TAX_PRESETS, code) && TAX_PRESETS[code]) || OTHER_TAXES;
}
