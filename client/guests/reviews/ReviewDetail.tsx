/*
 * Shows one review in a dialog where the team assigns it, sets its stage, tags it, adds notes and
 * drafts the reply. The controls here read their values from the `review` prop and send changes
 * through `writes`; nothing is updated locally, so a change shows when the parent passes the
 * refreshed review. Local state in this code is limited to the note being typed. The reply editor
 * is keyed by the saved draft and its source, so it starts afresh whenever either one changes.
 */
import { useState } from "react";
import { useRestaurant } from "../../core/session/app-context";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { submits } from "../../core/ui/submits";
import { formatVenueDateTime } from "../../core/venue-time";
import { HeadOfficeNote } from "../../franchise";
import { ReplyDraft } from "./ReplyDraft";
import type { ReviewLook } from "./ReviewCase";
import {
  effectiveRecoveryStatus,
  RECOVERY_STATUSES,
  REVIEW_TAGS,
  type Review,
  ratingTone,
} from "./recovery";
import { StaffSelect } from "./StaffSelect";

/**
 * Takes the same shared props as the rows and cards, without `open`, since the case is already
 * open; closing is left to the parent.
 */
type Props = Omit<ReviewLook, "open"> & { review: Review; onClose: () => void };

/** One review as a case: its owner and stage, the team's notes, and the reply to the guest. */
export function ReviewDetail({ review, onClose, staff, writes, timezone, notesOf }: Props) {
  // `open` is fixed on the dialog because the parent mounts this component only while a review is
  // chosen, and unmounts it to close.
  return (
    <Modal open wide onClose={onClose} title="Review recovery & guest reply">
      <div className="grid grid-cols-1 gap-5">
        <div className="card grid gap-2">
          <div className="flex flex-wrap items-center gap-2">
            <span className={`chip ${ratingTone(review.rating)}`}>{review.rating} / 5 stars</span>
            <span className="text-muted text-sm">
              {formatVenueDateTime(review.created_at, timezone, "d MMM yyyy, h:mm a")}
            </span>
          </div>
          {review.comment ? (
            <p translate="no" className="[overflow-wrap:anywhere]">
              {review.comment}
            </p>
          ) : (
            <p className="text-muted">No comment written by guest.</p>
          )}
          <HeadOfficeNote note={review.hq_note} />
        </div>
        <div className="grid gap-4 md:grid-cols-2">
          <section className="grid content-start justify-items-start gap-2">
            <h3 className="kv-section-title">Assigned staff owner</h3>
            <StaffSelect
              label="Assigned staff owner"
              staff={staff}
              value={review.assigned_to}
              onChange={(userId) => writes.assignReview(review, userId)}
            />
          </section>
          <section className="grid content-start gap-2">
            <h3 className="kv-section-title">Recovery status</h3>
            <SegmentedButtons
              label="Recovery status"
              value={effectiveRecoveryStatus(review)}
              onChange={(status) => writes.setRecoveryStatus(review, status)}
              options={RECOVERY_STATUSES.map(({ id: value, label }) => ({ value, label }))}
            />
          </section>
        </div>
        <section className="grid gap-2">
          <h3 className="kv-section-title">Issue & praise tags</h3>
          <div className="flex flex-wrap gap-2">
            {REVIEW_TAGS.map((tag) => {
              // Read from the saved tags, the same list that `toggleTag` uses to decide between
              // adding and removing. The pressed look and the effect of a click therefore agree.
              const isSet = review.tags.includes(tag);
              return (
                <button
                  key={tag}
                  type="button"
                  className={`btn btn-sm ${isSet ? "btn-primary" : "btn-secondary"}`}
                  aria-pressed={isSet}
                  onClick={() => writes.toggleTag(review, tag)}
                >
                  {tag}
                </button>
              );
            })}
          </div>
        </section>
        <TeamNotes review={review} writes={writes} notesOf={notesOf} />
        {/* What a colleague has saved takes the place of what is being typed here. */}
        <ReplyDraft
          key={`${review.response_draft_source} ${review.response_draft}`}
          review={review}
          writes={writes}
        />
      </div>
    </Modal>
  );
}

/**
 * Lists the notes in full, unlike the expanded row, which stops at the last three, and lets the
 * team add one.
 */
function TeamNotes({ review, writes, notesOf }: Pick<Props, "review" | "writes" | "notesOf">) {
  const { timezone } = useRestaurant();
  const notes = notesOf(review);
  // Lives here and not in the dialog, so typing a note redraws only this section.
  const [text, setText] = useState("");
  const [isAdding, setIsAdding] = useState(false);

  // Sends the typed note and waits for the result. `addNote` resolves after the success refresh
  // has been awaited, so the button stays on "Adding…" until then.
  async function add() {
    // A note of nothing but spaces trims to nothing and is never sent. The button is disabled by
    // the same test.
    if (!text.trim()) return;
    // Disables the button while the note is on its way, so a second click can't add it twice.
    setIsAdding(true);
    // The field is cleared only when the note was saved. After a failed save the text stays in
    // place, ready to be sent again.
    if (await writes.addNote(review, text.trim())) setText("");
    // Runs for a false result as well as a true one, so the button can be used again after a
    // failed save.
    setIsAdding(false);
  }
  return (
    <section className="grid gap-2" data-testid="feedback-notes-section">
      <h3 className="kv-section-title">Internal team notes ({notes.length})</h3>
      {notes.length === 0 && (
        <p className="text-muted text-sm">
          No internal notes yet. Record kitchen findings or guest phone call outcomes here.
        </p>
      )}
      <div className="scroll-y grid max-h-60 gap-2">
        {notes.map(({ id, author_name, created_at, body }) => (
          <p key={id} translate="no" data-testid="feedback-note-item">
            <strong>{author_name || "Staff"}</strong>{" "}
            <span className="text-muted text-sm">
              {formatVenueDateTime(created_at, timezone, "d MMM h:mm a")}
            </span>
            <span className="block [overflow-wrap:anywhere]">{body}</span>
          </p>
        ))}
      </div>
      <form className="flex gap-2" onSubmit={submits(add)}>
        <input
          className="input min-w-0 flex-1"
          aria-label="New internal note"
          data-testid="feedback-note-input"
          placeholder="Add an internal note (not visible to guest)…"
          maxLength={2000}
          value={text}
          onChange={(event) => setText(event.target.value)}
        />
        <button
          type="submit"
          className="btn"
          data-testid="add-feedback-note-btn"
          disabled={isAdding || !text.trim()}
        >
          {isAdding ? "Adding…" : "Add note"}
        </button>
      </form>
    </section>
  );
}
