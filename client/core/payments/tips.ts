export const DEFAULT_TIPS: readonly number[] = [5, 10, 15];

/** The percentages that guests and cashiers can tap. Whoever clears the list wants none. */
export const readTipSuggestions = (stored: unknown): readonly number[] =>
  Array.isArray(stored)
    ? [...new Set(stored.map(Number))].filter((percent) => percent > 0)
    : DEFAULT_TIPS;
