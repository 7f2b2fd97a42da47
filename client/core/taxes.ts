import { roundMoney } from "./money";

export type TaxRules = { currency?: string; price_includes_tax: boolean };
export type TaxAtRate = { rate: number; net: number; tax: number };

/**
 * What a price makes on a bill. The database works out each line by the same rule and has the last word; a test holds
 * one against the other.
 */
export function withTax(price: number, rate: number, { currency, price_includes_tax }: TaxRules) {
  const gross = roundMoney(price, currency);
  const tax = roundMoney((gross * rate) / (price_includes_tax ? 100 + rate : 100), currency);
  return price_includes_tax
    ? { net: roundMoney(gross - tax), tax, total: gross }
    : { net: gross, tax, total: roundMoney(gross + tax) };
}

/** On a receipt tax has its rate. Where there are several, a row for each stands below the sum. */
export function taxesOnReceipt(taxes: readonly TaxAtRate[], money: (amount: number) => string) {
  const rows = taxes.map(({ rate, net, tax }) => ({
    label: `${rate}% on ${money(net)}`,
    value: money(tax),
  }));
  return { label: taxLabel(taxes.map(({ rate }) => rate)), rows: rows.length > 1 ? rows : [] };
}

export const taxLabel = ([rate, ...others]: readonly number[]) =>
  rate === undefined || others.length > 0 ? "Tax" : `Tax ${rate}%`;
