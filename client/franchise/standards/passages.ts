/*
 * Turns SOPs, course lessons and a free-form list of extras into one flat list of titled text
 * passages, then ranks such passages against a question by plain word matching. The builder drops
 * inactive and empty material and caps each text; the ranker works on whatever list it is handed
 * and keeps no state.
 */
import type { Database } from "../../../backend/schema";
import { isPlainObject } from "../../core/plain-object";
import type { Course } from "../console/data";

type Sop = Database["public"]["Tables"]["franchise_sops"]["Row"];
export type SopPassage = { id: string; title: string; text: string };

const LONGEST = 1800;
/**
 * Stored JSON may hold anything: what is no array counts as empty, and entries that are no plain
 * objects are left out.
 */
const recordsOf = (value: unknown) =>
  Array.isArray(value) ? (value as unknown[]).filter(isPlainObject) : [];
/**
 * Null, false and empty parts fall out before the join, so callers can write `value && text`
 * without leaving blank lines.
 */
const lines = (parts: unknown[]) => parts.filter(Boolean).join("\n").trim();

/** The brand's approved material, in pieces short enough to send with a question. */
export function buildSopPassages(
  sops: readonly Sop[],
  courses: readonly Course[],
  extra: unknown,
): SopPassage[] {
  const passages: SopPassage[] = [];
  // A passage without text is not added, since a title alone holds nothing to cite. The cut counts
  // string units and may fall in the middle of a word.
  const add = (id: string, title: string, text: string) =>
    text && passages.push({ id, title, text: text.slice(0, LONGEST) });

  for (const sop of sops) {
    if (sop.active === false) continue;
    const steps = recordsOf(sop.steps).map((step) => {
      const target = step.target_temp_or_metric;
      return `${step.step_no}. ${step.title}: ${step.instruction}${target ? ` [${target}]` : ""}`;
    });
    // The code serves as the id where there is one, so a citation reads FS-01 instead of the row's
    // id. Limits come before the long content, which keeps them inside the cut unless the summary
    // fills it.
    add(
      sop.code || sop.id,
      `${sop.code ? `${sop.code} · ` : ""}${sop.title} (v${sop.version || "1.0"})`,
      lines([
        sop.summary,
        sop.critical_limits && `Critical limits: ${sop.critical_limits}`,
        sop.content_markdown,
        steps.join("\n"),
      ]),
    );
  }
  for (const course of courses) {
    if (course.active === false) continue;
    for (const lesson of course.lessons) {
      const takeaways = Array.isArray(lesson.key_takeaways) ? lesson.key_takeaways : [];
      const steps = recordsOf(lesson.interactive_steps).map(
        ({ title, action_prompt, critical_warning: warning }) =>
          `${title}: ${action_prompt}${warning ? ` (${warning})` : ""}`,
      );
      // The lesson's sort_order makes the id: a course without a code and a lesson at 2 give
      // COURSE-2.
      add(
        `${course.code || "COURSE"}-${lesson.sort_order}`,
        `${course.title} — ${lesson.title}`,
        lines([
          lesson.summary_markdown,
          takeaways.length > 0 && `Key takeaways: ${takeaways.join("; ")}`,
          ...steps,
        ]),
      );
    }
  }
  for (const { id, code, title, text } of recordsOf(extra)) {
    if (typeof title !== "string" || typeof text !== "string") continue;
    // The number counts all passages so far, not just the extras: after two others the first
    // unnamed extra is SOP-3.
    add(String(id || code || `SOP-${passages.length + 1}`), title, text);
  }
  return passages;
}

/** Those that share most words with the question. The order stays where nothing speaks for another. */
export function rankSopPassages(question: string, passages: readonly SopPassage[], limit = 8) {
  // Punctuation becomes a space, so "oil?" matches "oil". Words of one character are dropped
  // because they would match nearly everything.
  const words = question
    .toLowerCase()
    // With the marks that Hindi writes its vowels with.
    .replace(/[^\p{L}\p{M}\p{N}\s]/gu, " ")
    .split(/\s+/)
    .filter((word) => word.length >= 2);
  // A word found in the title weighs 6 and in the text 2, or 8 for both, however often it occurs
  // there. Matching is by substring, so "oil" also hits "boiled".
  const scored = passages.map((passage) => {
    const title = passage.title.toLowerCase();
    const text = passage.text.toLowerCase();
    const score = words.reduce(
      (sum, word) => sum + (title.includes(word) ? 6 : 0) + (text.includes(word) ? 2 : 0),
      0,
    );
    return { passage, score };
  });
  // The sort runs on the new array made by map, so the caller's list keeps its order. Passages
  // that score 0 are kept and fill the places up to the limit.
  return scored
    .sort((a, b) => b.score - a.score)
    .slice(0, limit)
    .map(({ passage }) => passage);
}
