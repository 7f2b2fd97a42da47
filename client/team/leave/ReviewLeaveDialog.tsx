/*
 * Asks a reviewer to confirm an approval or a rejection of one leave request and takes notes
 * along. The parent opens the dialog by passing a request with its decision and closes it by
 * passing null, which the dialog asks for through onClose. On submit, save hands id, decision and
 * notes to the write from useLeaveWrites. That write shows the toast and refreshes the cached
 * lists, so this component displays no errors itself.
 */
import { useState } from "react";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { LEAVE_TYPES } from "./leave";
import { type Decision, type TeamLeave, useLeaveWrites } from "./queries";

type Props = {
  restaurantId: string;
  /**
   * Request and decision travel as one value, so neither can be there without the other.
   */
  review: { leave: TeamLeave; decision: Decision } | null;
  onClose: () => void;
};

export function ReviewLeaveDialog({ restaurantId, review, onClose }: Props) {
  const { review: decide } = useLeaveWrites(restaurantId);
  const [notes, setNotes] = useState("");
  const [isSaving, setIsSaving] = useState(false);
  // Also false while review is null, when the title falls back to the approval wording behind a
  // closed dialog.
  const isRejection = review?.decision === "rejected";

  async function save() {
    if (!review) return;
    setIsSaving(true);
    const isDone = await decide(review.leave.id, review.decision, notes);
    // The write answers false for a failed call instead of throwing, so the buttons are released
    // in that case too.
    setIsSaving(false);
    // After a refusal the dialog stays open and keeps the notes for another try.
    if (!isDone) return;
    setNotes("");
    onClose();
  }

  return (
    <Modal
      open={review !== null}
      onClose={onClose}
      title={`${isRejection ? "Reject" : "Approve"} Leave: ${review?.leave.full_name || "Staff"}`}
    >
      {review && (
        <form className="grid gap-4" onSubmit={submits(save)}>
          <div className="rounded-xl bg-sunk p-3">
            <p>Type: {LEAVE_TYPES[review.leave.leave_type].label}</p>
            <p>
              Duration: {review.leave.start_date} to {review.leave.end_date} ({review.leave.days}{" "}
              days)
            </p>
            <p>Reason: “{review.leave.reason}”</p>
          </div>
          <label className="label">
            Reviewer Notes ({isRejection ? "Required" : "Optional"})
            <textarea
              rows={3}
              className="input"
              required={isRejection}
              placeholder={
                isRejection
                  ? "e.g. Weekend dinner service needs full floor team."
                  : "e.g. Approved — coverage arranged."
              }
              value={notes}
              onChange={({ target }) => setNotes(target.value)}
            />
          </label>
          <div className="flex justify-end gap-2">
            <button type="button" className="btn" disabled={isSaving} onClick={onClose}>
              Cancel
            </button>
            <button
              type="submit"
              className={`btn ${isRejection ? "btn-danger" : "btn-success"}`}
              disabled={isSaving}
            >
              {isSaving ? "Saving…" : isRejection ? "Confirm rejection" : "Confirm approval"}
            </button>
          </div>
        </form>
      )}
    </Modal>
  );
}
