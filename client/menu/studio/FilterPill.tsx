/*
 * Draws a rounded toggle button that announces its pressed state to screen readers; the parent
 * owns that state, and a colour dot appears if a colour is given.
 */
import type { ReactNode } from "react";

type Props = { isChosen: boolean; onToggle: () => void; color?: string; children: ReactNode };

export function FilterPill({ isChosen, onToggle, color, children }: Props) {
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      onClick={onToggle}
      className={`btn btn-sm rounded-full ${isChosen ? "btn-primary" : ""}`}
    >
      {color && <span className="size-2.5 rounded-full" style={{ backgroundColor: color }} />}
      {children}
    </button>
  );
}
