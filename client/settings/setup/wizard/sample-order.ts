type Taxed = { price: number; rate: number; includesTax: boolean };

/** One dish as a guest pays for it. */
export function sampleOrder({ price, rate, includesTax }: Taxed) {
  return includesTax
    ? { tax: price - price / (1 + rate / 100), total: price }
    : { tax: (price * rate) / 100, total: price + (price * rate) / 100 };
}
