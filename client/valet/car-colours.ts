/**
 * Turns a colour written in free text into a hex value for display. The text is compared with the
 * swatch names first, then searched for known colour words, and a fixed fallback covers the rest.
 */
export type CarColour = { name: string; hex: string; isBordered?: boolean };

export const CAR_COLOURS: readonly CarColour[] = [
  { name: "Black", hex: "#0F172A" },
  { name: "White", hex: "#F8FAFC", isBordered: true },
  { name: "Silver", hex: "#CBD5E1" },
  { name: "Gray", hex: "#64748B" },
  { name: "Blue", hex: "#2563EB" },
  { name: "Red", hex: "#DC2626" },
  { name: "Champagne", hex: "#D97706" },
  { name: "Emerald", hex: "#059669" },
];

/**
 * The first match wins and patterns match anywhere in the text, so order matters: "blue black"
 * gives #0F172A because black is tested before blue.
 */
const WORDS: readonly [words: RegExp, hex: string][] = [
  [/white/, "#F8FAFC"],
  [/black/, "#0F172A"],
  [/red|crimson/, "#DC2626"],
  [/blue|navy/, "#2563EB"],
  [/silver/, "#CBD5E1"],
  [/gray|grey/, "#64748B"],
  [/gold|yellow|champagne/, "#D97706"],
  [/green|emerald/, "#059669"],
];

/** "Pearl black" and "navy" are colours too. */
export function carColourHex(name: string | null | undefined): string {
  if (!name) return "#334155";
  const text = name.toLowerCase();
  const swatch = CAR_COLOURS.find((colour) => colour.name.toLowerCase() === text);
  return swatch?.hex ?? WORDS.find(([words]) => words.test(text))?.[1] ?? "#4F46E5";
}
