/*
 * Lists guest reviews for the head office, which can leave a note on each and turn a poor one into
 * a tracked corrective action. Both actions call database functions through the shared write
 * helper, passing the review's id. Note text is kept in a local map of drafts keyed by that id, so
 * several expanded reviews can be edited side by side without disturbing each other.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { Field } from "../../core/forms/Field";
import { formatShortDate } from "../../core/short-date";
import { EmptyState } from "../../core/ui/EmptyState";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { ACCENTS, ConsoleRecord, ConsoleRecords } from "../console/ConsoleRecord";
import type { HqInputs } from "../console/inputs";
import { done } from "../console/use-write";
import type { Writing } from "./HqAudits";

type Review = HqInputs["feedback"][number];

export function HqReviews(props: HqInputs & Writing) {
  const { feedback, outlets, viewMode, isBusy, write } = props;
  const rows = useRowExpansion();
  // Holds only the notes edited since mounting; a review without an entry shows its stored
  // hq_note.
  const [notes, setNotes] = useState<Record<string, string>>({});

  const saveReviewHqNote = ({ id, hq_note }: Review) =>
    write(async () => {
      // The nullish operator matters: a cleared field is an empty draft, and it must win over the
      // stored note, or clearing a note could never be saved. The input below uses the same
      // fallback, so the text sent is the text shown.
      const p_note = notes[id] ?? hq_note ?? "";
      await done(supabase.rpc("save_review_hq_note", { p_review_id: id, p_note }));
      return "Saved HQ response note on guest review";
    }, "Could not save note");
  // Offered only for ratings of 3 or less that aren't yet marked as escalated; a chip takes the
  // button's place once the review carries the mark.
  const escalateReviewToAudit = ({ id }: Review) =>
    write(async () => {
      await done(supabase.rpc("escalate_franchise_review", { p_review_id: id }));
      return "Escalated guest review into a tracked Outlet CAPA!";
    }, "Escalation failed");

  // Must stay below the hooks, since React needs them called in the same order on each render.
  if (feedback.length === 0) {
    return (
      <EmptyState
        icon="⭐"
        title="No guest reviews yet"
        hint="Guest QR & post-meal ratings across all franchise outlets stream here automatically."
      />
    );
  }
  return (
    <ConsoleRecords viewMode={viewMode}>
      {feedback.map((review) => {
        const { id, rating, comment } = review;
        const outlet = outlets.find((one) => one.id === review.restaurant_id)?.name ?? "Outlet";
        // Tone and accent are picked as a pair so that chip and record colour agree: 4 and up is
        // good, exactly 3 is waiting, the rest is bad.
        const [tone, accent] =
          rating >= 4
            ? ["tone-success", ACCENTS.good]
            : rating === 3
              ? ["tone-warning", ACCENTS.waiting]
              : ["tone-danger", ACCENTS.bad];
        // Rounded and held between one and five stars. A rating of 0 still draws one star, and
        // repeat never gets a negative count, on which it would throw. The chip prints the
        // unrounded rating beside them.
        const stars = "★".repeat(Math.min(5, Math.max(1, Math.round(rating))));
        const text = comment ? `“${comment}”` : "No written comment";
        return (
          <ConsoleRecord
            key={id}
            viewMode={viewMode}
            accent={accent}
            toggleLabel={`Toggle review & HQ note for ${outlet}`}
            open={rows.isExpanded(id)}
            onToggle={() => rows.toggleRow(id)}
            actions={
              !review.escalated_to_audit &&
              rating <= 3 && (
                <button
                  type="button"
                  className="btn btn-sm"
                  disabled={isBusy}
                  onClick={() => escalateReviewToAudit(review)}
                >
                  {viewMode === "list" ? "⚠️ Escalate to CAPA" : "⚠️ Escalate to Outlet CAPA"}
                </button>
              )
            }
            summary={
              <>
                <span className="flex flex-wrap items-center gap-2">
                  <span className={`chip ${tone}`}>{`${stars} (${rating}/5)`}</span>
                  <strong translate="no">{outlet}</strong>
                  <span className="text-muted text-sm">{formatShortDate(review.created_at)}</span>
                  {review.escalated_to_audit && (
                    <span className="chip tone-loyalty">Escalated to CAPA</span>
                  )}
                </span>
                {viewMode === "list" && (
                  <span className="line-clamp-1 text-muted text-sm">{text}</span>
                )}
              </>
            }
          >
            <p>{text}</p>
            <div className="flex flex-wrap items-end gap-2">
              <Field
                className="min-w-0 flex-1 basis-60"
                label="HQ Note"
                placeholder="Add HQ coaching / follow-up note visible to outlet manager…"
                value={notes[id] ?? review.hq_note ?? ""}
                onChange={(event) => setNotes({ ...notes, [id]: event.target.value })}
              />
              <button
                type="button"
                className="btn"
                disabled={isBusy}
                onClick={() => saveReviewHqNote(review)}
              >
                Save Note
              </button>
            </div>
          </ConsoleRecord>
        );
      })}
    </ConsoleRecords>
  );
}
