/**
 * Sorts low-rated comments into themes by keyword and words a short summary for each theme that
 * got at least one. The word lists become case-insensitive, Unicode-aware patterns that match
 * whole words, so "hour" matches but "hours" does not. Since the first matching theme wins, the
 * order of REVIEW_THEMES decides where a comment with two complaints goes.
 */
export type ThemeGroup = { label: string; ids: string[]; summary: string };
export type LowRatedComment = { id: string; text: string };

/** A comment joins the first theme that one of its words belongs to. */
export const REVIEW_THEMES = [
  {
    label: "Wait time & slow service",
    words: /slow|wait|waited|waiting|long|late|delay|delayed|forever|hour|minutes/,
    hint: "service speed or waiting times",
  },
  {
    label: "Food temperature & quality",
    words: /cold|lukewarm|stale|raw|overcooked|undercooked|burnt|soggy|dry|bland|salty/,
    hint: "dish temperature, freshness or preparation",
  },
  {
    label: "Order accuracy & packaging",
    words: /wrong|missing|forgot|mistake|spill|loose|tamper|packaging|bag|item/,
    hint: "missing items, order mix-ups or packaging",
  },
  {
    label: "Hospitality & staff attentiveness",
    words: /rude|unfriendly|apology|ignored|attitude|manager|waiter|server|attentive/,
    hint: "front-of-house communication or attentiveness",
  },
  {
    label: "Pricing, portions & billing",
    words: /price|expensive|overcharged|bill|portion|small|value|charge/,
    hint: "portion size, pricing or bill accuracy",
  },
  {
    label: "Cleanliness & ambience",
    words: /dirty|clean|hygiene|loud|noisy|smell|washroom|restroom|sticky/,
    hint: "table cleanliness, hygiene or noise levels",
  },
].map((theme) => ({
  ...theme,
  pattern: new RegExp(`(?<![\\p{L}\\p{N}_])(?:${theme.words.source})(?![\\p{L}\\p{N}_])`, "iu"),
}));

export function summariseReviewThemes(comments: readonly LowRatedComment[]): ThemeGroup[] {
  // The key undefined collects the comments without a theme, because that is what find returns for
  // them.
  const idsByTheme = new Map<(typeof REVIEW_THEMES)[number] | undefined, string[]>();
  for (const { id, text } of comments) {
    if (!id || !text.trim()) continue;
    // "Cold and slow" fits the first two themes and goes to waiting times, the earlier one. The
    // patterns carry no g flag, so test keeps no position between calls.
    const theme = REVIEW_THEMES.find(({ pattern }) => pattern.test(text));
    const ids = idsByTheme.get(theme);
    if (ids) ids.push(id);
    else idsByTheme.set(theme, [id]);
  }
  const rest = idsByTheme.get(undefined);
  // Taken out before the sort so that the general group stays last, however large it is.
  idsByTheme.delete(undefined);
  const groups = [...idsByTheme].map(([theme, ids]) => ({
    label: theme?.label ?? "",
    ids,
    summary:
      ids.length === 1
        ? `1 review mentions ${theme?.hint}.`
        : `${ids.length} reviews mention ${theme?.hint}.`,
  }));
  groups.sort((a, b) => b.ids.length - a.ids.length || a.label.localeCompare(b.label));
  if (rest) {
    const summary =
      rest.length === 1
        ? "1 review with general feedback."
        : `${rest.length} reviews with general feedback.`;
    groups.push({ label: "Other guest concerns", ids: rest, summary });
  }
  return groups;
}
