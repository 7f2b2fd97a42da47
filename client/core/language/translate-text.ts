import { getInterfaceLanguage, type Texts, textsOf } from "./interface-language";
import { translateDates } from "./translate-date";

type Pattern = {
  hint: string;
  form: RegExp;
  places: string[];
  translation: string;
  /** "Add {x}|name" may take any words for a name, where it names a button and nothing else. */
  meaning?: string;
  /** "Open {t}" has one word of its own: unless we know the rest, it is a dish like "Open Sandwich". */
  isOneWord?: boolean;
};
type Lookup = {
  texts: Map<string, string>;
  lowerCase: Map<string, string>;
  /** Texts that end in a sign, by their words. */
  bare: Map<string, string>;
  patterns: Pattern[];
  /** Texts that only a pattern could answer, or none: the same ones come back with every pass. */
  answered: Map<string, string>;
};

const lookups = new WeakMap<Texts, Lookup>();
const MOST_ANSWERED = 5_000;

const PLACE = /\{([nxt]\d?)\}/g;
const PLACE_FORMS: Record<string, string> = {
  n: "([^\\p{L}\\s(]*\\d[^\\p{L}\\s)]*)",
  x: "([^(·][^·]*?)",
  t: "(.+?)",
};

/** Forms with more than one spelling; their translations stand under the name given here. */
const SPELLINGS: [RegExp, string, string[]][] = [
  [/^table\s+(\S+)$/i, "Table {x}", ["x"]],
  [/^(\d+)\s+items?$/i, "{n} items", ["n"]],
  [/^(\d+)\s+dishes$/i, "{n} dishes", ["n"]],
  [/^(\d+)\s+guests?$/i, "{n} guests", ["n"]],
  // A word without a digit is no order's number: "Order history".
  [/^order\s+(?:#\s*)?(?=\S*\d)(\S+)$/i, "Order #{x}", ["x"]],
  [/^step\s+(\d+)\s+of\s+(\d+)$/i, "Step {n} of {n2}", ["n", "n2"]],
  [/^(\d+)\s*(?:min|mins|minutes)$/i, "{n} min", ["n"]],
  [/^search\s+(.+?)(?:\.{0,3}|…)$/i, "Search {t}", ["t"]],
  [/^(.+) #(\d+)$/, "{t} #{n}", ["t", "n"]],
];

/** The text in the language, or as it is where nobody has translated it. */
export function translateText(
  text: string,
  language: string = getInterfaceLanguage(),
  meaning = "",
): string {
  const texts = textsOf(language);
  const trimmed = texts && text.trim();
  if (!trimmed) return text;
  const lookup = lookupOf(texts);
  const known = findWhole(trimmed, lookup, meaning);
  if (known !== undefined) return text.replace(trimmed, () => known);
  const dated = translateDates(text, language);
  if (dated !== text) return dated;

  const question = `${text}|${meaning}`;
  const answered = lookup.answered.get(question);
  if (answered !== undefined) return answered;
  const say = (part: string) => translateText(part, language, meaning);
  const inPlace = (answer?: string) => answer && text.replace(trimmed, () => answer);
  const said =
    inPlace(withoutSigns(trimmed, lookup, meaning)) ??
    byPattern(trimmed, lookup, language, meaning, say) ??
    inPlace(inParts(trimmed, say)) ??
    text;
  if (lookup.answered.size >= MOST_ANSWERED) lookup.answered.clear();
  lookup.answered.set(question, said);
  return said;
}

/** For names of dishes and categories: known as a whole or left alone, so "Table Wine" is no table. */
export function translateName(name: string, language: string): string {
  const texts = textsOf(language);
  return (texts && findWhole(name.trim(), lookupOf(texts))) ?? name;
}

/** What a text says in one meaning only, such as the name of a category. */
export function textWithMeaning(meaning: string, text: string, language: string) {
  const texts = textsOf(language);
  return texts && findSpecial(text.trim(), lookupOf(texts), meaning);
}

const findWhole = (text: string, lookup: Lookup, meaning = "") =>
  (meaning ? findSpecial(text, lookup, meaning) : undefined) ??
  lookup.texts.get(text) ??
  lookup.lowerCase.get(plain(text));

const findSpecial = (text: string, { lowerCase }: Lookup, meaning: string) =>
  lowerCase.get(`${plain(text)}|${meaning}`);

/** Some labels have a hyphen or a space that keeps their words on one line. */
const plain = (text: string) =>
  text.toLowerCase().replaceAll("\u2011", "-").replaceAll("\u00a0", " ");

const SENTENCE = /(^| )[a-z']+ [a-z']+( |$)/;
type Say = (part: string) => string;

function byPattern(
  text: string,
  { patterns }: Lookup,
  language: string,
  meaning: string,
  say: Say,
): string | undefined {
  for (const { hint, form, places, translation, isOneWord, ...pattern } of patterns) {
    if (pattern.meaning && pattern.meaning !== meaning) continue;
    const found = text.includes(hint) ? form.exec(text) : null;
    if (!found) continue;
    let isOurs = true;
    const answer = translation.replace(PLACE, (_, place: string) => {
      const part = found[places.indexOf(place) + 1] ?? "";
      if (!place.startsWith("t")) {
        // "Payroll {x}" names a month; "Payroll has booked this salary" is a sentence of its own.
        if (isOneWord && SENTENCE.test(part)) isOurs = false;
        return translateDates(part, language);
      }
      const said = say(part);
      if (isOneWord && said === part && /\p{L}/u.test(part)) isOurs = false;
      return said;
    });
    if (isOurs) return answer;
  }
}

/** What stands between texts that are known by themselves, the widest gap first. */
const GAPS = [/( · | • )(?![^(]*\))/, /( \+ )(?![^(]*\))/, /(: | \(|\))/, /( · | • )/];

/** The texts of which a longer one is made; every second is what stands between them. */
export const partsOf = (text: string): string[] =>
  text.split(GAPS.find((gap) => gap.test(text)) ?? "\n");

/** The signs before and after a text, and what stands between them. "−₹20" is no sign but an amount. */
function splitSigns(text: string) {
  const [before = ""] = /^(?:(?![-+−]?[\p{Sc}\p{N}])[^\p{L}\p{N}])*/u.exec(text) ?? [];
  const [after = ""] = /[^\p{L}\p{M}\p{N}]*$/u.exec(text.slice(before.length)) ?? [];
  return { before, words: text.slice(before.length, text.length - after.length), after };
}

/** "✓ Done" and "Guests:" are known without their signs, or with others. */
function withoutSigns(text: string, lookup: Lookup, meaning: string): string | undefined {
  const { before, words, after } = splitSigns(text);
  const said = findWhole(words, lookup, meaning) ?? lookup.bare.get(plain(words));
  return said === undefined || !words ? undefined : before + said + after;
}

/** "Tables (4)" and "2 late · 5 open" are made of texts that are known by themselves. */
function inParts(text: string, say: Say): string | undefined {
  if (!/\p{L}/u.test(text)) return;
  const parts = partsOf(text);
  const { before, words, after } = splitSigns(text);
  const rest = text.slice(before.length);
  const saidRest = before && say(rest);
  if (saidRest && saidRest !== rest) return before + saidRest;
  if (parts.length === 1) {
    const list = text.split(", ");
    const items = list.length > 1 ? list.map(say) : list;
    if (items.every((item, index) => item !== list[index] || !/\p{L}/u.test(item))) {
      return items.join(", ");
    }
    const said = words === text ? words : say(words);
    return said === words ? undefined : before + said + after;
  }
  // Of a longer text, a known beginning says that it is ours and not somebody's note.
  const [first = ""] = parts;
  if (/\p{L}/u.test(first) && say(first) === first) return;
  const said = parts.map((part, index) => (index % 2 ? part : say(part)));
  return said.join("");
}

function lookupOf(known: Texts): Lookup {
  const ready = lookups.get(known);
  if (ready) return ready;
  const entries = Object.entries(known);
  const texts = entries.filter(([key]) => !key.includes("{"));
  const lookup = {
    texts: new Map(texts),
    lowerCase: new Map(texts.map(([key, translation]) => [key.toLowerCase(), translation])),
    bare: new Map(
      texts
        .map(([key, translation]) => [splitSigns(key), splitSigns(translation)] as const)
        .filter(([key]) => key.before || key.after)
        .map(([key, translation]) => [plain(key.words), translation.words]),
    ),
    patterns: [
      ...entries
        .filter(([key]) => key.includes("{") && !isSpelling(key))
        // "Could not save {x}: {x2}" answers before "Could not {x}" takes its words for a name.
        .sort(([one], [other]) => ownLength(other) - ownLength(one))
        .map(readPattern),
      ...SPELLINGS.map(([form, key, places]) => ({
        hint: "",
        form,
        places,
        translation: known[key] ?? key,
      })),
    ],
    answered: new Map<string, string>(),
  };
  lookups.set(known, lookup);
  return lookup;
}

const ownLength = (key: string) => key.replace(PLACE, "").length;

const isSpelling = (key: string) => SPELLINGS.some(([, name]) => name === key);

function readPattern([text, translation]: [string, string]): Pattern {
  const [key = "", meaning] = text.split("|");
  const places: string[] = [];
  const [hint = ""] = key.split(/\{\w+\}/).sort((one, other) => other.length - one.length);
  const parts = key.split(PLACE).map((part, index) => {
    if (index % 2 === 0) return part.replace(/[.*+?^$()|[\]\\]/g, "\\$&");
    places.push(part);
    return PLACE_FORMS[part.charAt(0)];
  });
  const words = key.replace(PLACE, "").match(/\p{L}+/gu) ?? [];
  const isOneWord = !meaning && words.length === 1;
  const form = new RegExp(`^${parts.join("")}$`, "u");
  return { hint, form, places, translation, meaning, isOneWord };
}
