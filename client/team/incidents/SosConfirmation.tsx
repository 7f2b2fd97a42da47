/*
 * Dialog through which somebody calls for help. On submit, send trims the fields, writes the alert
 * through sendSosAlert, then refreshes the incident queries and closes. A failed write shows a
 * toast and leaves the dialog open with its text, so the call can be sent again.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import type { ReportProps } from "./IncidentReportDialog";
import { sendSosAlert, useIncidentsChanged } from "./queries";

export function SosConfirmation({ open, onClose, restaurant, userId }: ReportProps) {
  const changed = useIncidentsChanged();
  const [location, setLocation] = useState("Front Counter / Dining Room");
  const [notes, setNotes] = useState("");
  // Disables both buttons while the write runs. A disabled submit button also stops the Enter key
  // from submitting the form, so one call does not become two rows.
  const [isSending, setIsSending] = useState(false);

  async function send() {
    // The required attribute accepts a field of blanks, but "   " trims to nothing and ends here.
    if (!location.trim()) return;
    setIsSending(true);
    // Notes may be empty after trimming; sendSosAlert then stores its own standard sentence as the
    // description.
    const { error } = await sendSosAlert(restaurant.id, userId, location.trim(), notes.trim());
    setIsSending(false);
    if (error) return showToast(`Failed to send SOS: ${error.message}`, "err");
    showToast("🚨 SOS EMERGENCY ALERT BROADCASTED TO MANAGERS & SECURITY!");
    // Not awaited, so the dialog closes without waiting for the queries to load again.
    changed();
    onClose();
  }

  return (
    <Modal open={open} onClose={onClose} title="🚨 TRIGGER EMERGENCY SOS ALERT">
      <form className="grid gap-4" onSubmit={submits(send)}>
        <div className="tone-danger rounded-xl p-3">
          <h3 className="font-bold">Immediate Urgent Assistance Request</h3>
          <p>
            Pressing confirm will immediately broadcast a high-priority SOS emergency notification
            across active POS terminals, Kitchen display systems, and notify the Manager On Duty
            (MOD).
          </p>
        </div>
        <Field
          label="Current Location / Station *"
          autoFocus
          required
          placeholder="e.g. Dining Floor Table 14, Kitchen Line 2, Cash Counter"
          value={location}
          onChange={({ target }) => setLocation(target.value)}
        />
        <label className="label">
          Emergency Situation Notes (optional)
          <textarea
            rows={2}
            className="input"
            placeholder="e.g. Medical emergency / customer physical altercation / fire alarm..."
            value={notes}
            onChange={({ target }) => setNotes(target.value)}
          />
        </label>
        <div className="flex flex-wrap justify-end gap-2">
          <button type="button" className="btn" disabled={isSending} onClick={onClose}>
            Cancel
          </button>
          <button
            type="submit"
            className="btn btn-danger btn-op max-sm:w-full"
            disabled={isSending || !location.trim()}
          >
            {isSending ? "Broadcasting..." : "🚨 BROADCAST SOS EMERGENCY"}
          </button>
        </div>
      </form>
    </Modal>
  );
}
