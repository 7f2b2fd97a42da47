import { roundMoney } from "../../core/money";

/** One dish on a bill, in a price that the currency's guests know. */
export function sampleBill(currency: string, typedRate: string, includesTax: boolean) {
  const price = ["INR", "JPY", "THB"].includes(currency.toUpperCase()) ? 200 : 20;
  const rate = Math.min(Math.max(Number(typedRate) || 0, 0), 100);
  if (includesTax) {
    const net = roundMoney(price / (1 + rate / 100));
    return { price, rate, net, tax: roundMoney(price - net), total: price };
  }
  const tax = roundMoney((price * rate) / 100);
  return { price, rate, net: price, tax, total: roundMoney(price + tax) };
}
