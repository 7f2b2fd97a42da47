import { use } from "react";
import {
  type TranslatedLanguage,
  useInterfaceLanguage,
} from "../../core/language/interface-language";
import { translateText } from "../../core/language/translate-text";
import { entryOf } from "../../core/plain-object";

type Texts = Readonly<Record<string, string>>;

/** The guides are long: whoever reads the screens in another language loads them only with the help. */
export const HELP_TEXTS: Record<TranslatedLanguage, () => Promise<Texts>> = {
  hi: async () => (await import("./hi")).HINDI_HELP,
  ko: async () => (await import("./ko")).KOREAN_HELP,
};
const ENGLISH: Texts = {};
const loaded = new Map<string, Promise<Texts>>();

/** English when a language can't be had; the next opening of the help asks for it again. */
function loadHelpTexts(language: string, load: () => Promise<Texts>): Promise<Texts> {
  const known = loaded.get(language);
  if (known) return known;
  const texts = load().catch(() => {
    setTimeout(() => loaded.delete(language), 10_000);
    return ENGLISH;
  });
  loaded.set(language, texts);
  return texts;
}

/** Puts a text of the help, or all texts within a guide, into the language of the screens. */
export type Say = <Value>(value: Value) => Value;

export function useHelpLanguage(): Say {
  const [language] = useInterfaceLanguage();
  const load = entryOf(HELP_TEXTS, language);
  return load ? speak(language, use(loadHelpTexts(language, load))) : (value) => value;
}

export function speak(language: string, texts: Texts): Say {
  // Names in quotation marks stand on the screen, so they are what the screen says in this language.
  const onScreen = (names: string) =>
    names
      .split(" → ")
      .map((name) => translateText(name, language))
      .join(" → ");
  const say = (value: unknown): unknown => {
    if (typeof value === "string") {
      const said = texts[value];
      if (said) return said.replace(/“([^”]*)”/g, (_, names) => `“${onScreen(names)}”`);
      return value.startsWith("Settings → ") ? onScreen(value) : value;
    }
    if (Array.isArray(value)) return value.map(say);
    if (value === null || typeof value !== "object") return value;
    return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, say(part)]));
  };
  return say as Say;
}
