import { useSyncExternalStore } from "react";

export const INTERFACE_LANGUAGES = [
  { code: "en", label: "English", nativeLabel: "English" },
  { code: "hi", label: "Hindi", nativeLabel: "हिन्दी" },
  { code: "ko", label: "Korean", nativeLabel: "한국어" },
] as const;
type Language = (typeof INTERFACE_LANGUAGES)[number];
export type InterfaceLanguage = Language["code"];

/** What the English screens are translated into. A table by language lacks none of them. */
export type TranslatedLanguage = Exclude<InterfaceLanguage, "en">;
export const TRANSLATED_LANGUAGES = INTERFACE_LANGUAGES.filter(
  (language): language is Extract<Language, { code: TranslatedLanguage }> => language.code !== "en",
);

/** One choice a browser, whoever signs in and in whatever mode. */
const STORED = "dizodad.language";
const CHANGED = "dizodad:language-change";

/**
 * English text to translation. A key may hold places: `{n}` is a number or an amount, `{x}`
 * stays as it is (a name), `{t}` is translated itself. More of a kind are `{n2}`, `{x2}`.
 * A word that means several things has a text for each: "Today|date".
 */
export type Texts = Record<string, string>;

/** The application knows where texts stand; what the first screen needs comes first. */
export type TextSource = (
  language: InterfaceLanguage,
  pathname: string,
  learn: (texts: Texts) => void,
) => Promise<unknown>;
let source: TextSource = async () => undefined;
export const textsComeFrom = (files: TextSource) => {
  source = files;
};

const known = new Map<InterfaceLanguage, Texts>();
const loading = new Map<InterfaceLanguage, Promise<void>>();

const isLanguage = (value: unknown): value is InterfaceLanguage =>
  INTERFACE_LANGUAGES.some(({ code }) => code === value);

let current = readStored();
/** Grows when the language changes and when its texts arrive: both draw the screens again. */
let revision = 0;
const followers = new Set<() => void>();

function readStored(): InterfaceLanguage {
  try {
    const stored = localStorage.getItem(STORED);
    return isLanguage(stored) ? stored : "en";
  } catch {
    return "en";
  }
}

export const getInterfaceLanguage = (): InterfaceLanguage => current;

/** The texts of a language; English needs none, and others have none until they are loaded. */
export const textsOf = (language: string) => known.get(language as InterfaceLanguage);

/**
 * Resolves once all texts of a language are here, or can't be had: the page then stays English.
 * Those of the page that opens come first.
 */
export function loadLanguage(language = current, onFirst?: () => void): Promise<void> {
  const running = loading.get(language);
  if (running || language === "en") return running ?? Promise.resolve();
  const loaded = bringTexts(language, onFirst);
  loading.set(language, loaded);
  return loaded;
}

async function bringTexts(language: InterfaceLanguage, onFirst?: () => void) {
  try {
    await source(language, globalThis.location?.pathname ?? "", (texts) => {
      known.set(language, { ...known.get(language), ...texts });
      if (language === current) redraw();
      onFirst?.();
    });
  } catch (failure) {
    // The next choice of the language tries again.
    loading.delete(language);
    console.error(`The texts of the language "${language}" could not be loaded`, failure);
  }
}

export function setInterfaceLanguage(language: InterfaceLanguage) {
  if (!isLanguage(language)) return;
  try {
    localStorage.setItem(STORED, language);
  } catch {
    // Without storage the choice lasts until the page is loaded again.
  }
  adopt(language);
  window.dispatchEvent(new CustomEvent(CHANGED, { detail: language }));
}

function adopt(language: InterfaceLanguage) {
  current = language;
  document.documentElement.lang = language;
  redraw();
  loadLanguage(language);
}

function redraw() {
  revision++;
  for (const follow of followers) follow();
}

function follow(onChange: () => void) {
  if (followers.size === 0) window.addEventListener("storage", followOtherTab);
  followers.add(onChange);
  return () => {
    followers.delete(onChange);
    if (followers.size === 0) window.removeEventListener("storage", followOtherTab);
  };
}

function followOtherTab({ key, newValue }: StorageEvent) {
  if (key === STORED && isLanguage(newValue) && newValue !== current) adopt(newValue);
}

export function useInterfaceLanguage() {
  useSyncExternalStore(follow, () => revision);
  return [current, setInterfaceLanguage] as const;
}
