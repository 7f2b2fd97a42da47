/*
 * Asks for a reason and records a clock-in or clock-out for one staff member through
 * overrideClock. The action prop picks the texts from WORDS and is also what gets sent, so the
 * wording and the recorded action cannot drift apart. When the request does not succeed, the
 * dialog stays open with the typed reason; when it does, the dialog closes and the team data is
 * refreshed.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { type ClockAction, overrideClock, type StaffMember, useRefreshTeam } from "./queries";

type Props = {
  restaurantId: string;
  member: StaffMember;
  action: ClockAction;
  onClose: () => void;
};

/**
 * Looked up by action, so the keys must stay equal to the ClockAction values.
 */
const WORDS = {
  clock_in: {
    title: "Manager Clock-In Override",
    about:
      "This records an immediate timecard entry and logs your manager override in the restaurant audit trail.",
    confirm: "Confirm clock-in",
  },
  clock_out: {
    title: "Manager Clock-Out Override",
    about:
      "This closes the employee’s active timecard and logs your manager override in the restaurant audit trail.",
    confirm: "Confirm clock-out",
  },
};

export function ClockOverrideDialog({ restaurantId, member, action, onClose }: Props) {
  const [reason, setReason] = useState("");
  const [isRecording, setIsRecording] = useState(false);
  const refresh = useRefreshTeam();
  const words = WORDS[action];

  async function record() {
    // A reason made only of spaces counts as missing, as it does for the submit button. The check
    // trims a copy; the reason itself is sent as typed.
    if (!reason.trim()) {
      return showToast("Enter a short reason for the attendance override", "err");
    }
    // Disables both buttons until the answer arrives, so a second click cannot record the entry
    // twice.
    setIsRecording(true);
    const { ok } = await overrideClock(restaurantId, member, action, reason);
    setIsRecording(false);
    if (!ok) return;
    onClose();
    refresh();
  }

  return (
    <Modal open onClose={onClose} title={`${words.title}: ${member.full_name || "Staff"}`}>
      <form className="grid gap-4 py-2" onSubmit={submits(record)}>
        <p>{words.about}</p>
        <Field
          label="Reason for Override (Required) *"
          autoFocus
          autoComplete="off"
          value={reason}
          onChange={(event) => setReason(event.target.value)}
        />
        <div className="flex justify-end gap-2">
          <button type="button" className="btn btn-ghost" disabled={isRecording} onClick={onClose}>
            Cancel
          </button>
          <button
            type="submit"
            className="btn btn-primary"
            disabled={!reason.trim() || isRecording}
          >
            {isRecording ? "Recording…" : words.confirm}
          </button>
        </div>
      </form>
    </Modal>
  );
}
