/*
 * Holds the plain data rules of staff courses: categories, cleaning of stored checkpoint and
 * question lists, film links, clock times, quiz marks and the choice of a progress record. The
 * functions are pure and share no state, so a caller may use them in whatever order it needs.
 * Questions normally pass through questionsOf before gradeQuiz, because stored lists arrive as
 * unknown values. Input that cannot be read gives an empty list or null instead of an exception.
 */
import { isPlainObject } from "../../core/plain-object";

/**
 * With `as const` the ids and tones keep their literal types, so code can derive a union of valid
 * ids from this list.
 */
export const ACADEMY_COURSE_CATEGORIES = [
  {
    id: "food_preparation",
    label: "Food Preparation & Plating",
    icon: "🍛",
    tone: "tone-warning",
  },
  {
    id: "equipment_operation",
    label: "Kitchen Equipment & Safety",
    icon: "🔥",
    tone: "tone-danger",
  },
  { id: "food_safety_haccp", label: "Food Safety & Hygiene", icon: "🧼", tone: "tone-success" },
  {
    id: "counter_guest_service",
    label: "POS, SoftPOS & Guest Service",
    icon: "💳",
    tone: "tone-primary",
  },
  { id: "store_management", label: "Shift Lead & Store Ops", icon: "📊", tone: "tone-info" },
] as const;

export type Checkpoint = {
  id: string;
  timestamp_label: string;
  title: string;
  action_prompt: string;
  critical_warning?: string;
};
export type Question = {
  id: string;
  question: string;
  options: string[];
  /**
   * gradeQuiz compares this with the learner's answer by strict equality, so both must be numbers
   * counted from the same base.
   */
  correct_index: number;
  explanation: string;
};

/**
 * A value that is no array becomes an empty list, and entries that are not plain objects are
 * dropped. The fields inside an entry are not checked: the casts below rest on whoever stored the
 * data.
 */
const recordsOf = (value: unknown) =>
  Array.isArray(value) ? (value as unknown[]).filter(isPlainObject) : [];
export const checkpointsOf = (value: unknown) => recordsOf(value) as Checkpoint[];
export const questionsOf = (value: unknown) => recordsOf(value) as Question[];

/** The address at which a film of the two known film sites plays within a page. */
export function toVideoEmbedUrl(url: string | null | undefined): string | null {
  const text = url?.trim();
  if (!text) return null;
  const youtube =
    /youtube\.com\/watch\?v=([\w-]{6,})/.exec(text) ??
    /youtu\.be\/([\w-]{6,})/.exec(text) ??
    /youtube\.com\/embed\/([\w-]{6,})/.exec(text);
  if (youtube) return `https://www.youtube.com/embed/${youtube[1]}`;
  // Vimeo ids are digits alone, so a page of that site without a number after the slash gives
  // null.
  const vimeo = /vimeo\.com\/(\d+)/.exec(text);
  return vimeo ? `https://player.vimeo.com/video/${vimeo[1]}` : null;
}

/** "1:30" is 90 seconds. */
export function parseClockDuration(text: string | null | undefined): number | null {
  if (!text) return null;
  const parts = text.trim().split(":").map(Number);
  if (parts.some(Number.isNaN)) return null;
  // A bare "90" is refused, since it could mean minutes or seconds.
  if (parts.length !== 2 && parts.length !== 3) return null;
  // Each step lifts the sum by one unit of sixty: "1:02:03" runs 1, then 62, then 3723 seconds.
  return parts.reduce((sum, part) => sum * 60 + part, 0);
}

export function gradeQuiz(questions: readonly Question[], answers: Record<string, number>) {
  // A question left unanswered reads as undefined, which equals no index, and so counts as wrong.
  const correct = questions.filter(({ id, correct_index }) => answers[id] === correct_index);
  // A whole percentage: 2 right out of 3 is 66.67 and becomes 67. The list must hold at least one
  // question, because 0 / 0 is not a number.
  return Math.round((correct.length / questions.length) * 100);
}

type Progress = { course_id: string; outlet_id: string; staff_name: string };
/**
 * Names are matched without regard to case or outer spaces, so " Asha" and "asha" are one learner.
 */
const keyOf = (name: string) => name.trim().toLowerCase();

/**
 * The learner's own record; without one, what the last learner here has ticked. Score, certificate and name stay with
 * whom they belong to.
 */
export function progressFor<Row extends Progress>(
  rows: readonly Row[],
  courseId: string,
  outletId: string,
  learner: string,
): { own: Row | null; ticked: Row | null } {
  const here = rows.filter((row) => row.course_id === courseId && row.outlet_id === outletId);
  const own = here.find(({ staff_name }) => keyOf(staff_name) === keyOf(learner)) ?? null;
  // The fallback takes the first row in the order given, so the caller must pass rows newest first
  // for it to be the last learner's. Callers should read personal results from `own`, since
  // `ticked` may belong to somebody else.
  return { own, ticked: own ?? here[0] ?? null };
}
