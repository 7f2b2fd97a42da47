/*
 * Shows one card per payroll country and reports the one that is tapped. It holds no state and
 * saves nothing itself: the rule in force comes in as `country`, and a tap goes out through
 * `onSelectCountry`, so the mark moves when the parent passes a new value.
 */
import { PAYROLL_COUNTRIES, type PayrollCountry } from "./country-rules";

type Props = { country: PayrollCountry; onSelectCountry: (country: PayrollCountry) => void };

/** What each country's rule takes and asks for; a tap on one makes it the restaurant's. */
export function PayrollCompliancePanel({ country, onSelectCountry }: Props) {
  return (
    <section className="grid gap-3">
      <div>
        <h2 className="kv-section-title">Statutory Rules</h2>
        <p className="text-muted">
          New payroll runs take deductions by the chosen rule. Runs that exist keep theirs.
        </p>
      </div>
      <div className="grid gap-3 md:grid-cols-2 xl:grid-cols-3">
        {Object.values(PAYROLL_COUNTRIES).map((rule) => {
          // Compared by the rule's own id, which is also what a tap hands back. The chosen card
          // remains a live button, marked by `aria-pressed`, but tapping it does nothing; this
          // spares a save that would change nothing. With "AE" in force, a tap on the "AE" card
          // stops at `!isChosen`.
          const isChosen = rule.id === country;
          return (
            <button
              key={rule.id}
              type="button"
              aria-pressed={isChosen}
              className={`card flex flex-col gap-2 text-start ${isChosen ? "ring-2 ring-brand-600 ring-inset" : ""}`}
              onClick={() => !isChosen && onSelectCountry(rule.id)}
            >
              <span className="flex flex-wrap items-center gap-2 font-bold text-lg">
                {rule.flag} {rule.name}
                {isChosen && <span className="chip tone-success">In force</span>}
              </span>
              <span className="text-muted">{rule.description}</span>
              <span className="flex flex-wrap gap-1.5">
                {rule.statutoryLabels.map((label) => (
                  <span key={label} className="chip tone-neutral">
                    {label}
                  </span>
                ))}
              </span>
              <span className="mt-auto text-sm">
                {rule.currency} ({rule.symbol}) · {rule.incomeTaxLabel}
                {rule.hasProvidentFund && " · Provident fund"}
                {rule.hasWps && " · Wage protection salary file"}
              </span>
            </button>
          );
        })}
      </div>
    </section>
  );
}
