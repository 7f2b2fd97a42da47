/*
 * Draws the spent share of a budget as a bar, green up to 80 percent, amber above that and red
 * only beyond 100, with the width capped so that overspending can't exceed the track.
 */
import { percentOf } from "./figures";

type Props = { spent: number; budget: number };

export function BudgetBar({ spent, budget }: Props) {
  const percent = percentOf(spent, budget);
  const colour = percent > 100 ? "bg-red-600" : percent > 80 ? "bg-amber-500" : "bg-emerald-600";
  return (
    <div className="h-2.5 overflow-hidden rounded-full bg-sunk">
      <div
        className={`h-full rounded-full ${colour}`}
        style={{ width: `${Math.min(100, percent)}%` }}
      />
    </div>
  );
}
