/**
 * Shows the state of a workflow draft and the buttons to publish or discard it. It holds no state
 * of its own: the parent supplies the flags, the error, the note and the version, and receives
 * each action through a callback. A failed publish takes precedence in the message, then an
 * unsaved draft, then the confirmation of the last publish. The note and the buttons appear only
 * while the draft is dirty.
 */
type Props = {
  isDirty: boolean;
  isBlocking: boolean;
  isPublishing: boolean;
  error: string | null;
  /**
   * Zero hides the count, 1 reads "1 screen change" and 3 reads "3 screen changes". A draft can
   * therefore be dirty and still show no number.
   */
  changeCount: number;
  /** Of the last publish on this screen. */
  version: number | null;
  note: string;
  onNote: (note: string) => void;
  onDiscard: () => void;
  onPublish: () => void;
};

/**
 * A blocking issue disables Publish only, so the draft can still be discarded. While a publish is
 * running both buttons are disabled, which keeps a second publish or a discard from starting in
 * the middle of it.
 */
export function PublishBar(props: Props) {
  const { isDirty, isBlocking, isPublishing, error, changeCount, version, note } = props;
  // With nothing to save and no error, the bar stays only if something was published on this
  // screen. The test is against null and not for truthiness, so a version of 0 would still count
  // as published.
  if (!isDirty && !error && version === null) return null;
  return (
    <section
      aria-label="Publish workflow changes"
      className="kv-action-bar card sticky bottom-[max(0.5rem,env(safe-area-inset-bottom))] z-10 flex flex-wrap items-center gap-3 p-3 shadow-lg"
    >
      <div className="min-w-0 flex-1 basis-56 text-sm">
        {error ? (
          <p role="alert" className="text-danger">
            Could not publish: {error}. Your draft is safe — try again.
          </p>
        ) : isDirty ? (
          <p className="font-semibold">
            Unsaved draft
            {changeCount > 0 &&
              ` · ${changeCount} screen ${changeCount === 1 ? "change" : "changes"}`}
            {isBlocking && " — fix the red sequence issue above to publish"}
          </p>
        ) : (
          <output className="font-semibold text-success">
            Published{version !== null && ` as v${version}`} — live on all screens
          </output>
        )}
      </div>
      {isDirty && (
        <>
          <input
            className="input min-w-0 flex-1 basis-56"
            aria-label="Version summary note"
            placeholder="Optional version note (e.g. Weekend rush thresholds)"
            maxLength={200}
            value={note}
            onChange={(event) => props.onNote(event.target.value)}
          />
          <div className="ml-auto flex gap-2 whitespace-nowrap max-sm:w-full">
            <button
              type="button"
              className="btn flex-1 px-3"
              disabled={isPublishing}
              onClick={props.onDiscard}
            >
              Discard draft
            </button>
            <button
              type="button"
              className="btn btn-primary flex-1 px-3"
              disabled={isPublishing || isBlocking}
              onClick={props.onPublish}
            >
              {isPublishing ? "Publishing…" : "Publish workflow"}
            </button>
          </div>
        </>
      )}
    </section>
  );
}
