/*
 * Loads a venue's sales, cost and stock figures for one date range and channel, and shows them as
 * a sales report or as observations. The range and channel live here as state: the filters set
 * them, the sales query takes them, and its rows then run through the summary, busy-hour and
 * menu-matrix functions. What both tabs need is gathered in one object, so switching tabs changes
 * the view and not the figures. The filters, the scope and an error stand above either tab.
 */
import { useMemo, useState } from "react";
import { useAiAvailability } from "../../ai";
import { formatMoney } from "../../core/money";
import { useRestaurant } from "../../core/session/app-context";
import { describeRpcError } from "../../core/toast";
import { Tabs } from "../../core/ui/Tabs";
import { venueBusinessDate } from "../../core/venue-time";
import { hourlyPeaks, itemRushWindows } from "./busy-hours";
import type { ReportChannel } from "./channels";
import { exportSalesCsv } from "./export-csv";
import { dishCostMap, menuMatrix } from "./menu-matrix";
import { useCostAndStock, useSalesFigures } from "./queries";
import { lastDays, ReportFilters } from "./ReportFilters";
import { ReportObservations } from "./ReportObservations";
import { ReportScope } from "./ReportScope";
import { SalesReportView } from "./SalesReportView";
import { summariseSales } from "./sales-summary";

/**
 * With `as const` the ids stay literal types, so the tab state can hold just these two. The render
 * below treats whatever is not "sales" as the observations tab.
 */
const TABS = [
  { id: "sales", label: "Sales & Revenue", icon: "reports" },
  { id: "observations", label: "Rule-based observations & data Q&A", icon: "sparkles" },
] as const;

export function ReportsScreen() {
  const restaurant = useRestaurant();
  const { id, timezone, business_day_start, currency, locale } = restaurant;
  const today = venueBusinessDate(timezone, business_day_start);
  const [tab, setTab] = useState<(typeof TABS)[number]["id"]>("sales");
  // The initialiser runs on the first render alone. `today` is worked out anew on each render, so
  // a screen left open into the next business day keeps its old range until the filters set
  // another.
  const [range, setRange] = useState(() => lastDays(today, 7));
  const [channel, setChannel] = useState<ReportChannel>("all");
  const ai = useAiAvailability(restaurant);

  const figures = useSalesFigures(id, range, channel);
  const costs = useCostAndStock(restaurant);
  const { menuItems, recipes, stockItems, hqCosts } = costs;
  const { days, hours, kitchenHours, topItems, soldDishes, isLoading } = figures;
  // One message is shown at a time, and a failure of the sales figures goes before one of costs
  // and stock. The views below still render with whatever rows there are.
  const error = figures.error ?? costs.error;

  // The memo keeps the function's identity while currency and locale stay the same. The chart bars
  // in the sales view are memoised on it and would otherwise be rebuilt on each render.
  const money = useMemo(
    () => (amount: number) => formatMoney(amount, currency, locale),
    [currency, locale],
  );
  const sales = useMemo(() => summariseSales(days), [days]);
  const busyHours = useMemo(() => hourlyPeaks(hours), [hours]);
  const prepTiming = useMemo(() => itemRushWindows(kitchenHours), [kitchenHours]);
  // The cost map is built inside the memo: built outside, it would be a new Map on each render and
  // the memo would never hold.
  const classification = useMemo(
    () => menuMatrix(topItems, dishCostMap(stockItems, recipes, menuItems, hqCosts)),
    [topItems, stockItems, recipes, menuItems, hqCosts],
  );
  const portions = soldDishes.reduce((total, { qty }) => total + qty, 0);
  // Payments know no channel.
  const methods = useMemo(
    () => (channel === "all" ? figures.methods : []),
    [channel, figures.methods],
  );
  const report = {
    restaurant,
    range,
    channel,
    sales,
    days,
    busyHours,
    methods,
    paidBeyond: figures.paidBeyond,
    taxes: figures.taxes,
    refunds: figures.refunds,
    topItems,
    classification,
    money,
    isLoading,
  };

  return (
    <div className="scroll-y flex h-full flex-col gap-4 p-4 lg:p-6">
      <h1 className="sr-only">Reports</h1>
      <Tabs
        label="Report sections"
        className="shrink-0"
        tabs={TABS}
        value={tab}
        onChange={setTab}
      />
      <ReportFilters
        range={range}
        channel={channel}
        today={today}
        paidOrders={sales.totalOrders}
        onRange={setRange}
        onChannel={setChannel}
        onExport={
          days.length > 0 ? () => exportSalesCsv(restaurant.name, range, channel, days) : undefined
        }
      />
      <ReportScope
        restaurant={restaurant}
        range={range}
        channel={channel}
        paidOrders={sales.totalOrders}
        portions={portions}
        recipes={recipes.length}
        stockItems={stockItems.length}
        hasCostData={classification.hasCostData}
      />
      {error && (
        <p role="alert" className="tone-danger rounded-xl p-4 font-semibold">
          {describeRpcError(error)}
        </p>
      )}
      {tab === "sales" ? (
        <SalesReportView {...report} />
      ) : (
        <ReportObservations
          {...report}
          today={today}
          prepTiming={prepTiming}
          soldDishes={soldDishes}
          portions={portions}
          menuItems={menuItems}
          recipes={recipes}
          stockItems={stockItems}
          ai={ai}
        />
      )}
    </div>
  );
}
