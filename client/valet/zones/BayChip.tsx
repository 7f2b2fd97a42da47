/*
 * Draws one named bay as a list item: a chip with buttons to rename it or switch it on and off, or
 * a small form in its place during renaming. The parent decides which of the two appears, and the
 * chip asks for the change through `onRename`. Both writes go through the shared `save`, and the
 * chip shows the new label or state once the parent passes the bay as read again.
 */
import { useState } from "react";
import { Icon } from "../../core/ui/Icon";
import { submits } from "../../core/ui/submits";
import { renameBay, type SaveLayout, switchBay } from "./queries";
import type { ValetBay } from "./zones";

type Props = {
  bay: ValetBay;
  /**
   * The parent keeps one id for its whole list, so opening the form of one bay closes that of
   * another.
   */
  isRenamed: boolean;
  onRename: (isRenamed: boolean) => void;
  isSaving: boolean;
  save: SaveLayout;
};

export function BayChip({ bay, isRenamed, onRename, isSaving, save }: Props) {
  if (isRenamed) {
    return (
      <li>
        <RenameForm bay={bay} isSaving={isSaving} save={save} onClose={() => onRename(false)} />
      </li>
    );
  }
  // Names what a tap will do, not the present state: an active bay offers "Deactivate bay".
  const action = bay.active ? "Deactivate bay" : "Activate bay";
  return (
    <li className="flex max-w-full items-center rounded-xl border border-line-strong pl-3">
      <span
        className={`truncate font-semibold text-sm ${bay.active ? "" : "text-muted line-through"}`}
      >
        {bay.label}
      </span>
      <button
        type="button"
        className="btn btn-ghost btn-sm px-2"
        title="Rename bay"
        onClick={() => onRename(true)}
      >
        <Icon name="edit" size={16} label={`Rename bay ${bay.label}`} />
      </button>
      <button
        type="button"
        className="btn btn-ghost btn-sm px-2"
        title={action}
        onClick={() => save(() => switchBay(bay))}
      >
        <Icon name={bay.active ? "close" : "undo"} size={16} label={`${action} ${bay.label}`} />
      </button>
    </li>
  );
}

type RenameFormProps = Pick<Props, "bay" | "isSaving" | "save"> & { onClose: () => void };

function RenameForm({ bay, isSaving, save, onClose }: RenameFormProps) {
  // The form is mounted anew each time renaming starts, so it begins with the stored label and
  // Cancel drops what was typed.
  const [label, setLabel] = useState(bay.label);

  async function rename() {
    const name = label.trim();
    // After a failure the form stays open with the typed text, ready for another try.
    if (await save(() => renameBay(bay, name), `Bay renamed to "${name}"`)) onClose();
  }

  return (
    <form className="flex flex-wrap gap-2" onSubmit={submits(rename)}>
      <input
        className="input w-36"
        aria-label="Rename bay"
        // biome-ignore lint/a11y/noAutofocus: the chip was tapped to type here
        autoFocus
        maxLength={40}
        value={label}
        onChange={(event) => setLabel(event.target.value)}
      />
      <button type="submit" className="btn btn-sm" disabled={isSaving || !label.trim()}>
        Save
      </button>
      <button type="button" className="btn btn-ghost btn-sm" onClick={onClose}>
        Cancel
      </button>
    </form>
  );
}
