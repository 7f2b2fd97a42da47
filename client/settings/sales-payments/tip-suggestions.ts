/** Percentages parted by commas; null when one of them is none. */
export function parseTipSuggestions(text: string): number[] | null {
  const pieces = text
    .split(",")
    .map((piece) => piece.trim())
    .filter(Boolean);
  const percentages = pieces.map(Number);
  if (!percentages.every((percent) => percent >= 0 && percent <= 100)) return null;
  return percentages.map((percent) => Math.round(percent * 100) / 100);
}
