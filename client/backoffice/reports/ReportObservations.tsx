/*
 * Lays out the report's explanatory sections: questions on the figures, busy times, menu groups,
 * daily variance and ingredient preparation. The root turns the report into a list of facts for
 * the questions and hands its props down to the other sections. Busy hours and menu groups arrive
 * already worked out, while the variance is derived here from the days. Where the data doesn't
 * suffice, a section shows a notice or a short text in place of figures.
 */
import { type ComponentProps, useMemo } from "react";
import { type AiAvailability, AiTools } from "../../ai";
import { counted } from "../../core/counted";
import type { PrepTiming } from "./busy-hours";
import { channelLabel } from "./channels";
import { dailyVariance } from "./daily-variance";
import { reportFacts } from "./facts";
import type { MenuClassification, MenuItem, Recipe, StockItem } from "./menu-matrix";
import { PreparationCalculator } from "./PreparationCalculator";
import type { SoldDish } from "./preparation";
import { ReportNotice } from "./ReportNotice";
import { ReportQuestions } from "./ReportQuestions";
import type { SalesReportView } from "./SalesReportView";
import { formatReportDayLabel } from "./wording";

/**
 * Takes whatever `SalesReportView` takes and adds to it, so a prop changed there changes here too;
 * `money`, `days`, `busyHours` and `classification` come in that way.
 */
type Props = ComponentProps<typeof SalesReportView> & {
  today: string;
  prepTiming: PrepTiming;
  soldDishes: readonly SoldDish[];
  portions: number;
  menuItems: readonly MenuItem[];
  recipes: readonly Recipe[];
  stockItems: readonly StockItem[];
  ai: AiAvailability;
};

export function ReportObservations(props: Props) {
  const { restaurant, range, channel, sales, days, busyHours, methods, topItems, money } = props;
  // Kept until one of its inputs changes, as the facts go both into the list on screen and into
  // the AI request. `money` is among the inputs, so a formatter created anew on each render would
  // rebuild them each time.
  const facts = useMemo(() => {
    // "all" goes through as the bare word, while a single channel is replaced by its label.
    const filter = channel === "all" ? channel : channelLabel(channel);
    const report = { ...range, channel: filter, sales, days, busyHours, methods, topItems };
    return reportFacts(report, money);
  }, [range, channel, sales, days, busyHours, methods, topItems, money]);

  return (
    <div className="flex flex-col gap-4">
      <header className="card flex flex-col gap-1">
        <div className="flex flex-wrap items-center justify-between gap-2">
          <h2 className="kv-section-title">
            Rule-based observations & traceable data Q&A — {restaurant.name}
          </h2>
          <span className="chip tone-info">Deterministic formulas + cited facts</span>
        </div>
        <p className="text-muted text-sm max-sm:hidden">
          Every chart and table below is computed directly from paid POS orders, item timestamps,
          recipes, and stock counts in the selected date range. No external causes or unrecorded
          costs are assumed.
        </p>
      </header>
      <AiTools>
        <ReportQuestions restaurantId={restaurant.id} range={range} facts={facts} ai={props.ai} />
      </AiTools>
      <BusyTimes {...props} />
      <Classification classification={props.classification} money={money} />
      <Variance {...props} />
      <PreparationCalculator {...props} />
    </div>
  );
}

/**
 * The notice waits for loading to end, so that sales not yet loaded aren't announced as missing.
 * Otherwise the two panels are drawn, and each decides for itself: with its own data insufficient
 * it shows a summary text in place of the hour lines, so one can be filled while the other isn't.
 */
function BusyTimes({ restaurant, sales, busyHours, prepTiming, money, isLoading }: Props) {
  return (
    <section className="card flex flex-col gap-3">
      <header>
        <h2 className="kv-section-title">Observed Busy Hours & Ticket Timing</h2>
        <p className="text-muted text-sm">
          Derived strictly from actual <code>orders.closed_at</code> and{" "}
          <code>order_items.sent_at</code> timestamps in {restaurant.timezone}.
        </p>
      </header>
      {!isLoading && !sales.sufficient ? (
        <ReportNotice
          title="Insufficient data for busy-hour analysis"
          detail="0 paid orders in the selected window. Busy hours and rush windows are only shown when real order timestamps exist."
        />
      ) : (
        <div className="grid gap-4 lg:grid-cols-2">
          <Panel title="Paid Order Peak Windows">
            {busyHours.sufficient
              ? busyHours.peakHours.map((peak) => (
                  <Line key={peak.hour} label={peak.windowLabel}>
                    {counted(peak.orders, "order")} ({peak.sharePct}%) · {money(peak.gross)}
                  </Line>
                ))
              : busyHours.summaryLabel}
          </Panel>
          <Panel title="Kitchen / Bar Item Ticket Windows">
            {prepTiming.sufficient
              ? prepTiming.rushWindows.map((rush) => (
                  <Line key={rush.hour} label={rush.windowLabel}>
                    {counted(rush.itemsQty, "portion")} sent ({rush.sharePct}%)
                  </Line>
                ))
              : prepTiming.summary}
          </Panel>
        </div>
      )}
    </section>
  );
}

const Panel = ({ title, children }: { title: string; children: React.ReactNode }) => (
  <div className="flex flex-col gap-1 rounded-xl bg-sunk p-4 text-sm">
    <h3 className="mb-1 font-bold">{title}</h3>
    {children}
  </div>
);

const Line = ({ label, children }: { label: string; children: React.ReactNode }) => (
  <p className="flex flex-wrap justify-between gap-x-3">
    <span className="font-semibold">{label}</span>
    <span>{children}</span>
  </p>
);

/**
 * Shared by both wordings of the last group, as it fits margin and revenue alike.
 */
const BELOW = "Below-average order count and unit figure in this range.";
/**
 * Each `id` is also the key of that group's dishes in `MenuClassification`, and `margin` and
 * `revenue` are looked up by its `metricMode`, so renaming either here breaks the lookups in
 * `Classification`. Each pair is a title and a note, and the order of the array is the order on
 * screen.
 */
const GROUPS = [
  {
    id: "highVolHighMetric",
    margin: ["High Volume · High Margin", "Above-average quantity and unit ingredient margin."],
    revenue: ["High Volume · High Revenue", "Above-average quantity and unit selling revenue."],
  },
  {
    id: "highVolLowMetric",
    margin: [
      "High Volume · Lower Margin",
      "Popular dishes with below-average unit ingredient margin.",
    ],
    revenue: [
      "High Volume · Lower Unit Revenue",
      "Popular dishes with lower average selling price per unit.",
    ],
  },
  {
    id: "lowVolHighMetric",
    margin: ["Lower Volume · High Margin", "Fewer orders, higher unit ingredient margin."],
    revenue: ["Lower Volume · High Unit Revenue", "Fewer orders, higher unit selling price."],
  },
  {
    id: "lowVolLowMetric",
    margin: ["Lower Volume · Lower Margin", BELOW],
    revenue: ["Lower Volume · Lower Revenue", BELOW],
  },
] as const;

type ClassificationProps = {
  classification: MenuClassification;
  money: (amount: number) => string;
};

/**
 * The pattern in `GROUPS.map` picks the wording by a computed key: with `metricMode` "margin" the
 * first group is titled "High Volume · High Margin", with "revenue" it is "High Volume · High
 * Revenue".
 */
function Classification({ classification, money }: ClassificationProps) {
  // `hasCostData` decides the amount beside each dish. Without it the revenue is shown; with it
  // the total margin, or the revenue where a dish has none. A margin of 0 is still shown as 0,
  // because `??` gives way only to null and undefined.
  const { hasCostData, metricMode } = classification;
  return (
    <section className="card flex flex-col gap-3">
      <header className="flex flex-wrap items-start justify-between gap-2">
        <div className="min-w-0 flex-1 basis-64">
          <h2 className="kv-section-title">{classification.sectionTitle}</h2>
          <p className="text-muted text-sm">{classification.explanation}</p>
        </div>
        <span className={`chip ${hasCostData ? "tone-success" : "tone-warning"}`}>
          Metric: {classification.metricHeading}
        </span>
      </header>
      {classification.sufficient ? (
        <div className="grid gap-3 md:grid-cols-2">
          {GROUPS.map(({ id, [metricMode]: [title, note] }) => (
            <Panel key={id} title={title}>
              <p className="text-muted">{note}</p>
              {classification[id].map((dish) => (
                <Line key={dish.name} label={`${dish.name} (${dish.qty})`}>
                  {money((hasCostData ? dish.totalMargin : undefined) ?? dish.revenue)}
                </Line>
              ))}
              {classification[id].length === 0 && <p>None in this group.</p>}
            </Panel>
          ))}
        </div>
      ) : (
        <ReportNotice
          title="Insufficient item sales data"
          detail="No non-voided item sales were recorded in this date range."
        />
      )}
    </section>
  );
}

/**
 * `reason` serves two cases: with too few days it explains the notice, and with enough days but no
 * deviations it is the plain sentence shown instead of a list. The +35% and −45% in the heading
 * are only text here, so they have to be kept in step with `dailyVariance` by hand.
 */
function Variance({ days, money }: Props) {
  const { sufficient, deviations, reason, avgGross } = useMemo(() => dailyVariance(days), [days]);
  return (
    <section className="card flex flex-col gap-3">
      <header>
        <h2 className="kv-section-title">Daily Revenue Variance (Rule-Based)</h2>
        <p className="text-muted text-sm">
          Flags business days exceeding +35% or falling below −45% of the period daily average.
          External causes are never guessed.
        </p>
      </header>
      {!sufficient && (
        <ReportNotice title="Insufficient days for variance comparison" detail={reason} />
      )}
      {sufficient && deviations.length === 0 && <p>{reason}</p>}
      {deviations.map((day) => {
        // A minus sign comes with the number, a plus has to be added: 40 gives "+40%", -50 gives
        // "-50%" and 0 stays "0%".
        const percent = `${day.percentVsMean > 0 ? "+" : ""}${day.percentVsMean}%`;
        const tone = day.direction === "above_average" ? "tone-success" : "tone-warning";
        return (
          <div key={day.date} className={`flex items-start gap-3 rounded-xl p-4 text-sm ${tone}`}>
            <div className="min-w-0 flex-1">
              <p className="font-bold">
                {day.label} on {formatReportDayLabel(day.date)} ({day.date})
              </p>
              <p>
                {day.orders} orders · {money(day.gross)} ({percent} vs daily mean {money(avgGross)})
              </p>
              <p className="opacity-80">{day.note}</p>
            </div>
            <span className="font-extrabold text-lg">{percent}</span>
          </div>
        );
      })}
    </section>
  );
}
