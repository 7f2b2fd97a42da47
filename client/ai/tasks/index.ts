/*
 * Links each AI task name to its form and is the way in for callers. `buildAiTaskRequest` makes
 * the request; once the AI has answered, `parseAiTaskOutput` parses the text and reads it with the
 * same task and input.
 */
import type { AiTask } from "../../../relays/ai/providers";
import { parseAiJson } from "./answer-json";
import { complaintCluster, reviewReplyDraft } from "./guests";
import { allergenSuggest, menuDescription, menuEnrich, menuImport, menuTranslation } from "./menu";
import { receiptOcr, stockCount, supplierInvoice } from "./papers";
import { prepSuggestion, reportQuestion, settingsHelp, sopAnswer } from "./questions";
import { AiTaskInputError } from "./reading";
import type { AiTaskForm, AiTaskRequest } from "./request";

/**
 * `satisfies` demands a form for each task yet keeps each form's own type, from which the input
 * and output types below are derived.
 */
const FORMS = {
  menu_description: menuDescription,
  menu_translation: menuTranslation,
  allergen_suggest: allergenSuggest,
  menu_import: menuImport,
  menu_enrich: menuEnrich,
  receipt_ocr: receiptOcr,
  supplier_invoice: supplierInvoice,
  stock_count: stockCount,
  report_qa: reportQuestion,
  report_question: reportQuestion,
  settings_help: settingsHelp,
  sop_answer: sopAnswer,
  review_reply_draft: reviewReplyDraft,
  complaint_cluster: complaintCluster,
  prep_suggestion: prepSuggestion,
} satisfies Record<AiTask, unknown>;

export type AiTaskInput<Task extends AiTask> = Parameters<(typeof FORMS)[Task]["ask"]>[0];
export type AiTaskOutput<Task extends AiTask> = ReturnType<(typeof FORMS)[Task]["read"]>;

const formOf = <Task extends AiTask>(task: Task) => {
  // `hasOwn` also turns away inherited names such as "toString", which a plain lookup would find.
  if (!Object.hasOwn(FORMS, task)) throw new AiTaskInputError("Unknown AI task.");
  return FORMS[task] as unknown as AiTaskForm<AiTaskInput<Task>, AiTaskOutput<Task>>;
};

export function buildAiTaskRequest<Task extends AiTask>(
  task: Task,
  input: AiTaskInput<Task>,
): AiTaskRequest {
  return formOf(task).ask(input);
}

export function parseAiTaskOutput<Task extends AiTask>(
  task: Task,
  answer: string,
  input: AiTaskInput<Task>,
): AiTaskOutput<Task> {
  // `parseAiJson` throws when nothing can be read, so `read` only gets an object.
  return formOf(task).read(parseAiJson(answer), input);
}
