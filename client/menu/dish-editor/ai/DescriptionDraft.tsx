/*
 * Lets a person edit an AI description before it is used. The draft text lives in the caller,
 * which gets each keystroke through onEdit and the final text through onApprove.
 */
import { showToast } from "../../../core/toast";

type Props = {
  draft: string;
  onEdit: (draft: string) => void;
  onApprove: (description: string) => void;
  onClose: () => void;
};

export function DescriptionDraft({ draft, onEdit, onApprove, onClose }: Props) {
  return (
    <section
      aria-label="AI description draft"
      className="tone-info grid gap-2 rounded-xl p-3 text-sm"
    >
      <p className="font-bold">AI description draft — review before applying:</p>
      <textarea
        className="input"
        rows={3}
        aria-label="Edit AI description draft"
        value={draft}
        onChange={(event) => onEdit(event.target.value)}
      />
      <div className="flex flex-wrap gap-2">
        <button
          type="button"
          className="btn btn-primary btn-sm"
          onClick={() => {
            // Outer blanks are cut only on approval, so typing a space at the end is not
            // disturbed. Closing follows the handover, while discarding closes without it.
            onApprove(draft.trim());
            showToast("Description draft approved");
            onClose();
          }}
        >
          Approve draft
        </button>
        <button type="button" className="btn btn-sm" onClick={onClose}>
          Discard
        </button>
      </div>
    </section>
  );
}
