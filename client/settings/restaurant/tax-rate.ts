/**
 * Accepts 0 to 100 inclusive; blank text is refused separately because `Number("")` is 0, and
 * other non-numeric text becomes NaN, which fails both comparisons.
 */
export const isTaxRate = (text: string) =>
  text.trim() !== "" && Number(text) >= 0 && Number(text) <= 100;
