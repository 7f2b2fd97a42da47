/*
 * Turns a report into a list of facts with ids, and holds an AI answer against that list.
 * `reportFacts` writes the figures out as text; `validateReportAnswer` then has to get the same
 * list, because it looks up both the cited ids and the figures in it. Its result is either an
 * answer to show or a reason for withholding it.
 */
import { type AiFact, findUncitedFigures } from "../../ai";
import type { BusyHours } from "./busy-hours";
import type { TopItemRow } from "./menu-matrix";
import type { DailyRow, SalesSufficiency } from "./sales-summary";

export type ReportFact = AiFact;
export type MethodRow = { method: string; payments: number; amount: number; tips: number };
/**
 * What the facts are drawn from: the chosen filters next to the summaries that the report itself
 * shows.
 */
type Report = {
  from: string;
  to: string;
  /** The channel's label, or `all`. */
  channel: string;
  sales: SalesSufficiency;
  days: readonly DailyRow[];
  busyHours: BusyHours;
  methods: readonly MethodRow[];
  topItems: readonly TopItemRow[];
};

/** The numbered figures that an answer may speak of, and nothing else. */
export function reportFacts(report: Report, formatMoney: (amount: number) => string): ReportFact[] {
  const { from, to, channel, sales, days, busyHours, methods, topItems } = report;
  // The bare figure stands beside the formatted one: an answer may quote either.
  const money = (amount: number) => `${formatMoney(amount)} (${amount.toFixed(2)})`;
  // Values become strings here, so counts and formatted money are searched for figures in the same
  // way.
  const fact = (id: string, label: string, value: string | number) => ({
    id,
    label,
    value: String(value),
  });
  // Ids are built from the row itself, such as `hour-19`, or from its place, such as `item-1`, so
  // a citation leads back to one figure. The list is capped at 31 days and 15 dishes. Later rows
  // get no fact of their own, even though the totals include them.
  return [
    fact("range", "Selected business date range", `${from} to ${to}`),
    fact("filter-channel", "Order channel filter", channel === "all" ? "All paid orders" : channel),
    fact("tot-orders", "Total paid orders", sales.totalOrders),
    fact("tot-gross", "Total gross sales revenue", money(sales.totalGross)),
    fact("tot-net", "Total net sales (ex-tax)", money(sales.totalNet)),
    fact("tot-tax", "Total tax collected", money(sales.totalTax)),
    fact("tot-discounts", "Total discounts", money(sales.totalDiscounts)),
    fact("tot-tips", "Total tips", money(sales.totalTips)),
    fact("avg-ticket", "Average order value (gross)", money(sales.avgTicket)),
    fact("trading-days", "Business days with paid orders", sales.tradingDays),
    ...busyHours.peakHours.map(({ hour, windowLabel, orders, sharePct, gross }) =>
      fact(
        `hour-${hour}`,
        `Peak hour ${windowLabel}`,
        `${orders} orders (${sharePct}%), gross ${money(gross)}`,
      ),
    ),
    ...days
      .slice(0, 31)
      .map(({ business_date, orders, gross, tax }) =>
        fact(
          `day-${business_date}`,
          `Business day ${business_date}`,
          `${orders} orders, gross ${money(gross)}, tax ${money(tax)}`,
        ),
      ),
    ...methods.map(({ method, payments, amount, tips }) =>
      fact(
        `pay-${method}`,
        `Payment method ${method}`,
        `${payments} payments, amount ${money(amount)}, tips ${money(tips)}`,
      ),
    ),
    ...topItems
      .slice(0, 15)
      .map(({ name, qty, revenue }, place) =>
        fact(
          `item-${place + 1}`,
          `Top dish #${place + 1} ${name}`,
          `${qty} sold, gross revenue ${money(revenue)}`,
        ),
      ),
  ];
}

export type AnswerOutput = { answer: string; citations: string[]; insufficient: boolean };

/** Tests an answer against the facts that it was given: whoever runs the AI may have let something pass. */
export function validateReportAnswer(output: AnswerOutput, facts: readonly ReportFact[]) {
  // Unknown ids are dropped, not punished: one real citation among made-up ones is enough, while
  // made-up ones alone leave the list empty.
  const known = new Set(facts.map(({ id }) => id));
  const validCitations = output.citations.filter((id) => known.has(id));
  const badNumbers = findUncitedFigures(output.answer, facts);
  // Comes before the other tests, as an answer that admits a lack of data needs no citation. It
  // always passes, but its text survives only if it is not empty and has no foreign figure;
  // `badNumbers` is empty since the returned text holds none.
  if (output.insufficient) {
    // Marked so, too, when it cites nothing: then its figures are nobody's.
    const answer =
      output.answer && badNumbers.length === 0
        ? output.answer
        : "The selected report range does not contain the figures needed.";
    return { valid: true as const, answer, badNumbers: [], validCitations };
  }
  // Goes before the citation test, so an answer that fails both is withheld for its figures, which
  // the reason then names.
  if (badNumbers.length) {
    const reason = `Answer withheld: contains figure(s) not present in report facts (${badNumbers.join(", ")}).`;
    return { valid: false as const, reason, badNumbers, validCitations };
  }
  if (validCitations.length === 0) {
    const reason = "Answer withheld: no report facts were cited.";
    return { valid: false as const, reason, badNumbers, validCitations };
  }
  return { valid: true as const, answer: output.answer, badNumbers, validCitations };
}
