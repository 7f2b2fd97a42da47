/**
 * Draws one round colour button without state of its own: the caller says whether it is chosen, a
 * click calls `onChoose`, and `aria-pressed` tells assistive technology what the ring shows.
 */
type Props = {
  label: string;
  hint: string;
  colour: string;
  isChosen: boolean;
  onChoose: () => void;
};

export function Swatch({ label, hint, colour, isChosen, onChoose }: Props) {
  return (
    <button
      type="button"
      className="focus-ring grid size-11 place-items-center rounded-full"
      aria-label={label}
      title={hint}
      aria-pressed={isChosen}
      onClick={onChoose}
    >
      <span
        className={`size-8 rounded-full border border-line ${isChosen ? "ring-2 ring-ink ring-offset-2 ring-offset-surface" : ""}`}
        style={{ backgroundColor: colour }}
      />
    </button>
  );
}
