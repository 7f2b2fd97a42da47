/*
 * Filters the help guides by a typed phrase. Each guide is flattened to a list of strings, once as
 * written and once as say returns it, and it stays when one string contains the phrase in either
 * case.
 */
import { AI_KEY_GUIDE, AI_PROVIDERS } from "../../ai";
import { HELP_GUIDES } from "./guides";
import type { HelpGuide } from "./help-guide";
import type { Say } from "./help-language";

/** The guides that say what is asked for, the page's own first. */
export function findHelpGuides(
  typed: string,
  pageGuide: HelpGuide | undefined,
  say: Say = (value) => value,
): HelpGuide[] {
  // Blank input becomes an empty string, which each text includes, so the whole list comes back.
  const query = typed.trim().toLowerCase();
  const others = HELP_GUIDES.filter((guide) => guide !== pageGuide);
  // The page's guide was taken out by identity above, so putting it in front doesn't list it
  // twice.
  const listed = pageGuide ? [pageGuide, ...others] : others;
  return listed.filter((guide) =>
    [...textsOf(guide), ...textsOf(say(guide))].some((text) => text.toLowerCase().includes(query)),
  );
}

function textsOf(guide: HelpGuide): string[] {
  return [
    guide.title,
    guide.summary,
    guide.badge,
    ...guide.steps.flatMap(({ title, desc }) => [title, desc]),
    ...guide.tips,
    ...guide.faqs.flatMap(({ q, a }) => [q, a]),
    ...(guide.featureCatalog ?? []).flatMap(({ title, desc, whereLabel }) => [
      title,
      desc,
      whereLabel,
    ]),
    ...(guide.showAiProviderKeys ? keyTexts() : []),
  ];
}

const keyTexts = () => [
  "API key",
  ...AI_KEY_GUIDE.flatMap(({ id, name, bestFor }) => [
    name,
    bestFor,
    AI_PROVIDERS[id].keyPlaceholder,
  ]),
];
