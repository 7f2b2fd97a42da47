export const SUPPORTED_CURRENCIES = [
  "INR",
  "USD",
  "EUR",
  "GBP",
  "AED",
  "SGD",
  "AUD",
  "CAD",
  "JPY",
  "THB",
  "MYR",
  "ZAR",
];

/** A stored currency outside the list stays selectable. */
export const currencyChoices = (current: string) =>
  SUPPORTED_CURRENCIES.includes(current)
    ? SUPPORTED_CURRENCIES
    : [current, ...SUPPORTED_CURRENCIES];

/** A locale that the formatter refuses would turn the amounts of every bill into another currency's. */
export function isValidLocale(locale: string): boolean {
  try {
    return Intl.NumberFormat.supportedLocalesOf(locale.trim()).length > 0;
  } catch {
    return false;
  }
}
