import { withTax } from "../../core/taxes";

/** One dish on a bill, in a price that the currency's guests know. */
export function sampleBill(currency: string, typedRate: string, includesTax: boolean) {
  const price = ["INR", "JPY", "THB"].includes(currency.toUpperCase()) ? 200 : 20;
  const rate = Math.min(Math.max(Number(typedRate) || 0, 0), 100);
  return { price, rate, ...withTax(price, rate, { currency, price_includes_tax: includesTax }) };
}
