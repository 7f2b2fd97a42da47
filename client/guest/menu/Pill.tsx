/**
 * Draws a rounded toggle button without state of its own: isChosen sets both its look and
 * aria-pressed, and onPress leaves the change to the caller.
 */
type Props = { isChosen: boolean; onPress: () => void; children: React.ReactNode };

/** Drawn low, touched high. */
export const Pill = ({ isChosen, onPress, children }: Props) => (
  <button
    type="button"
    aria-pressed={isChosen}
    onClick={onPress}
    className={`relative min-h-9 rounded-full px-4 after:absolute after:inset-x-0 after:-inset-y-1 font-semibold text-[0.9375rem] ${
      isChosen ? "kv-menu-btn" : "border border-line bg-surface"
    }`}
  >
    {children}
  </button>
);
