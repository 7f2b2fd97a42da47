/**
 * Tells how the edits of a form stand and offers to save or cancel them. It keeps no state of its
 * own: the props decide, with an error shown before the count of edits, and that before the notice
 * of success. The buttons appear only while there are edits; saving disables both, faulty fields
 * only the one that saves.
 */
type Props = {
  dirtyCount: number;
  saving: boolean;
  error: string | null;
  hasErrors: boolean;
  onSave: () => void;
  onCancel: () => void;
  savedAt: number | null;
};

const RECENT_MS = 4000;

export function UnsavedChangesBar(props: Props) {
  const { dirtyCount, saving, error, hasErrors, onSave, onCancel, savedAt } = props;
  // The age is taken at each render and no timer runs here: 3999 ms after saving still counts as
  // recent, from 4000 ms on the next render drops the notice.
  const isJustSaved = savedAt !== null && Date.now() - savedAt < RECENT_MS;
  if (dirtyCount === 0 && !error && !isJustSaved) return null;

  return (
    <section
      aria-label="Unsaved changes"
      className="kv-action-bar card sticky bottom-[max(0.5rem,env(safe-area-inset-bottom))] z-10 flex flex-wrap items-center gap-3 p-3 shadow-lg"
    >
      <div className="min-w-0 flex-1 basis-48">
        {error ? (
          <p role="alert" className="text-danger text-sm">
            Not saved: {error}. Your edits are kept — try again.
          </p>
        ) : dirtyCount > 0 ? (
          <p className="font-semibold text-sm">
            {dirtyCount} unsaved {dirtyCount === 1 ? "change" : "changes"}
            {hasErrors && " — fix the highlighted fields first"}
          </p>
        ) : (
          <output className="font-semibold text-sm text-success">All changes saved</output>
        )}
      </div>
      {dirtyCount > 0 && (
        <div className="flex gap-2">
          <button type="button" className="btn" disabled={saving} onClick={onCancel}>
            Cancel
          </button>
          <button
            type="button"
            className="btn btn-primary"
            disabled={saving || hasErrors}
            onClick={onSave}
          >
            {saving ? "Saving…" : "Save changes"}
          </button>
        </div>
      )}
    </section>
  );
}
