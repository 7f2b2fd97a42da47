import { getInterfaceLanguage } from "../../core/language/interface-language";
import { translateText } from "../../core/language/translate-text";
import { SETTINGS_SEARCH_INDEX, type SettingsSearchEntry } from "./search-index";

/**
 * Punctuation parts words, except the slash of "esc/pos". Without its vowel signs a Hindi word is another one,
 * but the dots below its letters are often left out.
 */
export function normaliseSearchText(text: string): string {
  return text
    .toLowerCase()
    .normalize("NFKD")
    .replaceAll("\u093c", "")
    .replace(/[^\p{L}\p{M}\p{N}\s/]|[\u0300-\u036f]/gu, " ")
    .replace(/\s+/g, " ")
    .trim();
}

function scoreOf(entry: SettingsSearchEntry, query: string, words: readonly string[]): number {
  const title = normaliseSearchText(entry.title);
  const summary = normaliseSearchText(entry.summary);
  const synonyms = entry.synonyms.map(normaliseSearchText);
  const inSynonym = (text: string) => synonyms.some((synonym) => synonym.includes(text));

  let score = 0;
  if (title === query) score += 100;
  if (title.startsWith(query)) score += 40;
  if (title.includes(query)) score += 25;
  if (synonyms.includes(query)) score += 60;
  if (inSynonym(query)) score += 30;
  for (const word of words) {
    if (title.includes(word)) score += 8;
    if (inSynonym(word)) score += 6;
    if (summary.includes(word)) score += 3;
  }
  return score;
}

/** Whoever reads the screens in Korean also types Korean; English words always count. */
function inBothLanguages(entry: SettingsSearchEntry, language: string): SettingsSearchEntry {
  const texts = [entry.title, ...entry.synonyms];
  const said = texts.map((text) => translateText(text, language));
  return {
    ...entry,
    synonyms: [...entry.synonyms, ...said.filter((text, at) => text !== texts[at])],
  };
}

/** The areas that match, best first. */
export function searchSettingsIndex(
  typed: string,
  entries: readonly SettingsSearchEntry[] = SETTINGS_SEARCH_INDEX,
  language: string = getInterfaceLanguage(),
): SettingsSearchEntry[] {
  const query = normaliseSearchText(typed);
  if (!query) return [];
  const words = query.split(" ");
  return entries
    .map((entry) => ({ entry, score: scoreOf(inBothLanguages(entry, language), query, words) }))
    .filter(({ score }) => score > 0)
    .sort((one, other) => other.score - one.score)
    .map(({ entry }) => entry);
}
