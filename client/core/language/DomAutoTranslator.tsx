/*
 * Translates the whole page when the language changes, then watches the body for what is put in or
 * rewritten later. Each batch of changes is sorted into elements whose own texts changed and
 * elements that were added, and the two get different work. The component itself draws nothing.
 */
import { useLayoutEffect } from "react";
import { textsOf, useInterfaceLanguage } from "./interface-language";
import { nameAloud, nameElement } from "./spoken-names";
import { translateDomTree, translateOwnTexts, translatePlaceholder } from "./translate-page";

/** Screens are written in English; this shows the whole page in the chosen language. */
export function DomAutoTranslator() {
  const [language] = useInterfaceLanguage();
  const texts = textsOf(language);

  useLayoutEffect(() => {
    document.documentElement.lang = language;
    translateDomTree(document.body, language);
    nameAloud(document.body, language);
    if (!texts) return;
    // Observers run before the browser paints: nobody sees the English first.
    const observer = new MutationObserver((changes) => {
      translateChanges(changes, language);
      // Our own writes are changes, too.
      observer.takeRecords();
    });
    observer.observe(document.body, {
      subtree: true,
      childList: true,
      characterData: true,
      attributeFilter: ["placeholder", "aria-label", "alt", "title"],
    });
    return () => observer.disconnect();
  }, [language, texts]);
  return null;
}

function translateChanges(changes: MutationRecord[], language: string) {
  // Sets, for one element may turn up in many changes of a batch and needs its work done once.
  const rewritten = new Set<Element>();
  const added = new Set<Element>();
  for (const { type, target, addedNodes, attributeName } of changes) {
    if (attributeName === "placeholder") translatePlaceholder(target as Element, language);
    else if (type === "attributes") nameElement(target as Element, language);
    // A changed text node is no Element, so its parent stands for it; that is null once the node
    // is detached.
    const element = target instanceof Element ? target : target.parentElement;
    if (element && type !== "attributes") rewritten.add(element);
    for (const node of addedNodes) if (node instanceof Element) added.add(node);
  }
  // An element may be gone again by the time the changes are handed over.
  for (const element of rewritten) if (element.isConnected) translateOwnTexts(element, language);
  for (const element of added) {
    if (!element.isConnected) continue;
    translateDomTree(element, language);
    nameAloud(element, language);
  }
}
