/**
 * Renders the Cancel and submit pair for a form; both lock while a save runs, and submit also
 * waits for `isReady`. The submit button has no click handler, so it must sit inside the form.
 */
type Props = {
  testId: string;
  label: string;
  isSaving: boolean;
  isReady: boolean;
  onCancel: () => void;
};

/** The end of each form here. */
export function SaveButtons({ testId, label, isSaving, isReady, onCancel }: Props) {
  return (
    <div className="col-span-full flex flex-wrap justify-end gap-2">
      <button type="button" className="btn" disabled={isSaving} onClick={onCancel}>
        Cancel
      </button>
      <button
        type="submit"
        className="btn btn-primary"
        data-testid={testId}
        disabled={isSaving || !isReady}
        aria-busy={isSaving}
      >
        {isSaving ? "Saving…" : label}
      </button>
    </div>
  );
}
