/*
 * Reads and writes the translations of a dish and picks the texts a reader sees. Parsing splits a
 * description into the part without translations and a map by language code; composing parses
 * first, merges the changes and writes the lines anew, so each language has one line. Showing a
 * dish also starts with parsing, then falls back from the dish's own translation to known dishes
 * and last to translating the text itself. The two expressions and the two tables of languages
 * define the line format, and reading and writing must agree on them.
 */
import {
  getInterfaceLanguage,
  INTERFACE_LANGUAGES,
  TRANSLATED_LANGUAGES,
  useInterfaceLanguage,
} from "../../core/language/interface-language";
import { textWithMeaning, translateName, translateText } from "../../core/language/translate-text";
import { isPlainObject } from "../../core/plain-object";

// A dish carries its translations in its description: one line a language, after the description proper.

export type DishTexts = { name: string; description: string };
export type Translations = Record<string, DishTexts>;

type Described = { description?: string | null; attributes?: unknown };

/**
 * Keys are in lower case, because languageOf folds a label before it looks it up. Code, label and
 * native label all lead to the same code.
 */
const LANGUAGE_ALIASES: Record<string, string> = {
  ...Object.fromEntries(
    INTERFACE_LANGUAGES.flatMap(({ code, label, nativeLabel }) =>
      [code, label, nativeLabel].map((name) => [name.toLowerCase(), code]),
    ),
  ),
  हिंदी: "hi",
  portuguese: "pt",
  spanish: "es",
  french: "fr",
  german: "de",
  italian: "it",
  japanese: "ja",
  "chinese (simplified)": "zh",
  arabic: "ar",
};
/**
 * A label written from here has to match LABEL and be known to LANGUAGE_ALIASES; otherwise its
 * line would be read back as part of the description.
 */
const LANGUAGE_LABELS: Record<string, string> = {
  ...Object.fromEntries(TRANSLATED_LANGUAGES.map(({ code, label }) => [code, label])),
  pt: "Portuguese",
  es: "Spanish",
  fr: "French",
  de: "German",
  it: "Italian",
  ja: "Japanese",
  zh: "Chinese (Simplified)",
  ar: "Arabic",
};

/**
 * Letters may be Latin, Devanagari or Hangul; the parentheses are there for labels like "Chinese
 * (Simplified)".
 */
const LABEL = "\\[([A-Za-z\\u0900-\\u097F\\uAC00-\\uD7AF ()-]+)\\]\\s*";
/**
 * The name ends at the first colon, plain or wide, and later colons belong to the description:
 * "[Spanish] Pollo: a: b" gives Pollo and "a: b".
 */
const NAME_LINE = new RegExp(`^${LABEL}([^:：]+?)\\s*[:：]\\s*(.+)$`);
const DESCRIPTION_LINE = new RegExp(`^${LABEL}(.+)$`);

const languageOf = (label: string) => {
  const key = label.trim().toLowerCase();
  // The check for an own key keeps a label such as "constructor" from finding what every object
  // inherits.
  return Object.hasOwn(LANGUAGE_ALIASES, key) ? LANGUAGE_ALIASES[key] : undefined;
};
const text = (value: unknown) => (typeof value === "string" ? value.trim() : "");

export function parseDishTranslations(dish: Described | string | null | undefined) {
  const translations = new Map<string, DishTexts>();
  const record = typeof dish === "string" ? { description: dish } : dish;

  const attributes = isPlainObject(record?.attributes) ? record.attributes.translations : undefined;
  // The attributes are read first, so a line in the description replaces what they say in the same
  // language.
  for (const [key, value] of Object.entries(isPlainObject(attributes) ? attributes : {})) {
    if (!isPlainObject(value)) continue;
    const texts = { name: text(value.name), description: text(value.description) };
    // An unknown language is kept here under its own key, whereas a line with an unknown label
    // stays in the description.
    const language = languageOf(key) ?? key.trim().toLowerCase();
    if (texts.name || texts.description) translations.set(language, texts);
  }

  const stored = typeof record?.description === "string" ? record.description : "";
  // Does two things in one pass: a line that holds a translation goes into the map and is dropped,
  // and all others are kept as the description.
  const kept = stored.split(/\r?\n/).filter((line) => {
    const named = NAME_LINE.exec(line.trim());
    // The form with a name is tried first, since the other one would match such a line too. A line
    // that fits neither has an empty label, which is no language, and is kept.
    const [, label = "", rest = ""] = named ?? DESCRIPTION_LINE.exec(line.trim()) ?? [];
    const language = languageOf(label);
    if (!language || language === "en") return true;
    const said = named?.[3]?.trim() ?? "";
    translations.set(
      language,
      named
        ? // A name that is written twice stands alone.
          { name: rest.trim(), description: said === rest.trim() ? "" : said }
        : { name: translations.get(language)?.name ?? "", description: rest.trim() },
    );
    return false;
  });
  // Trimming also removes the blank line that stood before the translations.
  return {
    base: kept.join("\n").trim(),
    translations: Object.fromEntries(translations) as Translations,
  };
}

/** The description to store. Each language given replaces what the dish says in it. */
export function composeDishDescription(
  dish: Described | string | null | undefined,
  changed: Translations = {},
): string {
  const { base, translations } = parseDishTranslations(dish);
  // A language is replaced as a whole, not text by text. Giving it with two empty texts removes
  // its line.
  const merged: Translations = { ...translations, ...changed };
  const ours = TRANSLATED_LANGUAGES.map(({ code }) => code);
  // The Set puts our own languages first in their fixed order and adds the others behind, so the
  // result doesn't depend on the order in which they were given.
  const lines = [...new Set([...ours, ...Object.keys(merged)])].flatMap((language) => {
    const name = text(merged[language]?.name);
    const description = text(merged[language]?.description);
    if (language === "en" || !(name || description)) return [];
    // A name alone is written twice: otherwise it would read back as a description.
    const said = name ? `${name}: ${description || name}` : description;
    return `[${LANGUAGE_LABELS[language] ?? language}] ${said}`;
  });
  // Without a description or without translations the empty part is left out, and no blank line is
  // written for it.
  return [base, lines.join("\n")].filter(Boolean).join("\n\n");
}

/** A dish's name and description as a reader of the language sees them. */
export function localizeDish(
  dish: Described & { name: string },
  language: string = getInterfaceLanguage(),
): DishTexts {
  const { base, translations } = parseDishTranslations(dish);
  if (language === "en") return { name: dish.name, description: base };
  const own = translations[language] ?? wellKnown(dish.name, language);
  // One missing text doesn't discard the other: a translation with only a name is shown with the
  // stored description.
  if (own) return { name: own.name || dish.name, description: own.description || base };
  return { name: translateName(dish.name, language), description: translateText(base, language) };
}

/**
 * Undefined when the name has no known meaning, which sends localizeDish on to translating the
 * text. A known name without a known description gives an empty one, and the stored description is
 * shown.
 */
function wellKnown(name: string, language: string): DishTexts | undefined {
  const said = textWithMeaning("dish", name, language);
  if (!said) return;
  return { name: said, description: textWithMeaning("dish description", name, language) ?? "" };
}

/** The same for a component, which follows the choice of language, and in which language the name is read aloud. */
export function useDishTexts(dish: Described & { name: string }): DishTexts & { lang: string } {
  const [language] = useInterfaceLanguage();
  const texts = localizeDish(dish, language);
  // A name that came out unchanged is marked as English, whatever language was chosen.
  return { ...texts, lang: texts.name === dish.name ? "en" : language };
}

/** The name of a menu category in the language. */
export function translateUiText(name: string, language: string = getInterfaceLanguage()): string {
  return textWithMeaning("category", name, language) ?? translateName(name, language);
}
