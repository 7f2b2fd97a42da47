/**
 * Wages are paid in whole units of the currency, halves up. 12500 × 0.0075 is stored a little below 93.75:
 * twelve digits are more than any wage needs, and leave such noise out.
 */
export const wholeUnits = (amount: number) => Math.round(Number(amount.toPrecision(12)));
