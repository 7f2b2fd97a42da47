import { useSyncExternalStore } from "react";
import type { LanguagePack, Texts } from "./pack";

export const INTERFACE_LANGUAGES = [
  { code: "en", label: "English", nativeLabel: "English" },
  { code: "hi", label: "Hindi", nativeLabel: "हिन्दी" },
  { code: "ko", label: "Korean", nativeLabel: "한국어" },
] as const;
export type InterfaceLanguage = (typeof INTERFACE_LANGUAGES)[number]["code"];

/** One choice a browser, whoever signs in and in whatever mode. */
const STORED = "dizodad.language";
const CHANGED = "dizodad:language-change";

/** A guest's phone at the table needs a tenth of what the staff read. */
const isAtTable = globalThis.location?.pathname.startsWith("/t/");
const LOADERS: Partial<Record<InterfaceLanguage, () => Promise<LanguagePack>>> = {
  hi: async () =>
    isAtTable ? (await import("./hi/for-guests")).HINDI_FOR_GUESTS : (await import("./hi")).HINDI,
  ko: async () =>
    isAtTable ? (await import("./ko/for-guests")).KOREAN_FOR_GUESTS : (await import("./ko")).KOREAN,
};
/** The texts that stand beside their screens: the application knows them, and tells us at its start. */
let collect: (language: string, pathname: string) => Promise<Texts> = async () => ({});
export const textsComeFrom = (source: typeof collect) => {
  collect = source;
};

const packs = new Map<InterfaceLanguage, LanguagePack>();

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
export const languagePack = (language: string) => packs.get(language as InterfaceLanguage);

/** Resolves once the texts of a language are here, or can't be had: the page then stays English. */
export async function loadLanguage(language = current): Promise<void> {
  const load = LOADERS[language];
  if (!load || packs.has(language)) return;
  try {
    const [pack, beside] = await Promise.all([
      load(),
      collect(language, globalThis.location?.pathname ?? ""),
    ]);
    packs.set(language, { ...pack, texts: { ...pack.texts, ...beside } });
    if (language === current) redraw();
  } catch (failure) {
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
