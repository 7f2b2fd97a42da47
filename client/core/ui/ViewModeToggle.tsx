/*
 * Two buttons that switch a screen between list and cards. The caller holds the mode: a press
 * reports the wanted one, and `value` decides which button counts as pressed. On small screens the
 * words are hidden and the icons remain, so each button has an `aria-label` of its own.
 */
import type { ViewMode } from "./view-mode";

type Props = {
  value: ViewMode;
  onChange: (mode: ViewMode) => void;
  /**
   * Goes only into the test id here; storing the choice is left to the caller.
   */
  preferenceKey: string;
  label?: string;
  listLabel?: string;
  cardsLabel?: string;
};

const LIST = "M4 6h16M4 12h16M4 18h16";
/**
 * Upper left corners of four squares, 7 wide, in a 24 by 24 box: they span 3 to 10 and 14 to 21,
 * which leaves 4 between them.
 */
const CARDS = [
  [3, 3],
  [14, 3],
  [3, 14],
  [14, 14],
] as const;

export function ViewModeToggle({
  value,
  onChange,
  preferenceKey,
  label = "View",
  listLabel = "List",
  cardsLabel = "Cards",
}: Props) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div
      role="group"
      aria-label={`${label} layout`}
      className="kv-view-toggle print:hidden"
      data-testid={`view-toggle-${preferenceKey}`}
    >
      <button
        type="button"
        className="kv-view-option"
        aria-label={`${label} as list`}
        aria-pressed={value === "list"}
        title="Collapsible list view — fast scanning with expandable details"
        onClick={() => onChange("list")}
      >
        <Glyph>
          <path d={LIST} />
        </Glyph>
        <span className="max-sm:hidden">{listLabel}</span>
      </button>
      <button
        type="button"
        className="kv-view-option"
        aria-label={`${label} as cards`}
        aria-pressed={value === "cards"}
        title="Card view — visual grid cards"
        onClick={() => onChange("cards")}
      >
        <Glyph>
          {CARDS.map(([x, y]) => (
            <rect key={`${x} ${y}`} x={x} y={y} width={7} height={7} rx={1} />
          ))}
        </Glyph>
        <span className="max-sm:hidden">{cardsLabel}</span>
      </button>
    </div>
  );
}

/**
 * Hidden from screen readers, as the button around it is already named; the strokes take the
 * button's text colour.
 */
function Glyph({ children }: { children: React.ReactNode }) {
  return (
    <svg
      width={16}
      height={16}
      viewBox="0 0 24 24"
      fill="none"
      stroke="currentColor"
      strokeWidth={2}
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden
    >
      {children}
    </svg>
  );
}
