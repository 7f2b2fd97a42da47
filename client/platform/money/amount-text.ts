/** Whole amounts stand without decimals; 250075.5 is ₹2,50,075.50. */
export function formatAmountWithSymbol(amount: number | string | null | undefined, symbol = "₹") {
  // Null, undefined and text that isn't a number count as 0, not NaN.
  const value = Number(amount ?? 0) || 0;
  // 4790.004 lies 0.004 from 4790 and gets no decimals; 250075.5 lies 0.5 from 250076 and gets
  // two.
  const digits = Math.abs(value - Math.round(value)) <= 0.005 ? 0 : 2;
  return (
    symbol +
    value.toLocaleString("en-IN", { minimumFractionDigits: digits, maximumFractionDigits: digits })
  );
}
