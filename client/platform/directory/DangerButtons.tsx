/**
 * Draws the Cancel and confirm pair for dialogs that delete. While `isBusy`, both buttons are
 * disabled, so the request can't be sent twice or the dialog cancelled from here midway;
 * `isBarred` blocks confirming alone and leaves Cancel usable.
 */
type Props = {
  label: string;
  busyLabel: string;
  isBusy: boolean;
  isBarred?: boolean;
  testId: string;
  onCancel: () => void;
  onConfirm: () => void;
};

/** What can't be undone is asked once, with its name on the button. */
export function DangerButtons(props: Props) {
  const { label, busyLabel, isBusy, isBarred = false, testId, onCancel, onConfirm } = props;
  return (
    <div className="flex flex-wrap justify-end gap-2">
      <button type="button" className="btn" disabled={isBusy} onClick={onCancel}>
        Cancel
      </button>
      <button
        type="button"
        className="btn btn-danger"
        data-testid={testId}
        disabled={isBusy || isBarred}
        aria-busy={isBusy}
        onClick={onConfirm}
      >
        {isBusy ? busyLabel : label}
      </button>
    </div>
  );
}
