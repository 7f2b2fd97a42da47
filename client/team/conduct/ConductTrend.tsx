/*
 * Draws a bar chart of breakage and disciplinary counts per month from plain HTML elements. The
 * records are first grouped into months by monthlyTrend, then both series are scaled against one
 * common peak so their bars can be compared directly. Charged money has no bar: it is printed
 * under each month, and its highest monthly value appears in the footer.
 */
import { SideScroll } from "../../core/ui/SideScroll";
import type { Breakage } from "./breakages";
import type { DisciplinaryAction } from "./disciplinary";
import { monthlyTrend } from "./report";

type Props = {
  from: string;
  to: string;
  breakages: readonly Breakage[];
  actions: readonly DisciplinaryAction[];
  locale: string;
  currency: string;
  money: (amount: number) => string;
};

/**
 * Height of the tallest bar in pixels, since React reads a bare number in a height style as px.
 */
const FULL_HEIGHT = 160;

export function ConductTrend({ from, to, breakages, actions, locale, currency, money }: Props) {
  const months = monthlyTrend(from, to, breakages, actions, locale);
  // The leading 0 matters when there are no months, because Math.max with no arguments returns
  // -Infinity.
  const peak = Math.max(
    0,
    ...months.flatMap((month) => [month.breakagesCount, month.disciplinaryCount]),
  );
  // With a peak of 8, a count of 4 gives 4 / 8 * 160 = 80. Dividing by at least 1 avoids 0 / 0
  // when all counts are zero, and the floor of 4 leaves a thin stub for an empty month.
  const height = (count: number) =>
    Math.max(4, Math.round((count / Math.max(peak, 1)) * FULL_HEIGHT));

  // A month without charges prints a no-break space instead of nothing. The columns are aligned at
  // the bottom, so dropping that line would make the month's bars sit lower than the others.
  return (
    <section className="card grid gap-3">
      <header className="flex flex-wrap items-start justify-between gap-2">
        <div>
          <h2 className="kv-section-title">📈 Historical Monthly Trend Diagram</h2>
          <p className="text-muted text-sm">
            Monthly progression of breakage charges vs. disciplinary interventions.
          </p>
        </div>
        <ul className="flex flex-wrap gap-x-4 text-sm">
          <Legend colour="bg-(--warning-solid)" text="Breakages (Count)" />
          <Legend colour="bg-brand-600" text="Disciplinary (Count)" />
          <Legend colour="bg-(--success-solid)" text={`Charged (${currency})`} />
        </ul>
      </header>
      {months.length === 0 ? (
        <p className="py-8 text-center text-muted">No historical data for the selected period.</p>
      ) : (
        <>
          <SideScroll label="Historical Monthly Trend Diagram">
            <ol className="flex items-end gap-4 pt-6">
              {months.map((month) => (
                <li
                  key={month.key}
                  className="grid min-w-16 flex-1 justify-items-center gap-1 text-xs"
                  title={`${month.monthLabel}\n💥 ${month.breakagesCount} Breakages (${money(month.chargedAmount)})\n⚖️ ${month.disciplinaryCount} Warnings/PIPs`}
                >
                  <div className="flex items-end gap-1.5">
                    <Bar
                      count={month.breakagesCount}
                      height={height(month.breakagesCount)}
                      colour="bg-(--warning-solid)"
                    />
                    <Bar
                      count={month.disciplinaryCount}
                      height={height(month.disciplinaryCount)}
                      colour="bg-brand-600"
                    />
                  </div>
                  <span translate="no" className="text-muted">
                    {month.monthLabel}
                  </span>
                  <span className="font-semibold text-success">
                    {month.chargedAmount > 0 ? money(month.chargedAmount) : "\u00a0"}
                  </span>
                </li>
              ))}
            </ol>
          </SideScroll>
          <p className="flex flex-wrap justify-between gap-2 text-muted text-sm">
            <span>Peak Incidents: {peak} / mo</span>
            <span>
              Peak Charged:{" "}
              {money(Math.max(0, ...months.map(({ chargedAmount }) => chargedAmount)))} / mo
            </span>
          </p>
        </>
      )}
    </section>
  );
}

/**
 * The colour is a complete class name. Tailwind finds classes by scanning source text, so a name
 * pieced together at run time would end up without a style.
 */
function Legend({ colour, text }: { colour: string; text: string }) {
  return (
    <li className="flex items-center gap-1.5">
      <span className={`size-3 rounded-sm ${colour}`} /> {text}
    </li>
  );
}

/**
 * A zero count loses its number but keeps the stub, so each month still shows two bars in the same
 * order.
 */
function Bar({ count, height, colour }: { count: number; height: number; colour: string }) {
  return (
    <div className="grid justify-items-center gap-0.5">
      {count > 0 && <span className="font-bold">{count}</span>}
      <div className={`w-5 rounded-t ${colour}`} style={{ height }} />
    </div>
  );
}
