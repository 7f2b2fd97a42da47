/*
 * Shows the dialog for creating or editing one SOP and saves it as a row of franchise_sops. The
 * stored SOP, or null for a new one, becomes a draft of plain form values; the inputs change that
 * draft alone, and each render derives the trimmed row from it, which a save then sends. Picked
 * documents are uploaded at once, but the SOP row refers to them only after a save. The draft
 * lives as long as the dialog is mounted, so closing without saving drops the edits.
 */
import { useState } from "react";
import type { Json } from "../../../backend/schema";
import { Field, SelectField } from "../../core/forms/Field";
import { useRowForm } from "../../core/forms/row-form";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import { done, useWrite } from "../console/use-write";
import { FilePicker } from "../FilePicker";
import { attachmentsOf, uploadAll } from "../media";
import type { SopInputs } from "./FranchiseSopsModule";
import { SOP_CATEGORIES, type Sop, type SopStep, stepsOf } from "./sop";

/**
 * Goes to the file picker as its accept list, so each entry needs its leading dot and a comma
 * between entries.
 */
export const SOP_FILES = ".pdf,.doc,.docx,.xls,.xlsx,.png,.jpg,.jpeg,.webp,.txt";

/**
 * Text fields start as empty strings, not undefined, so the inputs stay controlled from the first
 * render. A row left like this is dropped on save.
 */
const blankStep = (step_no: number): SopStep => ({
  step_no,
  title: "",
  instruction: "",
  target_temp_or_metric: "",
  is_ccp: false,
});

/**
 * Null columns become empty strings here because inputs need strings; the row built on save turns
 * the optional ones back into null.
 */
function draftOf(sop: Sop | null) {
  const steps = stepsOf(sop?.steps);
  // A new SOP gets a suggested code from SOP-100 to SOP-998: a random 0.5 gives floor(449.5) =
  // 449, hence SOP-549. Version uses || so that a stored empty string also becomes 1.0, while ??
  // elsewhere keeps stored values such as a false is_mandatory_ack. With no usable steps one blank
  // step is put in, so the form has a row to type into.
  return {
    code: sop?.code ?? `SOP-${100 + Math.floor(Math.random() * 899)}`,
    title: sop?.title ?? "",
    category: sop?.category ?? "food_prep",
    version: sop?.version || "1.0",
    dish: sop?.linked_menu_item_id ?? "",
    sku: sop?.linked_catalog_item_id ?? "",
    summary: sop?.summary ?? "",
    scope: sop?.content_markdown ?? "",
    limits: sop?.critical_limits ?? "",
    isMandatory: sop?.is_mandatory_ack ?? true,
    steps: steps.length ? steps : [blankStep(1)],
    files: attachmentsOf(sop?.attachments),
  };
}

export function SopEditor(props: SopInputs & { sop: Sop | null; onClose: () => void }) {
  // The defaults let the two link lists render with just their None choice when menu items or
  // catalog are left out.
  const { sop, franchisorId, menuItems = [], catalog = [], onRefresh, onClose } = props;
  const { isBusy, write } = useWrite(onRefresh);
  // The initializer runs on mount only, so the suggested code stays the same between renders. A
  // later change of the sop prop does not refill the form; showing another SOP needs a fresh
  // mount.
  const [draft, setDraft] = useState(() => draftOf(sop));
  const [isUploading, setIsUploading] = useState(false);
  // Merges into the latest state, not the state of this render, so fields changed while an upload
  // is running are kept.
  const set = (part: Partial<typeof draft>) => setDraft((now) => ({ ...now, ...part }));
  // Copies the one step at this index and leaves the others as they are. The list comes from the
  // current render, so two calls in one event would start from the same list and the second would
  // win; pass all changes of a step in one part.
  const setStep = (index: number, part: Partial<SopStep>) =>
    set({ steps: draft.steps.map((step, at) => (at === index ? { ...step, ...part } : step)) });
  // Optional text is stored as null when it holds nothing but spaces: "  " gives null, " Wear
  // gloves " gives "Wear gloves".
  const text = (value: string) => value.trim() || null;

  // Runs as soon as files are picked, apart from saving. If uploadAll rejects, no file of this
  // pick joins the draft and the earlier ones stay.
  async function uploadSopDocuments(picked: File[]) {
    setIsUploading(true);
    try {
      const stored = await uploadAll(franchisorId, "sop-docs", picked);
      // The updater form matters after the await: the draft captured when the upload began may be
      // out of date by now, and spreading it would undo newer edits.
      setDraft((now) => ({ ...now, files: [...now.files, ...stored] }));
      notify(`Uploaded ${stored.length} document(s) to Brand SOP Vault!`);
    } catch (failure) {
      notify((failure as Error).message || "Document upload failed", "err");
    } finally {
      // Resets on failure too, otherwise the picker would stay in its uploading state.
      setIsUploading(false);
    }
  }

  // Trimming waits until here so that spaces can still be typed in the fields. The checks and the
  // saved row both use these derived values, not the raw draft.
  const code = draft.code.trim().toUpperCase();
  const title = draft.title.trim();
  const version = draft.version.trim() || "1.0";
  // A step counts once it has a title or an instruction. Numbering follows the filter, so gaps
  // close: a blank first row and a second row with just the instruction "Rinse" save as one step
  // titled "Step 1". No step_no is written; stepsOf gives numbers by position on the next load,
  // which makes array order the order of the steps.
  const steps = draft.steps
    .filter((step) => step.title.trim() || step.instruction.trim())
    .map((step, index) => ({
      title: step.title.trim() || `Step ${index + 1}`,
      instruction: step.instruction.trim(),
      target_temp_or_metric: step.target_temp_or_metric.trim(),
      is_ccp: step.is_ccp,
    }));
  // Empty choices and blank texts become null, so an unlinked dish or SKU is stored as no link and
  // not as an empty id. Each save also sets active to true.
  const row = {
    code,
    title,
    category: draft.category,
    version,
    linked_menu_item_id: draft.dish || null,
    linked_catalog_item_id: draft.sku || null,
    summary: text(draft.summary),
    content_markdown: text(draft.scope),
    critical_limits: text(draft.limits),
    steps: steps as Json,
    attachments: draft.files as Json,
    is_mandatory_ack: draft.isMandatory,
    active: true,
    updated_at: new Date().toISOString(),
  };
  const saveRow = useRowForm("franchise_sops", sop, row);

  // A title of spaces alone is refused, since the check sees the trimmed value, and it returns
  // before anything is written.
  async function saveSop() {
    if (!code || !title) return notify("SOP Code and Title are required", "err");
    // The callback returns the success text, worded by whether an SOP was passed in. The dialog
    // closes on a truthy result only; otherwise it stays open with the draft intact for another
    // try.
    const isSaved = await write(async () => {
      await done(saveRow({ franchisor_id: franchisorId }));
      return sop ? `Updated ${code} (v${version})` : `Published ${code}`;
    }, "Failed to save SOP");
    if (isSaved) onClose();
  }

  // Shared by the dish and SKU pickers. The None option has an empty value, which the row turns
  // into null, so choosing it removes an existing link.
  const link = (key: "dish" | "sku", label: string, options: { id: string; text: string }[]) => (
    <SelectField
      label={label}
      value={draft[key]}
      onChange={(event) => set({ [key]: event.target.value })}
      options={options.map((option) => [option.id, option.text])}
    >
      <option value="">— None —</option>
    </SelectField>
  );
  // The key is limited to two text fields of the draft, so the value read and the value set are
  // both strings.
  const line = (key: "summary" | "limits", label: string, placeholder: string) => (
    <Field
      label={label}
      placeholder={placeholder}
      value={draft[key]}
      onChange={(event) => set({ [key]: event.target.value })}
    />
  );

  // The modal is open whenever it is mounted; the caller hides it by unmounting in onClose. Files
  // are keyed and removed by url, since two may share a name, and removing one changes the draft
  // alone. Step rows go by index, which works because their inputs take all values from the draft.
  // The remove button shows only with two or more steps, so one row is left at all times.
  return (
    <Modal
      open
      onClose={onClose}
      title={
        sop
          ? `✏️ Edit SOP ${sop.code} & Uploaded Manuals`
          : "+ Create Brand SOP & Upload Reference Documents"
      }
      wide
      sheet
      footer={
        <CancelOrConfirm onCancel={onClose} onConfirm={saveSop} disabled={isBusy}>
          {isBusy ? "Publishing SOP…" : "💾 Publish SOP & Documents"}
        </CancelOrConfirm>
      }
    >
      <div className="grid gap-3">
        <div className="grid gap-3 sm:grid-cols-2 lg:grid-cols-4">
          <Field
            label="SOP Code *"
            placeholder="SOP-EQP-202"
            value={draft.code}
            onChange={(event) => set({ code: event.target.value.toUpperCase() })}
          />
          <SelectField
            label="Category *"
            value={draft.category}
            onChange={(event) => set({ category: event.target.value })}
            options={SOP_CATEGORIES.map(({ id, icon, label }) => [id, `${icon} ${label}`])}
          />
          <Field
            label="Version"
            value={draft.version}
            onChange={(event) => set({ version: event.target.value })}
          />
          <label className="flex items-center gap-2 self-end py-2">
            <input
              type="checkbox"
              className="checkbox checkbox-primary"
              checked={draft.isMandatory}
              onChange={(event) => set({ isMandatory: event.target.checked })}
            />
            Mandatory Sign-Off
          </label>
        </div>
        <Field
          label="SOP Title *"
          placeholder="e.g. Soft-Serve Machine Daily Pasteurization & Sanitization"
          value={draft.title}
          onChange={(event) => set({ title: event.target.value })}
        />
        <div className="grid gap-3 sm:grid-cols-2">
          {link(
            "dish",
            "Link Master Dish (Optional)",
            menuItems.map(({ id, item_number, name }) => ({
              id,
              text: item_number ? `${item_number} · ${name}` : name,
            })),
          )}
          {link(
            "sku",
            "Link Equipment / SKU (Optional)",
            catalog.map(({ id, sku, name }) => ({ id, text: `${sku} · ${name}` })),
          )}
        </div>
        {line("summary", "Short Summary", "One-line purpose of this SOP…")}
        {line(
          "limits",
          "Critical Control Limits (HACCP Temps / PPE / Hold Times)",
          "e.g. Core >= 75°C · Oil TPM <= 24% · Nitrile Gloves Required",
        )}
        <label className="label">
          Detailed Scope &amp; Guidelines
          <textarea
            className="input"
            rows={2}
            placeholder="Detailed policy notes, chemical dilution ratios, or brand standards…"
            value={draft.scope}
            onChange={(event) => set({ scope: event.target.value })}
          />
        </label>
        <section className="grid gap-2 rounded-xl bg-sunk p-3">
          <h3 className="font-bold">📤 Upload SOP Documents, Equipment Manuals &amp; Checklists</h3>
          <p className="text-sm">
            Upload PDFs, Word/Excel sheets, or high-res station reference charts for outlets to view
            &amp; print.
          </p>
          <div className="flex flex-wrap items-center gap-2">
            {draft.files.map((file) => (
              <span key={file.url} className="chip" translate="no">
                {`📄 ${file.name}`}
                <button
                  type="button"
                  aria-label={`Remove ${file.name}`}
                  onClick={() => set({ files: draft.files.filter(({ url }) => url !== file.url) })}
                >
                  ✕
                </button>
              </span>
            ))}
            <FilePicker
              label="📎 Choose Files to Upload"
              busyLabel="Uploading…"
              isBusy={isUploading}
              accept={SOP_FILES}
              isMultiple
              onPick={uploadSopDocuments}
            />
          </div>
        </section>
        <section className="grid gap-2">
          <h3 className="font-bold">🔢 Step-by-Step Instructions</h3>
          {draft.steps.map((step, index) => (
            <div
              // biome-ignore lint/suspicious/noArrayIndexKey: steps have no other name
              key={index}
              className="grid items-center gap-2 sm:grid-cols-[1fr_2fr_8rem_auto_auto]"
            >
              <input
                className="input"
                aria-label={`Title of step ${index + 1}`}
                placeholder={`Step #${index + 1} Title`}
                value={step.title}
                onChange={(event) => setStep(index, { title: event.target.value })}
              />
              <input
                className="input"
                aria-label={`Instruction of step ${index + 1}`}
                placeholder="Detailed instruction…"
                value={step.instruction}
                onChange={(event) => setStep(index, { instruction: event.target.value })}
              />
              <input
                className="input"
                aria-label={`Metric of step ${index + 1}`}
                placeholder="Metric (e.g. 180°C)"
                value={step.target_temp_or_metric}
                onChange={(event) => setStep(index, { target_temp_or_metric: event.target.value })}
              />
              <label className="flex items-center gap-1">
                <input
                  type="checkbox"
                  className="checkbox checkbox-primary"
                  checked={step.is_ccp}
                  onChange={(event) => setStep(index, { is_ccp: event.target.checked })}
                />
                CCP
              </label>
              {draft.steps.length > 1 && (
                <button
                  type="button"
                  className="btn btn-sm"
                  aria-label={`Remove step ${index + 1}`}
                  onClick={() => set({ steps: draft.steps.filter((_, at) => at !== index) })}
                >
                  ✕
                </button>
              )}
            </div>
          ))}
          <button
            type="button"
            className="btn btn-sm justify-self-start"
            onClick={() => set({ steps: [...draft.steps, blankStep(draft.steps.length + 1)] })}
          >
            <PlusSign /> Add Step
          </button>
        </section>
      </div>
    </Modal>
  );
}
