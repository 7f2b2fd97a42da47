type Props = { disabled: boolean; onClose: () => void; onNext: () => void };

/** Below the guests who move: their new table is tapped on the floor plan. */
export const MovingButtons = ({ disabled, onClose, onNext }: Props) => (
  <div className="flex gap-2 pb-1">
    <button type="button" className="btn btn-op" onClick={onClose}>
      Cancel
    </button>
    <button
      type="button"
      className="btn btn-primary btn-op flex-1 px-3"
      disabled={disabled}
      onClick={onNext}
    >
      Next: Tap Destination Table ➔
    </button>
  </div>
);
