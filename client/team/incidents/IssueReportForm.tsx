/*
 * Collects a workplace issue in a dialog and submits it, with an optional file. The fields live in
 * local state until send runs, which checks the title, uploads the file, submits the report and
 * then clears the form, signals the change and closes. A failure at any of the awaited steps ends
 * in an error message with the dialog still open and the input kept.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { showToast } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { uploadStaffDocument } from "../documents/staff-documents";
import type { ReportProps } from "./IncidentReportDialog";
import { INCIDENT_REPORT_KINDS, ISSUE_KINDS, URGENCIES } from "./incidents";
import { submitIncidentReport, useIncidentsChanged } from "./queries";

/**
 * Links the confirm button to the form, since the dialog's footer lies outside the form element.
 */
const FORM_ID = "issue-report";

export function IssueReportForm({ open, onClose, restaurant, userId }: ReportProps) {
  const changed = useIncidentsChanged();
  // Kind and urgency start with a value, so one of each is always selected and neither needs a
  // check before sending.
  const [kind, setKind] = useState<(typeof ISSUE_KINDS)[number]>("maintenance");
  const [urgency, setUrgency] = useState<(typeof URGENCIES)[number]>("medium");
  const [title, setTitle] = useState("");
  const [location, setLocation] = useState("");
  const [description, setDescription] = useState("");
  // Only held here when chosen; the upload waits for send. Clearing the file input sets it back to
  // null.
  const [file, setFile] = useState<File | null>(null);
  // Disables the confirm button and changes its label while a report is on its way.
  const [isSending, setIsSending] = useState(false);

  // Leaves its try block at the first failure, so nothing is cleared or closed unless the report
  // went through.
  async function send() {
    // The field's own "required" accepts spaces, hence the trim. Returning before isSending is set
    // means there is nothing to undo.
    if (!title.trim()) return showToast("Please enter an issue title", "err");
    setIsSending(true);
    try {
      // The upload goes first because the report carries the file's URL. Without a file, paper is
      // null and so is attachment_url; if the upload fails, no report is submitted.
      const paper = file && (await uploadStaffDocument(restaurant.id, userId, file));
      // Texts are trimmed, and an optional one left blank is sent as null instead of an empty
      // string.
      const { error } = await submitIncidentReport(restaurant.id, userId, {
        report_type: kind,
        urgency,
        title: title.trim(),
        description: description.trim() || null,
        location_or_station: location.trim() || null,
        attachment_url: paper?.url ?? null,
      });
      // A refused report comes back as a value and does not throw by itself; throwing it here
      // brings it to the same catch as a failed upload.
      if (error) throw error;
      showToast("✓ Issue report submitted to management");
      // Closing does not by itself reset this state, so the texts and file are cleared for the
      // next report. Kind and urgency keep their last choice.
      setTitle("");
      setDescription("");
      setLocation("");
      setFile(null);
      changed();
      onClose();
    } catch (error) {
      showToast(`Failed to submit issue report: ${(error as Error).message}`, "err");
    } finally {
      // Runs after success and failure alike, so the button becomes usable again for another try.
      setIsSending(false);
    }
  }

  // The choice buttons are of type "button" because they sit inside the form, where a plain button
  // would submit it. Their pressed state is also given through aria-pressed, so it does not depend
  // on colour alone.
  return (
    <Modal
      open={open}
      onClose={onClose}
      title="⚠️ Report Workplace Issue or Incident"
      footer={
        <CancelOrConfirm onCancel={onClose} form={FORM_ID} disabled={isSending || !title.trim()}>
          {isSending ? "Submitting..." : "✓ Submit Issue Report"}
        </CancelOrConfirm>
      }
    >
      <form id={FORM_ID} className="grid gap-4" onSubmit={submits(send)}>
        <fieldset>
          <legend className="label mb-1">Category of Issue *</legend>
          <div className="grid gap-2 sm:grid-cols-2">
            {ISSUE_KINDS.map((key) => (
              <button
                key={key}
                type="button"
                aria-pressed={key === kind}
                className={`btn btn-sm justify-start text-start ${key === kind ? "btn-primary" : ""}`}
                onClick={() => setKind(key)}
              >
                {INCIDENT_REPORT_KINDS[key]}
              </button>
            ))}
          </div>
        </fieldset>
        <fieldset>
          <legend className="label mb-1">Urgency Level</legend>
          <div className="flex gap-2">
            {URGENCIES.map((level) => (
              <button
                key={level}
                type="button"
                aria-pressed={level === urgency}
                className={`btn btn-sm uppercase ${level !== urgency ? "" : level === "urgent" ? "tone-warning-solid" : "btn-primary"}`}
                onClick={() => setUrgency(level)}
              >
                {level}
              </button>
            ))}
          </div>
        </fieldset>
        <Field
          label="Title / Headline *"
          required
          placeholder="e.g. Ice machine leaking water on dish pit floor"
          value={title}
          onChange={({ target }) => setTitle(target.value)}
        />
        <Field
          label="Location / Station"
          placeholder="e.g. Main Kitchen / Bar prep / Restroom"
          value={location}
          onChange={({ target }) => setLocation(target.value)}
        />
        <label className="label">
          Photo / Evidence Attachment
          <input
            type="file"
            className="input"
            accept=".jpg,.jpeg,.png,.pdf"
            onChange={({ target }) => setFile(target.files?.[0] ?? null)}
          />
        </label>
        <label className="label">
          Description & Action Taken
          <textarea
            rows={3}
            className="input"
            placeholder="Provide context, what happened, who was involved, or temporary safety precautions put in place..."
            value={description}
            onChange={({ target }) => setDescription(target.value)}
          />
        </label>
      </form>
    </Modal>
  );
}
