/*
 * Draws one category as a toggle button: inactive, it has a small dot in the category's colour;
 * active, filledWith styles the whole button from that colour and the dot, no longer needed, is
 * left out.
 */
import { filledWith } from "../../core/theme/colour";

type Props = { isActive: boolean; colour: string; label: string; onClick: () => void };

/** A category, in the colour that its dishes carry. */
export function CategoryTab({ isActive, colour, label, onClick }: Props) {
  return (
    <button
      type="button"
      aria-pressed={isActive}
      className={`btn btn-sm justify-start gap-2 ${isActive ? "border-transparent" : ""}`}
      style={isActive ? filledWith(colour) : undefined}
      onClick={onClick}
    >
      {!isActive && (
        <span className="size-2.5 shrink-0 rounded-full" style={{ backgroundColor: colour }} />
      )}
      <span className="line-clamp-2 text-start leading-tight">{label}</span>
    </button>
  );
}
