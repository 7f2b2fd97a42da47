/*
 * Draws two sets of bars: charges by breakage category and disciplinary actions by infraction
 * category. Both lists are grouped by countByCategory and sorted with the largest first, by
 * replacement cost for breakages and by number for infractions. The rows are taken as given, so
 * the caller chooses the period.
 */
import { type Breakage, breakageCategory } from "./breakages";
import { type DisciplinaryAction, INFRACTION_CATEGORIES } from "./disciplinary";
import { countByCategory, percent } from "./report";

type Props = {
  breakages: readonly Breakage[];
  actions: readonly DisciplinaryAction[];
  money: (amount: number) => string;
};

export function CategoryShares({ breakages, actions, money }: Props) {
  const sum = (rows: readonly Breakage[], column: "total_cost" | "amount_charged") =>
    rows.reduce((total, row) => total + row[column], 0);
  // The whole for the breakage shares. It can be 0 although there are rows, namely when nothing
  // was charged, and percent is then called with a whole of 0.
  const totalCharged = sum(breakages, "amount_charged");
  // The order follows cost, while the bars show charges. A category with a cost of 200 and a
  // charge of 20 comes before one with 100 and 80, although its bar is shorter: 20% against 80%.
  const losses = countByCategory(breakages, ({ category }) => category).sort(
    (a, b) => sum(b.rows, "total_cost") - sum(a.rows, "total_cost"),
  );
  const infractions = countByCategory(actions, (action) => action.infraction_category).sort(
    (a, b) => b.rows.length - a.rows.length,
  );

  return (
    <section className="card grid gap-4">
      <header>
        <h2 className="kv-section-title">Category Distribution</h2>
        <p className="text-muted text-sm">Breakage types and infraction nature.</p>
      </header>
      <div className="grid gap-6 md:grid-cols-2">
        <div className="grid content-start gap-3">
          <h3 className="font-bold">Breakages by Asset Type</h3>
          {losses.length === 0 && <p className="text-muted">No breakages in this period.</p>}
          {losses.map(({ key, rows }) => {
            const { icon, label } = breakageCategory(key);
            const charged = sum(rows, "amount_charged");
            return (
              <Share
                key={key}
                label={`${icon} ${label} (${rows.length})`}
                value={money(charged)}
                share={percent(charged, totalCharged)}
                colour="bg-(--warning-solid)"
              />
            );
          })}
        </div>
        <div className="grid content-start gap-3">
          <h3 className="font-bold">Disciplinary by Infraction Category</h3>
          {infractions.length === 0 && (
            <p className="text-muted">No disciplinary actions recorded.</p>
          )}
          {infractions.map(({ key, rows }) => {
            // Three of twelve actions give 25, used for both the text and the bar. The list is
            // empty when there are no actions, so this doesn't divide by zero. A key without an
            // entry in INFRACTION_CATEGORIES is shown as it is.
            const share = percent(rows.length, actions.length);
            return (
              <Share
                key={key}
                label={INFRACTION_CATEGORIES[key] ?? key}
                value={`${rows.length} (${share}%)`}
                share={share}
                colour="bg-brand-600"
              />
            );
          })}
        </div>
      </div>
    </section>
  );
}

/**
 * share is on a scale of 0 to 100, as it goes straight into a CSS percentage.
 */
type ShareProps = { label: string; value: string; share: number; colour: string };

/**
 * The bar is at least 4% wide so that a small share stays visible: 1 is drawn as 4, and 30 as 30.
 * The text beside it comes from value and isn't affected.
 */
function Share({ label, value, share, colour }: ShareProps) {
  return (
    <div className="grid gap-1">
      <p className="flex justify-between gap-3 text-sm">
        <span>{label}</span>
        <span className="font-semibold">{value}</span>
      </p>
      <div className="h-2 rounded-full bg-sunk">
        <div
          className={`h-full rounded-full ${colour}`}
          style={{ width: `${Math.max(4, share)}%` }}
        />
      </div>
    </div>
  );
}
