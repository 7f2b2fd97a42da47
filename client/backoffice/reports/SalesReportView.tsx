/*
 * Draws the sales tab from figures that are already worked out: tiles, revenue by day, orders by
 * hour, payments, tax and top dishes. Data flows one way, from the props into small components
 * that each take their share together with the `money` formatter. Two flags steer the page:
 * `isLoading` hides figures that are not there yet, and `sales.sufficient` decides on the notice
 * about an empty range. Nothing is fetched or kept as state here, so a change of range or channel
 * arrives as new props.
 */
import { useMemo } from "react";
import { counted } from "../../core/counted";
import { methodLabel } from "../../core/payments/ways";
import type { Restaurant } from "../../core/session/app-context";
import { SideScroll } from "../../core/ui/SideScroll";
import { StatTile } from "../../core/ui/StatTile";
import { shortZoneName } from "../../core/venue-time";
import { BarChart } from "./BarChart";
import type { BusyHours } from "./busy-hours";
import type { ReportChannel } from "./channels";
import type { MethodRow } from "./facts";
import type { MenuClassification, TopItemRow } from "./menu-matrix";
import type { ReportRange } from "./queries";
import { ReportNotice } from "./ReportNotice";
import type { DailyRow, SalesSufficiency } from "./sales-summary";
import { formatReportDayLabel } from "./wording";

/**
 * Currency and locale are already bound into the function by the parent, so the components below
 * need neither of them.
 */
type Money = (amount: number) => string;
type Props = {
  restaurant: Restaurant;
  range: ReportRange;
  channel: ReportChannel;
  sales: SalesSufficiency;
  days: readonly DailyRow[];
  busyHours: BusyHours;
  /**
   * Rows arrive while `channel` is `all`; for another channel the parent passes an empty list.
   * Emptiness alone therefore does not mean that nobody paid.
   */
  methods: readonly MethodRow[];
  /** What of it no bill needed. Below zero where more of that went back than came. */
  paidBeyond: number;
  /** By rate. */
  taxes: readonly { rate: number; net: number; tax: number }[];
  /** What went back to guests. */
  refunds: number;
  /**
   * Shown in the order given, with the place number counted from it, so the list must come sorted.
   * The name serves as the React key and has to be unique.
   */
  topItems: readonly TopItemRow[];
  /**
   * Of this, the sales tab shows the explanation and nothing more.
   */
  classification: MenuClassification;
  /**
   * Must keep its identity between renders, because the bars of both charts are memoised on it.
   */
  money: Money;
  isLoading: boolean;
};

export function SalesReportView(props: Props) {
  const { restaurant, range, channel, sales, days, busyHours, methods, topItems, money } = props;
  // Holds its own leading space, so the notice reads well with and without it: "" for all
  // channels, ` for channel "takeaway"` for one. It quotes the raw value and not the label.
  const forChannel = channel === "all" ? "" : ` for channel "${channel}"`;
  // The label doubles as the React key, so no two tiles may share one. While loading, the value
  // gives way to "…", which keeps the zeros of an empty summary from being read as results.
  const tiles = [
    ["Gross Revenue", money(sales.totalGross), "tone-success"],
    ["Paid Orders", String(sales.totalOrders), "tone-info"],
    ["Avg Order (Gross)", money(sales.avgTicket), "tone-primary"],
    ["Tax Collected", money(sales.totalTax), "tone-warning"],
    ["Tips", money(sales.totalTips), "tone-loyalty"],
  ] as const;

  // The notice goes by `sales.sufficient` and the day table by the number of rows. A range whose
  // one day has no orders and −100 gross thus shows both: too few data for a summary, yet a day on
  // which money moved. While loading, the notice and the lower sections stay away, and the revenue
  // card says that it is loading.
  return (
    <div className="flex flex-col gap-4">
      <SideScroll
        label="Sales"
        className="kv-pill-rail sm:grid sm:grid-cols-3 sm:gap-3 lg:grid-cols-5"
      >
        {tiles.map(([label, value, tone]) => (
          <div key={label} className="min-w-33 sm:min-w-0">
            <StatTile
              label={label}
              value={props.isLoading ? "…" : value}
              accentClass={`h-full ${tone}`}
            />
          </div>
        ))}
      </SideScroll>
      {props.refunds > 0 && (
        <p className="text-muted text-sm">
          {money(props.refunds)} went back to guests in this time. The figures are without it.
        </p>
      )}
      {!props.isLoading && !sales.sufficient && (
        <ReportNotice
          title="Insufficient data in selected range"
          detail={`0 paid orders were recorded between ${range.from} and ${range.to}${forChannel}. Choose a wider date range or clear channel filters to view sales figures.`}
        />
      )}
      <section className="card flex flex-col gap-3">
        <h2 className="kv-section-title">Revenue by business day</h2>
        {days.length > 0 ? (
          <RevenueByDay days={days} money={money} />
        ) : (
          <p className="text-muted">
            {props.isLoading
              ? "Loading sales figures…"
              : "Insufficient data — no paid orders in this range."}
          </p>
        )}
      </section>
      {!props.isLoading && (
        <>
          <div className="grid items-start gap-4 lg:grid-cols-2">
            <OrdersByHour busyHours={busyHours} zone={restaurant.timezone} money={money} />
            <div className="flex flex-col gap-4">
              <PaymentsByMethod
                methods={methods}
                paidBeyond={props.paidBeyond}
                channel={channel}
                money={money}
              />
              {props.taxes.length > 1 && <TaxByRate taxes={props.taxes} money={money} />}
            </div>
          </div>
          <section className="card flex flex-col gap-3">
            <header>
              <h2 className="kv-section-title">Top dishes by Gross Revenue</h2>
              <p className="text-muted text-sm">{props.classification.explanation}</p>
            </header>
            {topItems.length > 0 ? (
              <ol className="divide-y divide-line">
                {topItems.map(({ name, qty, revenue }, place) => (
                  <li key={name} className="flex items-baseline gap-3 py-2">
                    <span className="w-6 shrink-0 text-right text-muted text-sm">{place + 1}</span>
                    <span className="min-w-0 flex-1 font-semibold">{name}</span>
                    <span className="shrink-0 text-muted text-sm">{qty} sold</span>
                    <span className="min-w-28 shrink-0 text-right font-semibold">
                      {money(revenue)}
                    </span>
                  </li>
                ))}
              </ol>
            ) : (
              <p className="text-muted">Insufficient data — no sold items in this range.</p>
            )}
          </section>
        </>
      )}
    </div>
  );
}

/** More days than a screen has lines are seen at a glance only as a chart. */
const DAYS_AT_A_GLANCE = 10;

/**
 * Renders the days twice, as a list for narrow screens and as a table for wider ones, and lets CSS
 * hide one of them. A change to the figures of a day therefore has to be made in both. The chart
 * comes on top of either once there are more than ten days.
 */
function RevenueByDay({ days, money }: { days: readonly DailyRow[]; money: Money }) {
  // The longest bar sets the scale: with days of 200 and 50 the widths are 100% and 25%. The floor
  // of 1 keeps the division sound when there are no days, or none above zero; a greatest day of
  // 0.40 then fills 40% of the width.
  const maxDay = Math.max(1, ...days.map(({ gross }) => gross));
  // One day with a fee other than zero is enough to bring in the column for all days, so the rows
  // keep the same cells.
  const isDelivering = days.some(({ fees }) => fees);
  // Each pair is a heading and the key of `DailyRow` to read under it. Head and body both map over
  // this list, which keeps them in step, and `as const` keeps the keys literal so that
  // `day[column]` type-checks as a number.
  const columns = [
    ["Net", "net"],
    ["Tax", "tax"],
    ...(isDelivering ? [["Delivery fees", "fees"] as const] : []),
    ["Discounts", "discounts"],
    ["Tips", "tips"],
  ] as const;
  // The label under a bar drops the first four characters of the day label to save width, while
  // the hint keeps it whole. A day counts as something by its orders and not by its money, so a
  // day with refunds alone has a value but `isSomething` false.
  const bars = useMemo(
    () =>
      days.map(({ business_date, gross, orders }) => ({
        label: formatReportDayLabel(business_date).slice(4),
        value: gross,
        hint: `${formatReportDayLabel(business_date)} — ${money(gross)} (${orders} orders)`,
        isSomething: orders > 0,
      })),
    [days, money],
  );
  // The two layouts treat small and negative days differently. In the list a bar is at least 3%
  // wide, whereas in the table the share stops at 0% and the `min-w-1` class leaves a sliver. A
  // width below zero would be invalid CSS, hence a lower bound in both.
  return (
    <>
      {days.length > DAYS_AT_A_GLANCE && (
        <BarChart
          label="Gross revenue of each business day"
          bars={bars}
          formatValue={shortNumber}
        />
      )}
      <ul className="flex flex-col gap-3 md:hidden">
        {days.map((day) => (
          <li key={day.business_date}>
            <p className="flex justify-between gap-3 font-semibold">
              <span>{formatReportDayLabel(day.business_date)}</span>
              <span>{money(day.gross)}</span>
            </p>
            <div
              className="my-1 h-2 rounded-full bg-brand-600 dark:bg-brand-text"
              style={{ width: `${Math.max(3, (day.gross / maxDay) * 100)}%` }}
            />
            <p className="flex flex-wrap gap-x-3 text-muted text-sm">
              <span>{counted(day.orders, "order")}</span>
              <span>Tax {money(day.tax)}</span>
              {isDelivering && <span>Delivery {money(day.fees)}</span>}
              <span>Disc. {money(day.discounts)}</span>
              <span>Tips {money(day.tips)}</span>
            </p>
          </li>
        ))}
      </ul>
      <SideScroll label="Revenue by business day" className="max-md:hidden">
        <table className="w-full text-sm">
          <thead>
            <tr className="border-line border-b text-left text-muted">
              <th className="py-2 pe-3 font-semibold">Day</th>
              <th className="py-2 pe-3 text-right font-semibold">Orders</th>
              <th className="w-2/5 py-2 pe-3 font-semibold">Gross Revenue</th>
              {columns.map(([title]) => (
                <th key={title} className="py-2 ps-3 text-right font-semibold">
                  {title}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {days.map((day) => (
              <tr key={day.business_date} className="border-line border-b last:border-0">
                <td className="whitespace-nowrap py-2 pe-3 font-semibold">
                  {formatReportDayLabel(day.business_date)}
                </td>
                <td className="py-2 pe-3 text-right">{day.orders}</td>
                <td className="py-2 pe-3">
                  <div className="flex items-center gap-2">
                    <div className="flex-1">
                      <div
                        className="h-3 min-w-1 rounded-sm bg-brand-600 dark:bg-brand-text"
                        style={{ width: `${Math.max(0, (day.gross / maxDay) * 100)}%` }}
                      />
                    </div>
                    <span className="font-semibold">{money(day.gross)}</span>
                  </div>
                </td>
                {columns.map(([title, column]) => (
                  <td key={title} className="whitespace-nowrap py-2 ps-3 text-right">
                    {money(day[column])}
                  </td>
                ))}
              </tr>
            ))}
          </tbody>
        </table>
      </SideScroll>
    </>
  );
}

/**
 * These serve as hours and as places in the bars alike, because `hourly24` has one entry for each
 * hour from 0 to 23, in order.
 */
const LABELLED_HOURS = [0, 6, 12, 18, 23];

type OrdersByHourProps = { busyHours: BusyHours; zone: string; money: Money };

/**
 * Draws all 24 hours, quiet ones included, so that the bars keep their place on the time axis. The
 * chart is shown when at least one order was counted; without that it would be a row of zeros.
 */
function OrdersByHour({ busyHours, zone, money }: OrdersByHourProps) {
  const { hourly24 } = busyHours;
  const bars = useMemo(
    () =>
      hourly24.map(({ hour, gross, orders }) => {
        // Padded to two digits, so hour 9 reads "09:00" and lines up with "13:00".
        const time = `${String(hour).padStart(2, "0")}:00`;
        return {
          label: time,
          value: gross,
          hint: `${time} — ${money(gross)} (${orders} orders)`,
          isSomething: orders > 0,
        };
      }),
    [hourly24, money],
  );
  return (
    <section className="card flex flex-col gap-3">
      <h2 className="kv-section-title">
        Observed orders by hour{" "}
        <span className="font-normal text-muted text-sm">(local time, {shortZoneName(zone)})</span>
      </h2>
      {busyHours.sufficient ? (
        <>
          <p className="text-sm">{busyHours.summaryLabel}</p>
          <BarChart
            label="Observed sales by hour of day"
            bars={bars}
            formatValue={shortNumber}
            labelled={LABELLED_HOURS}
          />
        </>
      ) : (
        <p className="text-muted">Insufficient data — no paid order timestamps in this range.</p>
      )}
    </section>
  );
}

/**
 * Picked from the props of the whole view, so a change of type there reaches this component by
 * itself.
 */
type PaymentsProps = Pick<Props, "methods" | "paidBeyond" | "channel" | "money">;

/**
 * The channel is tested before the list. In the other order a single channel, whose list is always
 * empty here, would claim that no payments were completed. The row for money beyond the bill
 * belongs to the list, so it appears when there is at least one method and the amount is not zero.
 */
function PaymentsByMethod({ methods, paidBeyond, channel, money }: PaymentsProps) {
  return (
    <section className="card flex flex-col gap-3">
      <h2 className="kv-section-title">Payments by method</h2>
      {channel !== "all" ? (
        <p className="text-muted">
          Payment method totals are shown when Channel is set to “All channels”.
        </p>
      ) : methods.length > 0 ? (
        <ul className="divide-y divide-line">
          {methods.map(({ method, payments, amount }) => (
            <li key={method} className="flex justify-between gap-3 py-2">
              <span>
                {methodLabel(method)} · {payments}
              </span>
              <span className="font-semibold">{money(amount)}</span>
            </li>
          ))}
          {paidBeyond !== 0 && (
            <li className="flex justify-between gap-3 py-2">
              <span>Paid beyond the bill</span>
              <span className="font-semibold">{signed(-paidBeyond, money)}</span>
            </li>
          )}
        </ul>
      ) : (
        <p className="text-muted">Insufficient data — no completed payments in this range.</p>
      )}
    </section>
  );
}

/**
 * Puts the sign in front of the formatted amount and formats the absolute value, so the formatter
 * adds no second minus. The caller passes the amount negated, since the row is taken off the
 * payments: a `paidBeyond` of 5 shows as −5, and one of −3 as +3. Zero would get a plus, but the
 * caller leaves that row out.
 */
const signed = (amount: number, money: Money) =>
  `${amount < 0 ? "−" : "+"}${money(Math.abs(amount))}`;

/**
 * The view uses this from two rates upwards, as a single rate would repeat the tax tile. The rate
 * is the React key, so each may occur once.
 */
const TaxByRate = ({ taxes, money }: Pick<Props, "taxes" | "money">) => (
  <section className="card flex flex-col gap-3">
    <h2 className="kv-section-title">Tax by rate</h2>
    <ul className="divide-y divide-line">
      {taxes.map(({ rate, net, tax }) => (
        <li key={rate} className="flex justify-between gap-3 py-2">
          <span>
            {rate}% on {money(net)}
          </span>
          <span className="font-semibold">{money(tax)}</span>
        </li>
      ))}
    </ul>
  </section>
);

/**
 * Built once for the module, since creating a formatter costs more than using it. The locale is
 * fixed to "en", so the charts abbreviate alike in every venue: 1234 becomes "1.2K", without a
 * currency.
 */
const compact = new Intl.NumberFormat("en", { notation: "compact", maximumFractionDigits: 1 });
/**
 * This and the other constants down here are used by components further up. That works because
 * they are read while rendering, after the whole module has run; a call at the top level above
 * them would throw.
 */
const shortNumber = (value: number) => compact.format(value);
