/*
 * Searches the client's sources and the database migrations for texts that people see and fails
 * for those without a translation. knowledgeAt loads the tables a page at a given address would
 * get and returns a check built from them, so a text must be reachable from that page and not
 * merely exist somewhere. Only Korean is loaded; texts.test.ts holds the Hindi keys to the same
 * set. What is missing comes out as an instruction that names the folder whose tables need the
 * text.
 */
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { dirname } from "node:path";
import { beforeAll, expect, test } from "vitest";
import { isEnglishOnPurpose, isEnglishThroughout } from "../../scripts/english-on-purpose";
import { PLACE, refusalsIn, type ShownText, shownTexts } from "../../scripts/shown-texts";
import {
  loadLanguage,
  type Texts,
  textsComeFrom,
  textsOf,
} from "../core/language/interface-language";
import { partsOf, translateText } from "../core/language/translate-text";
import { collectTexts } from "./texts";

/** What guests' phones show; they load their own texts only. */
const GUESTS_SCREENS =
  /^client\/(guest\/(?!qr-codes|order-terminal)|menu\/dish\/|core\/payments\/)/;

/**
 * Paths are relative to the working directory, so the tests have to run from the folder that holds
 * client. Backslashes become slashes because the patterns here and in GUESTS_SCREENS expect them.
 */
const SOURCES = readdirSync("client", { recursive: true, encoding: "utf8" })
  .map((name) => `client/${name.replaceAll("\\", "/")}`)
  .filter((file) => /\.tsx?$/.test(file) && !/\.test\.|\/texts\.\w+\.ts$|\.d\.ts$/.test(file));

beforeAll(async () => {
  textsComeFrom(collectTexts);
  await loadLanguage("ko");
  // The set is declared further down, which works because this callback runs only after the whole
  // module has been evaluated.
  for (const key of Object.keys(textsOf("ko") ?? {})) {
    // Brings keys into the form of the scanned texts: places become PLACE, and the meaning after
    // the bar goes, so "Today|date" counts as "Today".
    keys.add(key.replace(/\{\w+\}/g, PLACE).replace(/\|.*/, ""));
  }
});

test("every text of a screen stands in Hindi and Korean beside it", async () => {
  // The two addresses stand for the two ways of loading: /t/table counts as a guest page and gets
  // the first batch only, while /floor gets the remaining tables too.
  const [staff, guests] = [await knowledgeAt("/floor"), await knowledgeAt("/t/table")];
  const missing = SOURCES.filter((file) => !isEnglishThroughout(file))
    .flatMap(shownTexts)
    .filter(
      ({ text, file }) => !(GUESTS_SCREENS.test(file) ? guests : staff)(text) || isLeftAsItIs(text),
    );
  expect(missing.map((found) => tell(found, homeOf(found.file)))).toEqual([]);
});

test("every refusal of the database stands in Hindi and Korean beside a screen that calls it", async () => {
  const isKnown = await knowledgeAt("/floor");
  const missing = readdirSync("database/migrations")
    .flatMap((name) => refusalsIn(`database/migrations/${name}`))
    .filter(({ text }) => !isKnown(text));
  // The sources are read only for the message, to find the screen that calls the refusing
  // function, so a clean run saves the work.
  if (missing.length === 0) return;
  const sources = SOURCES.map((file) => ({ file, source: readFileSync(file, "utf8") }));
  // An empty name is ruled out first, since a search for "" in quotes would hit any file with an
  // empty string literal.
  const callerOf = (name: string) =>
    sources.find(({ source }) => name && source.includes(`"${name}"`))?.file;
  expect(
    missing.map((found) => tell(found, homeOf(callerOf(found.raisedBy) ?? "client/shell/x"))),
  ).toEqual([]);
});

/** Asks the page itself, for a name to read aloud as well. */
function isLeftAsItIs(text: string) {
  // A text that is a key or is English on purpose needs no further question. Any other one is
  // reported when translateText gives it back unchanged both without a meaning and as a "name",
  // even if knowledgeAt accepted it.
  if (keys.has(text) || isEnglishOnPurpose(text)) return false;
  const sample = text.replaceAll(PLACE, "7");
  return ["", "name"].every((meaning) => translateText(sample, "ko", meaning) === sample);
}
const keys = new Set<string>();

const tell = ({ text, file, line }: ShownText, home: string) =>
  `“${text}” (${file}:${line}): add it to ${home}/texts.hi.ts and texts.ko.ts, with {n} for a number and {x} for a name. ` +
  "If it stays English: scripts/english-on-purpose.ts";

/** The nearest folder that has texts, or else the file's own. */
function homeOf(file: string): string {
  // For client/backoffice/expenses/BudgetBar.tsx this tries client/backoffice/expenses, then
  // client/backoffice, and stops before client itself.
  for (
    let folder = dirname(file);
    folder !== "client" && folder !== ".";
    folder = dirname(folder)
  ) {
    if (existsSync(`${folder}/texts.ko.ts`)) return folder;
  }
  return dirname(file);
}

/** Answers whether a page at this address can say a text in another language. */
async function knowledgeAt(pathname: string) {
  const texts: Texts = {};
  // collectTexts may hand over its texts in two batches, so each part is merged into the same
  // object.
  await collectTexts("ko", pathname, (part) => Object.assign(texts, part));
  const keys = Object.keys(texts).map((key) => key.replace(/\|.*/, ""));
  const whole = new Set(keys.map((key) => simplify(key.replace(/\{\w+\}/g, PLACE))));
  // A pattern needs at least two letters outside its places. One like "{n} {x}" would otherwise
  // fit nearly any text and hide what is missing.
  const patterns = keys.filter(
    (key) => key.includes("{") && /\p{L}.*\p{L}/u.test(withoutPlaces(key)),
  );
  const forms = patterns.map(readForm);

  function isKnown(text: string): boolean {
    const plain = simplify(text);
    // Without two letters in a row, as in "7 %", there is nothing to translate, so the text counts
    // as known.
    if (!/\p{L}{2}/u.test(plain) || whole.has(plain) || isEnglishOnPurpose(text)) return true;
    // A digit stands in for each place, so that forms made for numbers can match.
    const sample = plain.replaceAll(PLACE, "7");
    // The page knows the forms of counts, dates and numbers by itself.
    if (partsOf(plain).length === 1 && translateText(sample, "ko") !== sample) return true;
    // English words in a place stay English, unless it is one for texts.
    const fits = ({ hint, form, kinds }: ReturnType<typeof readForm>) =>
      sample.includes(hint) &&
      form
        .exec(sample)
        ?.slice(1)
        .every((part, index) =>
          kinds[index] === "t" ? isKnown(part) : !/\p{L}{2}/u.test(part) || whole.has(part),
        );
    if (forms.some(fits)) return true;
    // The texts are at the even positions and what separates them at the odd ones, so only the
    // even parts must be known. Each part goes through isKnown again, which allows a pattern
    // inside a longer line.
    const parts = partsOf(plain);
    const list = plain.split(", ");
    return (
      (parts.length > 1 && parts.filter((_, index) => index % 2 === 0).every(isKnown)) ||
      (list.length > 1 && list.every(isKnown))
    );
  }
  return isKnown;
}

/** The page finds a text whatever its letters' case and the signs around it. */
const simplify = (text: string) => {
  // "  Save… " becomes "save". A text made of signs alone would end up empty, so it keeps its
  // trimmed form instead.
  const lower = text.toLowerCase().replace(/\s+/g, " ").trim();
  return lower.replace(/^[^\p{L}\p{N}¤]+|[^\p{L}\p{N}¤]+$/gu, "") || lower;
};
const withoutPlaces = (key: string) => key.replace(/\{\w+\}/g, "");

/**
 * Turns a key with places into a matcher. "Step {n} of {x}" gives the fixed pieces "step ", " of "
 * and "", the kinds "n" and "x", and a form that captures what stands in each place.
 */
function readForm(key: string) {
  const fixed = simplify(key.replace(/\{\w+\}/g, PLACE)).split(PLACE);
  // The longest fixed piece serves as a quick test before the regular expression runs. toSorted
  // leaves the array alone, whose order the form still needs.
  const [hint = ""] = fixed.toSorted((one, other) => other.length - one.length);
  const kinds = [...key.matchAll(/\{(\w)\w*\}/g)].map(([, kind]) => kind);
  // Signs such as "?" or "(" in a text must match themselves and not act as part of the
  // expression.
  const escaped = fixed.map((part) => part.replace(/[.*+?^$()|[\]\\{}]/g, "\\$&"));
  return { hint, kinds, form: new RegExp(`^${escaped.join("(.+?)")}$`, "u") };
}
