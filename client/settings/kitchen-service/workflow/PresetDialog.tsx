/*
 * Asks for confirmation before a workflow preset is put into the draft, and shows what it would
 * change. The preview applies the preset to the current draft and describes the difference,
 * without handing that result to anyone. Confirming passes the parent an edit to run on its draft;
 * publishing remains a separate step outside this dialog.
 */
import { showToast } from "../../../core/toast";
import { Modal } from "../../../core/ui/Modal";
import { applyWorkflowPreset, type WORKFLOW_PRESETS } from "../../../core/workflows/editing";
import { describeWorkflowChanges } from "../../../core/workflows/preview";
import type { ServiceWorkflows } from "../../../core/workflows/steps";
import { ScreenChanges } from "./ScreenChanges";

type Props = {
  /**
   * One entry of WORKFLOW_PRESETS, typed from the list itself, so its id is one that
   * applyWorkflowPreset is meant to take.
   */
  preset: (typeof WORKFLOW_PRESETS)[number];
  draft: ServiceWorkflows;
  /**
   * Takes a function from draft to draft and not a finished draft, so the parent decides which
   * draft it runs on.
   */
  onApply: (edit: (draft: ServiceWorkflows) => ServiceWorkflows) => void;
  onClose: () => void;
};

export function PresetDialog({ preset, draft, onApply, onClose }: Props) {
  // Worked out anew on each render, so the list follows the draft if it changes while the dialog
  // is open. An empty list brings up the "already matches" text, but the preset can still be
  // applied.
  const changes = describeWorkflowChanges(draft, applyWorkflowPreset(preset.id, draft));

  // Applies the preset again to the draft the parent supplies and does not reuse the previewed
  // result, which could lack an edit made since the last render.
  function apply() {
    onApply((now) => applyWorkflowPreset(preset.id, now));
    onClose();
    showToast('Preset loaded into draft — review and click "Publish workflow" when ready.');
  }

  return (
    <Modal
      open
      onClose={onClose}
      title={`Apply "${preset.label}" preset?`}
      footer={
        <div className="flex flex-wrap justify-end gap-2">
          <button type="button" className="btn" onClick={onClose}>
            Keep current draft
          </button>
          <button type="button" className="btn btn-primary" onClick={apply}>
            Apply preset to draft
          </button>
        </div>
      }
    >
      <div className="grid gap-3 py-2">
        <p>
          {preset.detail} This updates your draft only — nothing goes live until you click{" "}
          <strong>Publish workflow</strong>.
        </p>
        {changes.length > 0 ? (
          <section className="grid gap-3 rounded-xl bg-sunk p-3">
            <h3 className="font-bold">Changes to your current draft ({changes.length})</h3>
            <ScreenChanges changes={changes} />
          </section>
        ) : (
          <p className="text-muted">
            Your draft already matches the operational settings of this preset.
          </p>
        )}
      </div>
    </Modal>
  );
}
