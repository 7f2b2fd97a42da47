/*
 * Lists the published versions of a restaurant's workflow in a modal and lets the user put an
 * earlier one back in force. The rows come from useWorkflowVersions with the newest first, so the
 * first row is marked as current and only the rows below it get a restore button. A click runs
 * restore, which waits for rollbackWorkflow and then either shows its error in the open modal or
 * tells the parent, refreshes the settings and closes. describeVersion builds the line of details
 * under each title.
 */
import { useState } from "react";
import { isPlainObject } from "../../../core/plain-object";
import type { Restaurant } from "../../../core/session/app-context";
import { showToast } from "../../../core/toast";
import { Icon } from "../../../core/ui/Icon";
import { Modal } from "../../../core/ui/Modal";
import { formatVenueDateTime } from "../../../core/venue-time";
import { useInvalidateSettings } from "../../kit/section-save";
import { rollbackWorkflow, useWorkflowVersions, type WorkflowVersion } from "./queries";

type Props = {
  open: boolean;
  restaurant: Pick<Restaurant, "id" | "timezone">;
  onClose: () => void;
  onRestored: () => void;
};

export function WorkflowVersionHistory({ open, restaurant, onClose, onRestored }: Props) {
  // The empty default also stands in while the list is loading, so isPending has to be asked
  // before an empty list may be called "no versions".
  const { data: versions = [], isPending } = useWorkflowVersions(restaurant.id);
  const invalidate = useInvalidateSettings();
  // Holds the id of the version being restored and not just a flag: any id disables the buttons of
  // all rows, so a second rollback can't be clicked meanwhile, while only the matching row reads
  // "Restoring…".
  const [restoring, setRestoring] = useState<string | null>(null);
  const [error, setError] = useState<string | null>(null);

  async function restore({ id, version_number }: WorkflowVersion) {
    setRestoring(id);
    setError(null);
    const restored = await rollbackWorkflow(restaurant.id, id);
    setRestoring(null);
    // A refused rollback leaves the modal open with its message. The buttons are enabled again by
    // then, and neither the parent nor the settings hear of it.
    if (restored.error) return setError(restored.error.message);
    showToast(`Restored workflow to v${version_number}`);
    onRestored();
    invalidate();
    onClose();
  }

  return (
    <Modal open={open} onClose={onClose} title="Workflow version history & rollback" wide sheet>
      <div className="grid gap-3 py-2">
        <p className="text-muted">
          Every published workflow is saved as a version. Restore any earlier version in one click
          if you want to undo a change.
        </p>
        {error && (
          <p role="alert" className="tone-danger flex items-center gap-2 rounded-xl p-3">
            <Icon name="error" /> Could not restore version: {error}
          </p>
        )}
        {isPending ? (
          <p>Loading published versions…</p>
        ) : versions.length === 0 ? (
          <p>No published versions recorded yet. Publish a workflow change to create a snapshot.</p>
        ) : (
          <ol className="grid gap-2">
            {versions.map((version, index) => (
              <li
                key={version.id}
                className={`flex flex-wrap items-center gap-3 rounded-xl border p-3 ${index === 0 ? "tone-success" : "border-line"}`}
              >
                <div className="min-w-0 flex-1 basis-64">
                  <p className="flex flex-wrap items-center gap-2 font-semibold">
                    <span className="chip tone-neutral">v{version.version_number}</span>
                    {index === 0 && (
                      <span className="chip tone-success-solid">Current published</span>
                    )}
                    <span className="[overflow-wrap:anywhere]">
                      {version.summary || `Published workflow v${version.version_number}`}
                    </span>
                  </p>
                  <p className="mt-1 text-sm">{describeVersion(version, restaurant.timezone)}</p>
                </div>
                {index > 0 && (
                  <button
                    type="button"
                    className="btn"
                    disabled={restoring !== null}
                    onClick={() => restore(version)}
                  >
                    <Icon name="undo" size={16} />
                    {restoring === version.id ? "Restoring…" : `Restore v${version.version_number}`}
                  </button>
                )}
              </li>
            ))}
          </ol>
        )}
      </div>
    </Modal>
  );
}

function describeVersion(version: WorkflowVersion, timezone: string): string {
  const { published_at, preset, kitchen_snapshot } = version;
  // A snapshot that is no plain object counts as an empty one: its three values are then
  // undefined, and the line keeps only the date and the preset.
  const kitchen = isPlainObject(kitchen_snapshot) ? kitchen_snapshot : {};
  const { warn_minutes: warn, late_minutes: late, show_served_step: served } = kitchen;
  // Parts without a value turn falsy and drop out before the join. Minutes of 8 and 15 without a
  // preset or a served flag give the date, then "Warn 8m / Late 15m". The served flag is tested by
  // its type, because false must still be told as "Off".
  return [
    formatVenueDateTime(published_at, timezone, "d MMM yyyy, HH:mm"),
    preset && `Preset: ${preset.replace("_", " ")}`,
    warn && late && `Warn ${warn}m / Late ${late}m`,
    typeof served === "boolean" && `Served step: ${served ? "On" : "Off"}`,
  ]
    .filter(Boolean)
    .join(" · ");
}
