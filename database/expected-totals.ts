/**
 * What an order must cost, worked out for the tests in whole cents and without the database's help.
 * Rates are in hundredths of a percent: 1800 is 18 %, 887.5 is New York's 8.875 %.
 */
export type ExpectedLine = { price: number; qty: number; rate: number; isVoid: boolean };

export function expectedTotals(lines: ExpectedLine[], includesTax: boolean, discount: number) {
  let [net, tax] = [0n, 0n];
  for (const line of lines) {
    if (line.isVoid) continue;
    const amount = BigInt(line.price) * BigInt(line.qty);
    const rate = BigInt(Math.round(line.rate * 10));
    const lineTax = divide(amount * rate, includesTax ? 100_000n + rate : 100_000n);
    net += includesTax ? amount - lineTax : amount;
    tax += lineTax;
  }
  const gross = net + tax;
  const off = BigInt(discount) < gross ? BigInt(discount) : gross;
  const share = (part: bigint) => (gross ? divide(part * (gross - off), gross) : part);
  return {
    subtotal: Number(share(net)),
    tax_total: Number(share(tax)),
    discount_total: Number(off),
    total: Number(gross - off),
  };
}

/** Halves go up; all amounts here are positive. */
function divide(amount: bigint, by: bigint): bigint {
  return (2n * amount + by) / (2n * by);
}

/** The same sequence for the same seed, so that a failed run can be repeated. */
export function seededRandom(seed: number) {
  let state = seed >>> 0;
  const next = () => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return state / 2 ** 32;
  };
  return {
    chance: (share: number) => next() < share,
    number: (from: number, to: number) => from + Math.floor(next() * (to - from + 1)),
    pick: <T>(list: readonly T[]): T => list[Math.floor(next() * list.length)] as T,
  };
}
