type Amount = number | string | null | undefined;

// Creating a formatter takes longer than formatting a hundred prices.
const formatters = new Map<string, Intl.NumberFormat>();

export function formatMoney(amount: Amount, currency = "INR", locale = "en-IN"): string {
  return formatterFor(currency, locale).format(toNumber(amount));
}

/** A sum in a column whose heading or total names the currency. */
export function formatAmount(amount: Amount, currency: string, locale: string): string {
  const parts = formatterFor(currency, locale).formatToParts(toNumber(amount));
  return parts
    .filter(({ type }) => type !== "currency" && type !== "literal")
    .map(({ value }) => value)
    .join("");
}

/** For editing and listing prices: whole amounts lose their decimals. */
export function formatMoneySmart(amount: Amount, currency = "INR", locale = "en-IN"): string {
  const value = toNumber(amount);
  const digits = Math.abs(value - Math.round(value)) < 0.005 ? 0 : 2;
  return formatterFor(currency, locale, digits).format(value);
}

/** What one gram or millilitre costs may be less than a cent. */
export function formatUnitPrice(amount: Amount, currency = "INR", locale = "en-IN"): string {
  return formatterFor(currency, locale, undefined, 4).format(toNumber(amount));
}

function formatterFor(currency: string, locale: string, digits?: number, mostDigits = digits) {
  const key = `${locale}|${currency}|${digits}|${mostDigits}`;
  let formatter = formatters.get(key);
  if (!formatter) {
    const options = { minimumFractionDigits: digits, maximumFractionDigits: mostDigits };
    formatter =
      createFormatter(currency, locale, options) ??
      new Intl.NumberFormat("en", { style: "currency", currency: "USD" });
    formatters.set(key, formatter);
  }
  return formatter;
}

const decimals = new Map<string, number>();

/** How many decimals an amount has: none in yen, three in dinars. */
export function decimalsOf(currency: string): number {
  let digits = decimals.get(currency);
  if (digits === undefined) {
    const format = createFormatter(currency, "en")?.resolvedOptions();
    digits = format?.maximumFractionDigits ?? 2;
    decimals.set(currency, digits);
  }
  return digits;
}

/**
 * Rounds to cents, or to whole amounts in a currency without them. 4.015 is stored as 4.01499999999999968, so the
 * product is first taken back to the fifteen digits that a double keeps faithfully; the database agrees.
 */
export function roundMoney(amount: number, currency?: string): number {
  const coins = currency && decimalsOf(currency) === 0 ? 1 : 100;
  // Adding zero turns -0 into 0, which would be shown as "-0.00".
  return Math.round(Number((amount * coins).toPrecision(15))) / coins + 0;
}

export function currencySymbol(currency = "INR", locale = "en-IN"): string {
  const parts = createFormatter(currency, locale, {
    currencyDisplay: "narrowSymbol",
  })?.formatToParts(0);
  return parts?.find(({ type }) => type === "currency")?.value ?? currency;
}

function createFormatter(currency: string, locale: string, options: Intl.NumberFormatOptions = {}) {
  try {
    return new Intl.NumberFormat(locale, { style: "currency", currency, ...options });
  } catch {
    return undefined;
  }
}

function toNumber(amount: Amount): number {
  return (Number(amount ?? 0) || 0) + 0;
}
