import { translateText } from "./translate-text";

/** What the screen wrote, and what we left there: a text that differs from it is the screen's new one. */
type Memory = { source: string; written: string };
const textMemory = new WeakMap<Text, Memory>();
const placeholderMemory = new WeakMap<Element, Memory>();

export const DOM_TRANSLATE_SKIP_TAGS = [
  "script",
  "style",
  "noscript",
  "code",
  "pre",
  "textarea",
  "svg",
] as const;
const MARKED = '[data-no-dom-translate="true"]';
const KEPT = [
  ...DOM_TRANSLATE_SKIP_TAGS,
  MARKED,
  // What guests and staff have typed: a guest called Bill, a dish called Open Sandwich.
  '[translate="no"]',
  // People write in these, and an option without a value is sent as its text.
  "[contenteditable]:not([contenteditable=false])",
  "option:not([value])",
].join();

export const isDomTranslationExcluded = (element: Element) => element.closest(KEPT) !== null;

/** One pass over everything below the root. It always starts from the screens' own English. */
export function translateDomTree(root: Node, language: string) {
  if (root instanceof Element && isDomTranslationExcluded(root)) {
    if (root.matches("textarea")) translatePlaceholder(root, language);
    return;
  }
  if (root instanceof Element) translatePlaceholder(root, language);
  const walker = document.createTreeWalker(
    root,
    NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT,
    (node) => {
      if (!(node instanceof Element)) return NodeFilter.FILTER_ACCEPT;
      translatePlaceholder(node, language);
      return node.matches(KEPT) ? NodeFilter.FILTER_REJECT : NodeFilter.FILTER_SKIP;
    },
  );
  while (walker.nextNode()) {
    const text = walker.currentNode as Text;
    if (!(text.previousSibling instanceof Text)) translateRun(text, language);
  }
}

/** The texts that stand in the element itself, not those of elements in it. */
export function translateOwnTexts(element: Element, language: string) {
  if (isDomTranslationExcluded(element)) return;
  for (const child of element.childNodes) {
    if (child instanceof Text && !(child.previousSibling instanceof Text)) {
      translateRun(child, language);
    }
  }
}

/**
 * A sentence with a number in it is several texts in a row. They are translated together where the
 * sentence is known, because other languages put the number elsewhere, and one by one otherwise.
 */
function translateRun(first: Text, language: string) {
  const meaning = meaningOf(first.parentElement);
  const run = [first];
  for (let next = first.nextSibling; next instanceof Text; next = next.nextSibling) run.push(next);
  const sources = run.map(sourceOf);
  if (run.length > 1) {
    const sentence = sources.join("");
    const translated = translateText(sentence, language, meaning);
    if (translated !== sentence) {
      run.forEach((text, index) => {
        write(text, sources[index] ?? "", index === 0 ? translated : "");
      });
      return;
    }
  }
  run.forEach((text, index) => {
    const source = sources[index] ?? "";
    write(text, source, translateText(source, language, meaning));
  });
}

/** "Today" is a page of ours and a date: `data-meaning` on an element or around it says which. */
const meaningOf = (element: Element | null) =>
  element?.closest("[data-meaning]")?.getAttribute("data-meaning") ?? "";

function sourceOf(text: Text): string {
  const memory = textMemory.get(text);
  return memory && memory.written === text.data ? memory.source : text.data;
}

function write(text: Text, source: string, translated: string) {
  if (text.data !== translated) text.data = translated;
  textMemory.set(text, { source, written: translated });
}

export function translatePlaceholder(field: Element, language: string) {
  const shown = field.getAttribute("placeholder");
  if (shown === null || field.matches(MARKED)) return;
  if (field.parentElement && isDomTranslationExcluded(field.parentElement)) return;
  const memory = placeholderMemory.get(field);
  const source = memory && memory.written === shown ? memory.source : shown;
  const translated = translateText(source, language, meaningOf(field));
  if (translated !== shown) field.setAttribute("placeholder", translated);
  placeholderMemory.set(field, { source, written: translated });
}
