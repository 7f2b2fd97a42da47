import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { useRecordsChanged } from "../../core/records/changes";
import { useRestaurant } from "../../core/session/app-context";
import { runWithToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { submits } from "../../core/ui/submits";
import { formatVenueDateTime } from "../../core/venue-time";
import { useReviewNotes } from "./queries";
import {
  effectiveRecoveryStatus,
  RECOVERY_STATUSES,
  type Review,
  replyReleaseState,
} from "./recovery";

type Step = "save" | "approve" | "copy" | "post";
const DONE: Record<Step, string> = {
  save: "Reply draft saved (awaiting approval)",
  approve: "Reply approved by manager",
  copy: "Reply copied to clipboard — post it externally, then click Mark as posted",
  post: "Posted externally — manually confirmed",
};

/** One review as a case: its stage, the team's notes, and the reply to the guest. */
export function ReviewDetail({ review, onClose }: { review: Review; onClose: () => void }) {
  const { timezone } = useRestaurant();
  const { data: notes = [] } = useReviewNotes(review.id);
  const changed = useRecordsChanged();
  const [note, setNote] = useState("");
  const [draft, setDraft] = useState(review.response_draft ?? "");
  const [isBusy, setIsBusy] = useState(false);
  const text = draft.trim();
  const isApproved =
    Boolean(review.response_approved_at) && text !== "" && text === review.response_draft;
  const isPosted = isApproved && Boolean(review.response_posted_at);
  const reply = isApproved || text === review.response_draft ? replyReleaseState(review) : null;

  async function run(call: Parameters<typeof runWithToast>[0], success: string) {
    setIsBusy(true);
    const { ok } = await runWithToast(call, success);
    setIsBusy(false);
    if (ok) changed("reviews");
    return ok;
  }
  const setRecoveryStatus = (stage: string) =>
    run(
      () =>
        changeRow("feedback", review.id, {
          recovery_status: stage,
          status: stage === "resolved" ? "handled" : "new",
        }),
      "Recovery status updated",
    );
  async function addNote() {
    if (!note.trim()) return;
    const args = { p_review: review.id, p_body: note };
    const isAdded = await run(
      async () => supabase.rpc("add_review_note", args),
      "Internal note added",
    );
    if (isAdded) setNote("");
  }
  async function release(p_step: Step) {
    // A browser may refuse its clipboard; the text can still be marked and copied by hand.
    if (p_step === "copy") await navigator.clipboard?.writeText(text).catch(() => undefined);
    const args = { p_review: review.id, p_step, p_text: text };
    await run(async () => supabase.rpc("release_review_reply", args), DONE[p_step]);
  }

  return (
    <Modal open wide onClose={onClose} title="Review recovery & guest reply">
      <div className="grid gap-5">
        <div className="card grid gap-1">
          <strong>{review.rating} / 5 ★</strong>
          {review.comment ? <p translate="no">{review.comment}</p> : <p>No written comment</p>}
        </div>
        <SegmentedButtons
          label="Recovery status"
          value={effectiveRecoveryStatus(review)}
          onChange={setRecoveryStatus}
          options={RECOVERY_STATUSES.map(({ id: value, label }) => ({ value, label }))}
        />
        <section className="grid gap-2" data-testid="feedback-notes-section">
          <h3 className="kv-section-title">Internal team notes ({notes.length})</h3>
          {notes.map(({ id, author_name, created_at, body }) => (
            <p key={id} translate="no">
              <strong>{author_name}</strong>{" "}
              <span className="text-muted text-sm">
                {formatVenueDateTime(created_at, timezone, "d MMM h:mm a")}
              </span>
              <span className="block">{body}</span>
            </p>
          ))}
          <form className="flex gap-2" onSubmit={submits(addNote)}>
            <input
              className="input min-w-0 flex-1"
              aria-label="New internal note"
              placeholder="Add an internal note (not visible to guest)…"
              value={note}
              onChange={(event) => setNote(event.target.value)}
            />
            <button type="submit" className="btn" disabled={isBusy || !note.trim()}>
              Add note
            </button>
          </form>
        </section>
        <section className="grid gap-3" data-testid="reply-draft-section">
          <h3 className="kv-section-title">Reply to the guest</h3>
          <p className="text-muted text-sm">
            Approve the reply, copy it, post it where the guest wrote, then mark it as posted.
          </p>
          {reply && <span className={`chip justify-self-start ${reply.tone}`}>{reply.label}</span>}
          <textarea
            className="input"
            rows={4}
            aria-label="Guest reply draft"
            placeholder="Write a calm, polite response to the guest…"
            value={draft}
            onChange={(event) => setDraft(event.target.value)}
          />
          <div className="flex flex-wrap gap-2">
            <button type="button" className="btn" disabled={isBusy} onClick={() => release("save")}>
              Save draft
            </button>
            <button
              type="button"
              className="btn btn-primary"
              disabled={isBusy || !text || isApproved}
              onClick={() => release("approve")}
            >
              Approve reply
            </button>
            <button
              type="button"
              className="btn"
              disabled={isBusy || !isApproved}
              onClick={() => release("copy")}
            >
              Copy reply
            </button>
            <button
              type="button"
              className="btn"
              disabled={isBusy || !isApproved || isPosted}
              onClick={() => release("post")}
            >
              Mark as posted
            </button>
          </div>
        </section>
      </div>
    </Modal>
  );
}
