/*
 * Answers a typed question from a brand's active manuals and course lessons by way of an AI task.
 * Source rows are fetched by a query, built into passages together with the restaurant's own
 * settings, and ranked against the question before they are sent. The reply carries passage ids,
 * which are looked up in the same passage list to show the cited text.
 */
import { useQuery } from "@tanstack/react-query";
import { useMemo, useState } from "react";
import { AiSetupNotice, type AiTaskOutput, runAiTask, useAiAvailability } from "../../ai";
import { supabase } from "../../core/backend/supabase";
import type { Restaurant } from "../../core/session/app-context";
import { submits } from "../../core/ui/submits";
import { type Course, isHeadOffice } from "../console/data";
import type { HqInputs } from "../console/inputs";
import { buildSopPassages, rankSopPassages } from "./passages";

/**
 * A restaurant with no franchisor gets empty lists without a request being sent.
 */
async function readSources(franchisorId: string | null) {
  if (!franchisorId) return { sops: [], courses: [] };
  // Both requests run at the same time. The second order on courses sorts the lessons inside each
  // course, not the courses themselves, which stay ordered by code.
  const [sops, courses] = await Promise.all([
    supabase
      .from("franchise_sops")
      .select("*")
      .eq("franchisor_id", franchisorId)
      .eq("active", true)
      .order("code"),
    supabase
      .from("franchise_courses")
      .select("*, lessons:franchise_course_lessons(*)")
      .eq("franchisor_id", franchisorId)
      .eq("active", true)
      .order("code")
      .order("sort_order", { referencedTable: "lessons" }),
  ]);
  // The cast only informs the compiler; nothing checks the rows at run time.
  return { sops: sops.data ?? [], courses: (courses.data ?? []) as Course[] };
}

/**
 * Adapter that lets the console mount the assistant with its usual inputs, of which only hq is
 * passed on.
 */
export const HqSopAssistant = ({ hq }: HqInputs) => <SopAssistant restaurant={hq} />;

/** Answers from the brand's approved manuals and lessons alone, and shows where it read that. */
export function SopAssistant({ restaurant }: { restaurant: Restaurant }) {
  const ai = useAiAvailability(restaurant);
  // A head office looks up manuals under its own id, an outlet under that of its parent.
  const franchisorId = isHeadOffice(restaurant) ? restaurant.id : restaurant.parent_franchise_id;
  const sources = useQuery({
    queryKey: ["sop_assistant_passages", restaurant.id, franchisorId],
    // The key above includes franchisorId, so a change of parent triggers its own fetch instead of
    // reusing another brand's cached rows.
    queryFn: () => readSources(franchisorId),
  });
  const own = restaurant.settings?.sops;
  // Rebuilt only when the fetched data or the restaurant's own entries change, and so not on each
  // keystroke in the question field.
  const passages = useMemo(
    () => buildSopPassages(sources.data?.sops ?? [], sources.data?.courses ?? [], own),
    [sources.data, own],
  );
  const [question, setQuestion] = useState("");
  const [isAsking, setIsAsking] = useState(false);
  const [answer, setAnswer] = useState<AiTaskOutput<"sop_answer"> | null>(null);
  const [error, setError] = useState("");

  async function ask() {
    const asked = question.trim();
    // Blank input stops here and leaves the current answer alone; any other question clears it
    // first.
    if (!asked) return;
    setAnswer(null);
    setError("");
    if (!ai.available) return;
    setIsAsking(true);
    const result = await runAiTask({
      restaurantId: restaurant.id,
      task: "sop_answer",
      input: { question: asked, passages: rankSopPassages(asked, passages) },
    });
    setIsAsking(false);
    // A question the sources don't cover is still a successful result: it lands in answer with
    // notFound set and gets its own panel. Only a failed task fills error.
    if (result.ok) setAnswer(result.output);
    else setError(result.message);
  }

  // Kept below the hooks, because returning earlier would change how many of them run between
  // renders. Other unavailable modes still draw the panel, with a notice and a disabled button.
  if (ai.mode === "off") return null;
  if (sources.isPending) {
    return <p className="card p-4 text-muted">Loading approved SOP &amp; Academy passages…</p>;
  }
  // Ids that match no passage are dropped, since an empty array adds nothing in flatMap: with
  // citations A and X and only A on file, one source is listed. If two passages share an id, the
  // later one is shown.
  const cited = (answer?.citations ?? []).flatMap(
    (id) => passages.findLast((passage) => passage.id === id) ?? [],
  );
  return (
    // On a phone manuals and courses come first.
    <section className="card grid gap-3 p-4 max-md:order-last">
      <div>
        <h2 className="flex flex-wrap items-center gap-2 font-bold">
          SOP &amp; Academy Q&amp;A
          <span className="chip tone-neutral">
            {passages.length === 1 ? "1 approved source" : `${passages.length} approved sources`}
          </span>
        </h2>
        <p className="text-muted text-sm">
          Answers strictly from published SOPs and Academy lessons with citations — never from
          general internet knowledge.
        </p>
      </div>
      {passages.length === 0 ? (
        <div className="tone-warning rounded-xl p-3">
          <strong className="block">No approved SOP or Academy material exists yet.</strong>
          Publish SOPs or training lessons first; this assistant refuses to guess when no approved
          manual is on file.
        </div>
      ) : (
        <>
          <AiSetupNotice availability={ai} label="SOP AI Q&A is unavailable" />
          <form className="flex flex-wrap gap-2" onSubmit={submits(ask)}>
            <input
              className="input min-w-0 flex-1 basis-60"
              aria-label="Ask approved SOPs"
              placeholder="Ask about food safety, holding temps, prep steps…"
              value={question}
              onChange={(event) => {
                // The answer and error on screen belong to the earlier wording, so an edit removes
                // both.
                setQuestion(event.target.value);
                setAnswer(null);
                setError("");
              }}
            />
            <button
              type="submit"
              className="btn btn-primary"
              disabled={isAsking || !ai.available || !question.trim()}
            >
              {isAsking ? "Searching SOPs…" : "Ask SOPs"}
            </button>
          </form>
          {error && (
            <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
              {error}
            </p>
          )}
          {answer?.notFound && (
            <p className="tone-warning rounded-xl p-3">
              <strong>Not found in approved SOPs:</strong> Your published SOPs and Academy material
              do not cover that question, so no answer was generated.
            </p>
          )}
          {answer && !answer.notFound && answer.answer && (
            <div className="grid gap-2">
              <p className="whitespace-pre-line">{answer.answer}</p>
              <strong className="text-sm">Cited approved sources:</strong>
              {cited.map(({ id, title, text }) => (
                <details key={id} className="rounded-xl bg-sunk p-3" translate="no">
                  <summary>{`[${id}] ${title}`}</summary>
                  <p className="whitespace-pre-line pt-2 text-sm">{text}</p>
                </details>
              ))}
            </div>
          )}
        </>
      )}
    </section>
  );
}
