/**
 * Draws a small round swatch that keeps its size in a narrow row.
 */
export const ColourDot = ({ colour }: { colour: string }) => (
  <span className="size-3 shrink-0 rounded-full" style={{ backgroundColor: colour }} />
);
