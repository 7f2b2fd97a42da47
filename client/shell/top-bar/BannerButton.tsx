/*
 * Renders the underlined-on-hover text button that ends a context banner; it keeps its width while
 * the banner's text truncates, and leaves the action to the caller.
 */
import type { ReactNode } from "react";

export function BannerButton({ onClick, children }: { onClick: () => void; children: ReactNode }) {
  return (
    <button
      type="button"
      className="focus-ring min-h-[var(--kv-tap)] @max-2xs:w-min shrink-0 rounded-lg px-1 font-bold underline-offset-4 hover:underline"
      onClick={onClick}
    >
      {children}
    </button>
  );
}
