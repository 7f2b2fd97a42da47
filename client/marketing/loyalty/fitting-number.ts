type Range = { fallback: number; min: number; max?: number; isWhole?: boolean };

/** What was typed, made to fit: nothing and 0 become the fallback. */
export function fittingNumber(text: string, { fallback, min, max = Infinity, isWhole }: Range) {
  const number = isWhole ? Number.parseInt(text, 10) : Number(text);
  return Math.min(max, Math.max(min, number || fallback));
}
