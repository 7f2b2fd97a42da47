/*
 * Wraps StatTile in a gradient look, with the colour classes supplied by the caller and the hint
 * hidden on small screens.
 */
import { StatTile } from "../../core/ui/StatTile";

type Props = { label: string; value: string; colour: string; hint?: string };

export function StockStatTile({ label, value, colour, hint }: Props) {
  return (
    <StatTile
      label={label}
      value={value}
      accentClass={`h-full border-0 bg-linear-to-br text-white max-sm:p-3 ${colour}`}
      hint={hint && <span className="max-sm:hidden">{hint}</span>}
    />
  );
}
