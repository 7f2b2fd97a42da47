/**
 * English text to translation. A key may hold places: `{n}` is a number or an amount, `{x}`
 * stays as it is (a name), `{t}` is translated itself. More of a kind are `{n2}`, `{x2}`.
 */
export type Texts = Record<string, string>;

/** What is known of one language. It loads with the language, so that nobody else carries it. */
export type LanguagePack = {
  texts: Texts;
  /** Common names of menu categories, by their English name in lower case. */
  categories: Record<string, string>;
  /** Well-known dishes, by their English name in lower case. */
  dishes: Record<string, { name: string; description: string }>;
};
