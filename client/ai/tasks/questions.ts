/*
 * Builds the questions put to the AI about reports, kitchen preparation, settings and staff
 * passages, and reads the answers back. In each form `ask` refuses unusable input, clips the texts
 * and hands system text and prompt lines to `aiRequest`. `read` then gets the parsed answer
 * together with the same input, because ids and keys in the answer count only if that input holds
 * them. The property names in the last prompt line of a form are the ones its `read` looks up, so
 * the two change together. `findUncitedFigures` stands apart from the forms: it compares the
 * numbers of a finished text with those of the facts.
 */
import { isPlainObject } from "../../core/plain-object";
import { AiTaskInputError, clipAiText, readKnownIds, requireAiField } from "./reading";
import { type AiTaskForm, aiRequest } from "./request";

/** One numbered figure of a report: all that the AI may speak of. */
export type AiFact = { id: string; label: string; value: string | number };

/**
 * A fact { id: "f1", label: "Sales", value: 1250 } becomes "[f1] Sales: 1250". The id is cut at 40
 * characters, the same limit that `readKnownIds` uses by default. An id has to fit in it, because
 * the cut id from the answer is compared with the whole one of the fact.
 */
const factLine = ({ id, label, value }: AiFact) =>
  `[${clipAiText(id, 40)}] ${clipAiText(label, 160)}: ${clipAiText(value, 160)}`;

/**
 * What a report question is made from. The order of `facts` matters, because the prompt takes the
 * first 120 of them.
 */
export type ReportQuestion = {
  question: string;
  /**
   * Goes into the prompt as text, cut at 12 characters; a day such as 2024-05-01 needs 10.
   */
  range: { from: string; to: string };
  facts: AiFact[];
};
/**
 * `citations` holds ids of facts from the question, each once. When it is empty, `insufficient` is
 * true, whatever the AI said.
 */
export type ReportAnswer = { answer: string; citations: string[]; insufficient: boolean };

export const reportQuestion: AiTaskForm<ReportQuestion, ReportAnswer> = {
  // An empty list of facts is still asked about, with "(none)" in its place, so that the AI can
  // say the figures are insufficient. `prepSuggestion` refuses the same case.
  ask({ question, range, facts = [] }) {
    // Blanks alone count as missing, since the check trims first. It throws before a request is
    // built.
    requireAiField(question, "Question");
    return aiRequest(
      "You answer questions about a restaurant's sales from the numbered facts only. Every number in your answer must stand in a fact, and you cite the ids of the facts that you used. When the facts can't answer the question, say so and set insufficient to true. Never guess causes such as weather, holidays or events.",
      [
        `Business days from ${clipAiText(range?.from, 12)} to ${clipAiText(range?.to, 12)}`,
        "Facts:",
        ...(facts.length ? facts.slice(0, 120).map(factLine) : ["(none)"]),
        "",
        `Question: ${clipAiText(question, 500)}`,
        'Answer as {"answer": text, "citations": [fact ids], "insufficient": true or false}.',
      ],
    );
  },
  // Takes the same input as `ask`, because the answer's ids mean nothing without the facts they
  // point to.
  read(answer, { facts = [] }) {
    // With the single fact "f1", the citations ["f1", "f1", "f9"] come out as ["f1"]. Anything but
    // a list gives an empty one.
    const citations = readKnownIds(answer.citations, facts);
    // `insufficient` needs a real true from the AI or an empty list of citations; the text "true"
    // alone doesn't set it. The answer's text is kept in either case, so a caller has to look at
    // the flag before showing it.
    return {
      answer: clipAiText(answer.answer, 1500),
      citations,
      insufficient: answer.insufficient === true || citations.length === 0,
    };
  },
};

export type PrepInput = { day: string; facts: AiFact[] };

/**
 * Notes for the chef from figures that were calculated beforehand. The result has no flag for a
 * missing source: an empty `citations` is the only sign of it.
 */
export const prepSuggestion: AiTaskForm<PrepInput, { notes: string; citations: string[] }> = {
  ask({ day, facts }) {
    // Covers a missing list as well as an empty one. Without facts there would be nothing for the
    // notes to cite, so no request is built.
    if (!facts?.length) {
      throw new AiTaskInputError("Preparation notes need calculated figures first.");
    }
    return aiRequest(
      "You turn calculated kitchen preparation figures into short notes for a chef. Use and cite the given facts only, and never add a quantity that is not in them.",
      [
        `Day that is being prepared: ${clipAiText(day, 20) || "(none)"}`,
        "Facts:",
        ...facts.slice(0, 80).map(factLine),
        "Write three to six short bullet lines.",
        'Answer as {"notes": text, "citations": [fact ids]}.',
      ],
    );
  },
  // Notes are kept even if no citation survives. `facts` needs no default here, since `ask` has
  // already refused an input without them.
  read: (answer, { facts }) => ({
    notes: clipAiText(answer.notes, 1500),
    citations: readKnownIds(answer.citations, facts),
  }),
};

/**
 * The question with everything the answer may point to: `areas` bounds the ids and `proposable`
 * bounds the one change.
 */
export type SettingsQuestion = {
  question: string;
  areas: { id: string; title: string; summary: string }[];
  /** What the answer may propose to change, and within which limits. */
  proposable: {
    /**
     * Compared whole and exactly with the key in the answer, while the prompt shows 60 characters
     * of it. A key therefore has to fit in 60 to be found again.
     */
    key: string;
    /**
     * Decides how a proposed value is read: a boolean must match its type exactly, a number may
     * also come as text.
     */
    type: "boolean" | "number";
    /**
     * Optional, like `max`. A missing limit is left out of the prompt and counts as infinite when
     * the proposal is checked.
     */
    min?: number;
    max?: number;
    label: string;
    /**
     * Shown to the AI as "now ..." and not used when the answer is read.
     */
    current: boolean | number;
  }[];
};
export type SettingsHelpAnswer = {
  /**
   * At most four, in the order in which the AI named them.
   */
  areaIds: string[];
  explanation: string;
  /**
   * Null when the AI proposed nothing or when the proposal failed a check. It is a suggestion for
   * the user to confirm; nothing is changed here.
   */
  proposal: { key: string; value: boolean | number; reason: string } | null;
};

export const settingsHelp: AiTaskForm<SettingsQuestion, SettingsHelpAnswer> = {
  // Only the question is required. Without changeable keys the prompt says "(none)", and a
  // proposal that comes back all the same finds no setting in `readProposal`.
  ask({ question, areas = [], proposable = [] }) {
    requireAiField(question, "Question");
    // A setting becomes a line such as: minutes (number min 1 max 60) "Warn", now 8.
    const keys = proposable.slice(0, 30).map((setting) => {
      // Compared with undefined and not tested for truth, because a limit of 0 is a real limit and
      // has to reach the AI.
      const min = setting.min === undefined ? "" : ` min ${setting.min}`;
      const max = setting.max === undefined ? "" : ` max ${setting.max}`;
      const label = clipAiText(setting.label, 80);
      return `${clipAiText(setting.key, 60)} (${setting.type}${min}${max}) "${label}", now ${setting.current}`;
    });
    return aiRequest(
      "You help restaurant owners find the right setting, choosing only among the listed areas. You may propose at most one change, and only to a listed changeable key within its limits. Never claim that a change was made: the user has to confirm it.",
      [
        "Areas:",
        ...areas
          .slice(0, 80)
          .map(
            ({ id, title, summary }) =>
              `${clipAiText(id, 40)}: ${clipAiText(title, 80)}. ${clipAiText(summary, 160)}`,
          ),
        "",
        "Changeable keys:",
        ...(keys.length ? keys : ["(none)"]),
        "",
        `Question: ${clipAiText(question, 500)}`,
        'Answer as {"area_ids": [area ids], "explanation": one or two plain sentences, "proposal": {"key": text, "value": true, false or a number, "reason": text} or null}.',
      ],
    );
  },
  // The ids are cut to four after the unknown ones are gone, so an invented area takes no place
  // from a real one.
  read: (answer, { areas = [], proposable = [] }) => ({
    areaIds: readKnownIds(answer.area_ids, areas).slice(0, 4),
    explanation: clipAiText(answer.explanation, 600),
    proposal: readProposal(answer.proposal, proposable),
  }),
};

/**
 * Turns the AI's proposal into a change that fits a listed setting, or null. The checks run from
 * the outside in: shape, key, type, limits. A failure at any of them drops the whole proposal, and
 * the explanation beside it stays.
 */
function readProposal(proposal: unknown, proposable: SettingsQuestion["proposable"]) {
  if (!isPlainObject(proposal)) return null;
  // Only an exact match counts. A missing key is undefined and equals none of the listed ones.
  const setting = proposable.find(({ key }) => key === proposal.key);
  if (!setting) return null;
  // The infinite defaults let both comparisons below hold for a setting without limits.
  const { key, type, min = -Infinity, max = Infinity } = setting;
  const reason = clipAiText(proposal.reason, 300);
  const { value } = proposal;
  // No conversion here: Boolean("false") would be true and turn the proposal into its opposite.
  if (type === "boolean") return typeof value === "boolean" ? { key, value, reason } : null;
  // Blank text is ruled out because Number("") is 0, which could pass as a real value.
  const isNumber = typeof value === "number" || (typeof value === "string" && value.trim() !== "");
  // Other types become NaN instead of being converted, since Number(true) would be 1.
  const number = isNumber ? Number(value) : Number.NaN;
  // `isFinite` is needed besides the limits, because without a `max` Infinity would fit. The
  // limits are compared before rounding: with a `max` of 60, the value 60.4 is refused and not
  // rounded down to 60.
  const fits = Number.isFinite(number) && number >= min && number <= max;
  // "12.6" within 1 to 60 gives 13. Between whole limits, rounding can't lead out of the range.
  return fits ? { key, value: Math.round(number), reason } : null;
}

/**
 * The prompt takes the first eight passages and 1800 characters of each, so the most fitting ones
 * belong at the front.
 */
export type SopQuestion = {
  question: string;
  passages: { id: string; title: string; text: string }[];
};
/**
 * With `notFound` the answer is empty. `citations` may still hold ids then, if the AI named some
 * and set not_found itself.
 */
export type SopAnswer = { answer: string; citations: string[]; notFound: boolean };

export const sopAnswer: AiTaskForm<SopQuestion, SopAnswer> = {
  ask({ question, passages }) {
    requireAiField(question, "Question");
    // Checked after the question, so an input that lacks both is told about the question first.
    if (!passages?.length) {
      throw new AiTaskInputError("There is no approved material to answer from.");
    }
    // Each passage takes two lines, its id with the title and then its text; `flatMap` puts them
    // into the one flat list that `aiRequest` joins.
    return aiRequest(
      "You answer questions of restaurant staff from the approved passages only and cite their ids. When the passages do not hold the answer, set not_found to true and do not answer from general knowledge.",
      [
        ...passages
          .slice(0, 8)
          .flatMap(({ id, title, text }) => [
            `[${clipAiText(id, 60)}] ${clipAiText(title, 120)}`,
            clipAiText(text, 1800),
          ]),
        "",
        `Question: ${clipAiText(question, 500)}`,
        'Answer as {"answer": text, "citations": [passage ids], "not_found": true or false}.',
      ],
    );
  },
  read(answer, { passages }) {
    // The limit of 60 matches the one for passage ids in `ask`. With the default of 40, an id of
    // 50 characters would be cut and no longer equal its passage.
    const citations = readKnownIds(answer.citations, passages, 60);
    // An answer that cites none of the given passages counts as not found, even if the AI was sure
    // of it.
    const notFound = answer.not_found === true || citations.length === 0;
    // The text is emptied here, so an answer without a source can't be shown by a caller that
    // overlooks the flag.
    return { answer: notFound ? "" : clipAiText(answer.answer, 2000), citations, notFound };
  },
};

/**
 * Finds numbers as text and drops the commas, so that "₹45,612.50" and "45612.50" compare as
 * equal. Signs, currency and percent marks stay outside. A date falls apart: 2024-05-01 gives
 * "2024", "05" and "01".
 */
const figuresIn = (text: string) =>
  (text.match(/\d[\d,]*(?:\.\d+)?/g) ?? []).map((found) => found.replace(/,/g, ""));

/** Decimals may be cut short, but nobody who wrote 3,128 has spoken of 12. */
const isFigureOf = (known: string, figure: string) =>
  known === figure || (known.startsWith(figure) && known.slice(0, figure.length + 1).includes("."));

/** The figures of a text that stand in none of the facts. */
export function findUncitedFigures(text: string, facts: readonly AiFact[]): string[] {
  // Labels count as well as values, so a number in a label such as "Top 10 dishes" may be
  // repeated. The ids of the facts don't count.
  const known = facts.flatMap(({ label, value }) => figuresIn(`${label} ${value}`));
  // A year and month anywhere in the text make four-digit numbers from 1900 to 2099 pass as years.
  // Without such a date, 2024 has to stand in a fact like any other number.
  const hasDate = /\d{4}-\d{2}/.test(text);
  // The set names each figure once, in the order of first appearance.
  return [...new Set(figuresIn(text))].filter((figure) => {
    const isYear = hasDate && /^(19|20)\d\d$/.test(figure);
    // Single digits pass, since they are often mere counting words. Against the fact 45612.50 the
    // figure 45612 passes, because the next character is the point. 456 doesn't, because a digit
    // follows, and neither does 45613, because decimals may be cut but not rounded up.
    return figure.length > 1 && !isYear && !known.some((fact) => isFigureOf(fact, figure));
  });
}
