import { getInterfaceLanguage, type Texts, textsOf } from "./interface-language";

type Pattern = {
  hint: string;
  form: RegExp;
  places: string[];
  translation: string;
  /** "Open {t}" has one word of its own: unless we know the rest, it is a dish like "Open Sandwich". */
  isOneWord?: boolean;
};
type Lookup = {
  texts: Map<string, string>;
  lowerCase: Map<string, string>;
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

const WEEKDAYS = "Mon|Tue|Wed|Thu|Fri|Sat|Sun";
// May is missing: by itself it would be somebody's name.
const MONTHS = "Jan|Feb|Mar|Apr|Jun|Jul|Aug|Sep|Oct|Nov|Dec";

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
  [new RegExp(`^(${WEEKDAYS}) (\\d+) May$`), "{t} {n} May", ["t", "n"]],
  [new RegExp(`^(${WEEKDAYS}) (\\d+) (${MONTHS})$`), "{t} {n} {t2}", ["t", "n", "t2"]],
  [new RegExp(`^(\\d+) (${MONTHS})$`), "{n} {t}", ["n", "t"]],
  [/^search\s+(.+?)(?:\.{0,3}|…)$/i, "Search {t}", ["t"]],
  [new RegExp(`^((?:${WEEKDAYS}) \\d+ \\w{3}) (\\d\\d:\\d\\d.*)$`), "{t} {x}", ["t", "x"]],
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

  const question = `${text}|${meaning}`;
  const answered = lookup.answered.get(question);
  if (answered !== undefined) return answered;
  const say = (part: string) => translateText(part, language, meaning);
  const answer = byPattern(trimmed, lookup, say) ?? inParts(text, trimmed, say) ?? text;
  if (lookup.answered.size >= MOST_ANSWERED) lookup.answered.clear();
  lookup.answered.set(question, answer);
  return answer;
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

function byPattern(text: string, { patterns }: Lookup, say: Say): string | undefined {
  for (const { hint, form, places, translation, isOneWord } of patterns) {
    const found = text.includes(hint) ? form.exec(text) : null;
    if (!found) continue;
    let isOurs = true;
    const answer = translation.replace(PLACE, (_, place: string) => {
      const part = found[places.indexOf(place) + 1] ?? "";
      if (!place.startsWith("t")) {
        // "Payroll {x}" names a month; "Payroll has booked this salary" is a sentence of its own.
        if (isOneWord && SENTENCE.test(part)) isOurs = false;
        return part;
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

/** "✓ Done", "Tables (4)" and "2 late · 5 open" are made of texts that are known by themselves. */
function inParts(text: string, trimmed: string, say: Say): string | undefined {
  if (!/\p{L}/u.test(trimmed)) return;
  const parts = partsOf(trimmed);
  if (parts.length === 1) {
    const list = trimmed.split(", ");
    const items = list.length > 1 ? list.map(say) : list;
    if (items.every((item, index) => item !== list[index])) {
      return text.replace(trimmed, () => items.join(", "));
    }
    const [, before = "", words = "", after = ""] =
      /^([^\p{L}\p{N}]*)(.*?)([^\p{L}\p{N}]*)$/su.exec(trimmed) ?? [];
    if (words === trimmed) return;
    const said = say(words);
    return said === words ? undefined : text.replace(trimmed, () => before + said + after);
  }
  const [sign = ""] = /^[^\p{L}\p{N}]*/u.exec(trimmed) ?? [];
  const rest = trimmed.slice(sign.length);
  const saidRest = sign && say(rest);
  if (saidRest && saidRest !== rest) return text.replace(trimmed, () => sign + saidRest);
  // Of a longer text, a known beginning says that it is ours and not somebody's note.
  const [first = ""] = parts;
  if (/\p{L}/u.test(first) && say(first) === first) return;
  const said = parts.map((part, index) => (index % 2 ? part : say(part)));
  return text.replace(trimmed, () => said.join(""));
}

function lookupOf(known: Texts): Lookup {
  const ready = lookups.get(known);
  if (ready) return ready;
  const entries = Object.entries(known);
  const texts = entries.filter(([key]) => !key.includes("{"));
  const lookup = {
    texts: new Map(texts),
    lowerCase: new Map(texts.map(([key, translation]) => [key.toLowerCase(), translation])),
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

function readPattern([key, translation]: [string, string]): Pattern {
  const places: string[] = [];
  const [hint = ""] = key.split(/\{\w+\}/).sort((one, other) => other.length - one.length);
  const parts = key.split(PLACE).map((part, index) => {
    if (index % 2 === 0) return part.replace(/[.*+?^$()|[\]\\]/g, "\\$&");
    places.push(part);
    return PLACE_FORMS[part.charAt(0)];
  });
  const isOneWord = (key.replace(PLACE, "").match(/\p{L}+/gu) ?? []).length === 1;
  return { hint, form: new RegExp(`^${parts.join("")}$`, "u"), places, translation, isOneWord };
}
