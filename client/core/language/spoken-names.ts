import { translateText } from "./translate-text";

// Names for screen readers stand in attributes, and those stay as the screens write them. In another
// language the same words stand in a hidden text as well, and the element takes its name from there.

const NAMED = "[aria-label], [alt], [title]";
/** What guests and staff have typed, and what names itself in every language. */
const KEPT = '[translate="no"], [data-no-dom-translate="true"]';
const MARK = "spoken-";

/** The hidden texts by their words: hundreds of dishes share one "Remove". */
const texts = new Map<string, HTMLElement>();
let store: HTMLElement | undefined;
let next = 1;
let clearAt = 300;

/** Gives everything below the root its name in the language; English needs none. */
export function nameAloud(root: Element, language: string) {
  if (root.matches(NAMED)) nameElement(root, language);
  for (const element of root.querySelectorAll(NAMED)) nameElement(element, language);
  if (texts.size > clearAt) forgetUnused();
}

export function nameElement(element: Element, language: string) {
  const isKept = language === "en" || element.closest(KEPT) !== null;
  const title = element.getAttribute("title");
  const label = element.getAttribute("aria-label") ?? element.getAttribute("alt");
  const name = label || (title && isNameless(element) ? title : null);
  refer(element, "aria-labelledby", isKept ? null : name, language);
  // Also where it is the name: the browser would read the English title out beside it.
  refer(element, "aria-describedby", isKept ? null : title, language);
}

/** What has no role, such as the edge by which one drags, may be explained but not named. */
const NEVER_NAMED = ":is(div, span, i, b, p):not([role])";

/** Without words of its own an element is called by its title; otherwise the title explains it. */
const isNameless = (element: Element) =>
  !element.matches(NEVER_NAMED) &&
  !element.textContent?.trim() &&
  !(element as HTMLInputElement).labels?.length &&
  !element.querySelector("[aria-label], [alt]:not([alt=''])");

function refer(element: Element, relation: string, words: string | null, language: string) {
  const present = element.getAttribute(relation);
  // The screen has named the element by another one.
  if (present && !present.startsWith(MARK)) return;
  const meaning = element.closest("[data-meaning]")?.getAttribute("data-meaning") ?? "";
  const said = words && sayName(words, language, meaning);
  if (said && said !== words) {
    const { id } = hiddenText(said);
    if (present !== id) element.setAttribute(relation, id);
  } else if (present) {
    element.removeAttribute(relation);
  }
}

function sayName(words: string, language: string, meaning: string) {
  const said = meaning ? translateText(words, language, meaning) : words;
  return said === words ? translateText(words, language, "name") : said;
}

function hiddenText(words: string): HTMLElement {
  const known = texts.get(words);
  if (known) return known;
  if (!store) {
    store = document.createElement("div");
    store.hidden = true;
    store.dataset.noDomTranslate = "true";
  }
  if (!store.isConnected) document.body.append(store);
  const text = document.createElement("span");
  text.id = `${MARK}${next++}`;
  text.textContent = words;
  store.append(text);
  texts.set(words, text);
  return text;
}

/** The kitchen's board stays open for days, and every ticket has names of its own. */
function forgetUnused() {
  const used = new Set<string | null>();
  for (const relation of ["aria-labelledby", "aria-describedby"]) {
    for (const element of document.querySelectorAll(`[${relation}^="${MARK}"]`)) {
      used.add(element.getAttribute(relation));
    }
  }
  for (const [words, text] of texts) {
    if (used.has(text.id)) continue;
    text.remove();
    texts.delete(words);
  }
  clearAt = 300 + 2 * texts.size;
}
