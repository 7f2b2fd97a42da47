import { roundMoney } from "./money";

export type TaxRules = { currency?: string; price_includes_tax: boolean };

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
