/*
 * Answers questions on the report through the AI, using the numbered facts it is given. A typed
 * question and a ready-made one both go through `askReportQuestion`, which sends the facts along,
 * has the reply checked against the same facts and only then shows it with the facts it cites. The
 * last error and answer are cleared before the request, and its result sets one or the other. The
 * facts themselves can be opened below, whether or not the AI is available.
 */
import { useState } from "react";
import { type AiAvailability, AiSetupNotice, runAiTask } from "../../ai";
import { submits } from "../../core/ui/submits";
import { type ReportFact, validateReportAnswer } from "./facts";
import type { ReportRange } from "./queries";

type Props = {
  restaurantId: string;
  range: ReportRange;
  facts: readonly ReportFact[];
  ai: AiAvailability;
};
type Answer = { text: string; isInsufficient: boolean; traceId: string; cited: ReportFact[] };

const SUGGESTIONS = [
  "What were total gross sales and average order value?",
  "Which hour had the highest paid order count?",
  "Which top dish generated the most gross revenue?",
];

/**
 * Follows the order of the citations. An id without a matching fact gives an empty array, which
 * `flatMap` removes: with facts a and b, the citations b, x, a give the facts b and a. The
 * preparation notes use it as well.
 */
export const citedFacts = (citations: readonly string[], facts: readonly ReportFact[]) =>
  citations.flatMap((id) => facts.find((fact) => fact.id === id) ?? []);

export function ReportQuestions({ restaurantId, range, facts, ai }: Props) {
  const [question, setQuestion] = useState("");
  const [isAsking, setIsAsking] = useState(false);
  const [error, setError] = useState("");
  const [answer, setAnswer] = useState<Answer | null>(null);

  async function askReportQuestion(suggestion?: string) {
    // The form passes nothing, so the typed question is used; a ready-made button passes its own
    // text. Blanks alone send nothing.
    const asked = (suggestion ?? question).trim();
    if (!asked) return;
    // Puts the ready-made question in the field for the user to see. The new state arrives only
    // with the next render, which is why the request uses `asked` and not `question`.
    if (suggestion) setQuestion(suggestion);
    setIsAsking(true);
    setError("");
    setAnswer(null);
    const input = { question: asked, range, facts: [...facts] };
    const result = await runAiTask({ restaurantId, task: "report_qa", input });
    setIsAsking(false);
    if (!result.ok) return setError(result.message);
    // A reply that came through can still fail this check; its reason is then shown and the
    // answer's text is not.
    const checked = validateReportAnswer(result.output, facts);
    if (!checked.valid) return setError(checked.reason);
    // The facts listed are those behind `validCitations`, while `insufficient`, which puts a
    // sentence before the text, and the trace id come straight from the reply.
    setAnswer({
      text: checked.answer,
      isInsufficient: result.output.insufficient,
      traceId: result.traceId,
      cited: citedFacts(checked.validCitations, facts),
    });
  }

  return (
    <section className="card flex flex-col gap-3">
      <header>
        <h2 className="kv-section-title">Traceable Report Q&A</h2>
        <p className="text-muted text-sm">
          Ask a question about the selected range ({range.from} to {range.to}). Answers use only
          numbered report facts and withhold any unverified figure.
        </p>
      </header>
      <AiSetupNotice availability={ai} label="AI Report Q&A is not active" />
      <form className="flex flex-wrap gap-2" onSubmit={submits(() => askReportQuestion())}>
        <input
          className="input min-w-0 flex-1 basis-64"
          aria-label="Ask a question about this report"
          placeholder="e.g. What were total gross sales and peak order hours?"
          maxLength={500}
          value={question}
          disabled={!ai.available || isAsking}
          onChange={(event) => setQuestion(event.target.value)}
        />
        <button
          type="submit"
          className="btn btn-primary"
          disabled={!ai.available || isAsking || !question.trim()}
        >
          {isAsking ? "Checking facts…" : "Ask Q&A"}
        </button>
      </form>
      {ai.available && (
        <div className="flex flex-wrap gap-2">
          {SUGGESTIONS.map((text) => (
            <button
              key={text}
              type="button"
              className="btn btn-sm"
              disabled={isAsking}
              onClick={() => askReportQuestion(text)}
            >
              {text}
            </button>
          ))}
        </div>
      )}
      {error && (
        <p role="alert" className="tone-danger rounded-xl p-4">
          {error}
        </p>
      )}
      {answer && (
        <output className="flex flex-col gap-2 rounded-xl bg-sunk p-4">
          <p className="whitespace-pre-line">
            {answer.isInsufficient && "Insufficient report facts to answer this question: "}
            {answer.text}
          </p>
          {answer.cited.length > 0 && (
            <div className="text-sm">
              <p className="font-semibold">Cited source facts ({answer.cited.length}):</p>
              {answer.cited.map(({ id, label, value }) => (
                <p key={id}>
                  [{id}] {label}: <b>{value}</b>
                </p>
              ))}
            </div>
          )}
          <p className="text-muted text-xs">Trace ID: {answer.traceId}</p>
        </output>
      )}
      <details className="text-sm">
        <summary className="font-semibold">Inspect numbered source facts ({facts.length})</summary>
        <div className="mt-2 max-h-48 overflow-y-auto rounded-xl bg-sunk p-3 font-mono text-xs">
          {facts.map(({ id, label, value }) => (
            <p key={id}>
              [{id}] {label}: {value}
            </p>
          ))}
        </div>
      </details>
    </section>
  );
}
