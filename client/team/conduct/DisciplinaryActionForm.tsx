/*
 * Collects a new disciplinary notice, uploads its attachments and passes the finished record to
 * the parent for saving. Files are uploaded as soon as they are chosen, and the resulting document
 * entries wait in state until the notice is submitted with them. Submitting trims the texts, turns
 * blank optional fields into null and awaits the parent's answer. The form clears its texts and
 * attachments and closes only when that answer is true. Uploading and saving each have their own
 * flag, and either one blocks the submit button.
 */
import { useState } from "react";
import { ChooseFile } from "../../core/files/ChooseFile";
import { Field, SelectField } from "../../core/forms/Field";
import { describeRpcError, showToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import { StaffDocumentLink } from "../documents/StaffDocumentLink";
import { type StaffDocument, uploadStaffDocument } from "../documents/staff-documents";
import {
  DISCIPLINARY_ACTION_TYPES,
  DISCIPLINARY_STATUSES,
  INFRACTION_CATEGORIES,
  SEVERITIES,
} from "./disciplinary";
import type { NewDisciplinaryAction } from "./queries";

type Props = {
  isOpen: boolean;
  restaurantId: string;
  userId: string;
  onClose: () => void;
  /**
   * Must resolve to true once the notice is stored. On false the form stays open with its
   * contents, so the user can try again.
   */
  onSave: (action: NewDisciplinaryAction) => Promise<boolean>;
};

/**
 * Serves as both the starting value and the reset value. It is shared, so it must not be mutated;
 * edits go through change, which builds a new object.
 */
const EMPTY = { title: "", description: "", improvement_plan: "", review_date: "" };

/** Keeps what was typed while it is closed. */
export function DisciplinaryActionForm({ isOpen, restaurantId, userId, ...props }: Props) {
  const [texts, setTexts] = useState(EMPTY);
  // The initializer runs on the first render only, so the date is the UTC day on which the
  // component was mounted, not the day the form was opened. The casts widen each literal to its
  // full union, or the other options would not fit the state type.
  const [choices, setChoices] = useState(() => ({
    incident_date: new Date().toISOString().slice(0, 10),
    action_type: "written_warning" as NewDisciplinaryAction["action_type"],
    infraction_category: "attendance" as NewDisciplinaryAction["infraction_category"],
    severity: "medium" as NewDisciplinaryAction["severity"],
    status: "active" as NewDisciplinaryAction["status"],
  }));
  const [documents, setDocuments] = useState<StaffDocument[]>([]);
  const [isUploading, setIsUploading] = useState(false);
  const [isSaving, setIsSaving] = useState(false);
  // This has to stay below the hooks, because React needs the same hooks in the same order on
  // every render. Returning null keeps the component mounted, which is why a draft survives
  // closing.
  if (!isOpen) return null;
  const change = (part: Partial<typeof EMPTY>) => setTexts({ ...texts, ...part });
  // Text made only of spaces counts as missing: "   " trims to "" and the submit button stays
  // disabled.
  const isComplete = Boolean(texts.title.trim() && texts.description.trim());

  // Uploads run one after another, in the order chosen. The list grows only once the whole batch
  // has succeeded, so if the second of three files fails, none of the three is added and the error
  // toast appears. The busy flag is cleared in either case.
  async function attach(files: File[]) {
    setIsUploading(true);
    try {
      const added: StaffDocument[] = [];
      for (const file of files) {
        added.push(await uploadStaffDocument(restaurantId, userId, file));
      }
      // The updater form is needed because the user may remove an attachment while uploads are
      // still running; the documents value captured when attach began would bring it back.
      setDocuments((old) => [...old, ...added]);
      if (added.length) showToast(`✓ Attached ${added.length} document(s)`);
    } catch (error) {
      showToast(`File upload failed: ${describeRpcError(error)}`, "err");
    } finally {
      setIsUploading(false);
    }
  }

  async function save() {
    // The submit button is already disabled in this state; the check keeps save itself from
    // sending a blank title or description.
    if (!isComplete) {
      return showToast("Please enter action title and description of the incident", "err");
    }
    setIsSaving(true);
    // The review date needs no trimming as it comes from a date input, whose value is an empty
    // string when unset.
    const isSaved = await props.onSave({
      ...choices,
      title: texts.title.trim(),
      description: texts.description.trim(),
      improvement_plan: texts.improvement_plan.trim() || null,
      review_date: texts.review_date || null,
      documents,
    });
    setIsSaving(false);
    // Leaving here keeps texts, choices and attachments in place for another attempt.
    if (!isSaved) return;
    // Closing doesn't unmount the form, so without this reset the next notice would open with the
    // old texts and files. The date and the select choices are not reset and carry over.
    setTexts(EMPTY);
    setDocuments([]);
    props.onClose();
  }

  // Builds a select for one key of choices. The type parameter ties the options table to the
  // field, so passing severity labels for the status field fails to compile. Object.entries types
  // its keys as plain strings, hence the cast.
  const choice = <Field extends "action_type" | "infraction_category" | "severity" | "status">(
    label: string,
    field: Field,
    options: Readonly<Record<NewDisciplinaryAction[Field], string>>,
  ) => (
    <SelectField
      label={label}
      value={choices[field]}
      onChange={(event) => setChoices({ ...choices, [field]: event.target.value })}
      options={Object.entries(options) as [NewDisciplinaryAction[Field], string][]}
    />
  );

  // Both cancel buttons only close the form, so the draft is there when it opens again. Removing
  // an attachment matches it by url and changes just this list. Sizes are rounded to whole KB, so
  // 1536 bytes shows as 2 KB, and a size of 0 is not shown.
  return (
    <form className="card grid gap-4" onSubmit={submits(save)}>
      <header className="flex items-center justify-between gap-3">
        <h3 className="font-bold">⚖️ Issue Disciplinary Notice or Development Action</h3>
        <button type="button" className="btn btn-ghost btn-sm" onClick={props.onClose}>
          ✕ Cancel
        </button>
      </header>
      <Field
        label="Action Title / Infraction Summary *"
        autoFocus
        placeholder="e.g. Unexcused Late Attendance on Weekend Shift"
        value={texts.title}
        onChange={(event) => change({ title: event.target.value })}
      />
      <div className="grid gap-4 sm:grid-cols-2">
        <Field
          label="Incident Date *"
          type="date"
          required
          value={choices.incident_date}
          onChange={(event) => setChoices({ ...choices, incident_date: event.target.value })}
        />
        {choice("Action Type", "action_type", DISCIPLINARY_ACTION_TYPES)}
        {choice("Infraction Category", "infraction_category", INFRACTION_CATEGORIES)}
        {choice("Severity Level", "severity", SEVERITIES)}
      </div>
      <label className="label">
        Incident Description & Details *
        <textarea
          className="input"
          rows={2}
          placeholder="Detail what occurred, witnesses, timeline, and policy violated..."
          value={texts.description}
          onChange={(event) => change({ description: event.target.value })}
        />
      </label>
      <label className="label">
        💡 Improvement & Development Suggestions / Action Plan
        <textarea
          className="input"
          rows={2}
          placeholder="e.g. Schedule for station punctuality coaching; 30-day monitoring period with zero unexcused tardiness; pair with Head Waiter for guest communication etiquette..."
          value={texts.improvement_plan}
          onChange={(event) => change({ improvement_plan: event.target.value })}
        />
        <span className="font-normal text-muted text-sm">
          Provide constructive development advice and specific milestones to help the employee
          progress.
        </span>
      </label>
      <div className="grid gap-4 sm:grid-cols-2">
        <Field
          label="Follow-Up Review Date (Optional)"
          type="date"
          value={texts.review_date}
          onChange={(event) => change({ review_date: event.target.value })}
        />
        {choice("Current Action Status", "status", DISCIPLINARY_STATUSES)}
      </div>
      <div className="grid justify-items-start gap-2">
        <p className="label">
          📎 Attached Documents & Evidence (Warning letters, incident reports, photos)
        </p>
        <ChooseFile
          multiple
          accept="image/*,.pdf,.doc,.docx,.txt"
          isBusy={isUploading}
          onChoose={attach}
        >
          {isUploading ? "Uploading..." : "＋ Choose Files"}
        </ChooseFile>
        {documents.length === 0 && <p className="text-muted text-sm">No files attached yet.</p>}
        {documents.map((document) => (
          <div key={document.url} className="flex max-w-full items-center gap-2">
            <StaffDocumentLink {...document} />
            {document.size > 0 && (
              <span className="shrink-0 text-muted text-sm">
                ({Math.round(document.size / 1024)} KB)
              </span>
            )}
            <button
              type="button"
              className="btn btn-ghost btn-sm"
              title="Remove file"
              aria-label={`Remove file ${document.name}`}
              onClick={() => setDocuments(documents.filter(({ url }) => url !== document.url))}
            >
              ✕
            </button>
          </div>
        ))}
      </div>
      <div className="flex flex-wrap justify-end gap-2">
        <button type="button" className="btn btn-ghost" onClick={props.onClose}>
          Cancel
        </button>
        <button
          type="submit"
          className="btn btn-primary"
          disabled={!isComplete || isSaving || isUploading}
        >
          {isSaving ? "Saving..." : "✓ Save Disciplinary Notice"}
        </button>
      </div>
    </form>
  );
}
