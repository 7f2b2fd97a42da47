/*
 * Pins down the arithmetic and the tie-breaks behind the reports with small inputs whose results
 * can be checked by hand. The functions under test get plain rows and return plain values, so no
 * rendering, network or clock is involved. Several cases feed one function into the next, as the
 * screen does: the summary and the busy hours go into the facts, and the facts into the check of
 * an answer.
 */
import { expect, test } from "vitest";
import { hourlyPeaks, itemRushWindows } from "./busy-hours";
import { dailyVariance } from "./daily-variance";
import { salesCsv } from "./export-csv";
import { reportFacts, validateReportAnswer } from "./facts";
import { dishCostMap, menuMatrix } from "./menu-matrix";
import { stockShortfallForecast } from "./preparation";
import { summariseSales } from "./sales-summary";

/**
 * A day without tax, discounts, tips or fees, so net equals gross and a test names just the
 * figures that it is about.
 */
const day = (business_date: string, gross: number, orders = 10) => ({
  ...{ business_date, gross, orders, net: gross, tax: 0, discounts: 0, tips: 0, fees: 0 },
});

test("busy hours are ranked by orders, then money, then time", () => {
  // Three hours tie at 3 orders. 13:00 leads with 90 in money, and 12:00 goes before 23:00 because
  // both have 50. 9:00 took the most money, but its one order puts it last and the limit of three
  // drops it.
  const { peakHours, summaryLabel } = hourlyPeaks([
    { hour: 23, orders: 3, gross: 50 },
    { hour: 13, orders: 3, gross: 90 },
    { hour: 12, orders: 3, gross: 50 },
    { hour: 9, orders: 1, gross: 500 },
  ]);
  expect(peakHours.map(({ hour }) => hour)).toEqual([13, 12, 23]);
  // The shares are of all 10 orders, so 3 make 30%, and the three peaks do not add up to 100%. The
  // last window wraps round midnight.
  expect(summaryLabel).toBe(
    "Observed peak hours: 13:00–14:00 (3 orders, 30%) · 12:00–13:00 (3 orders, 30%) · 23:00–00:00 (3 orders, 30%)",
  );
  expect(itemRushWindows([{ hour: 19, portions: 1 }]).summary).toBe(
    "Observed item ticket peaks: 19:00–20:00 (1 portion, 100%)",
  );
  expect(hourlyPeaks([]).sufficient).toBe(false);
});

test("a dish has a cost only when all of its ingredients have a price", () => {
  const stock = (id: string, cost: number) => ({ id, name: id, unit: "kg", qty: 1, cost });
  const line = (menu_item_id: string, stock_item_id: string, qty: number) => ({
    ...{ menu_item_id, stock_item_id, qty },
  });
  // Pilaf costs 0.5 × 1.1 = 0.55. Fried rice uses oil without a price, so its own cost is void and
  // the first match by name counts, 3.456 rounded to 3.46, not the later 8. Tea has a cost of 0,
  // which is taken as none. The burger is linked through `hq_item_id` and gets its 5 under both
  // names.
  const costs = dishCostMap(
    [stock("rice", 1.1), stock("oil", 0)],
    [line("1", "rice", 0.5), line("2", "rice", 1), line("2", "oil", 1)],
    [
      { id: "1", name: " Pilaf " },
      { id: "2", name: "Fried rice" },
      { id: "3", name: "Tea" },
      { id: "4", name: "House burger", hq_item_id: "hq 4" },
    ],
    [
      { menu_item_id: null, dish_name_match: "Pilaf", unit_production_cost: 9 },
      { menu_item_id: null, dish_name_match: "fried rice ", unit_production_cost: 3.456 },
      { menu_item_id: null, dish_name_match: "Fried rice", unit_production_cost: 8 },
      { menu_item_id: "3", dish_name_match: null, unit_production_cost: 0 },
      // The outlet has given it a name of its own.
      { menu_item_id: "hq 4", dish_name_match: "Burger", unit_production_cost: 5 },
    ],
  );
  // The restaurant's own costs come first, then the head office's.
  expect([...costs]).toEqual([
    ["pilaf", 0.55],
    ["fried rice", 3.46],
    ["burger", 5],
    ["house burger", 5],
  ]);
});

test("dishes are sorted by popularity, and by margin once all are costed", () => {
  // Soup sells more, Steak brings in more: neither leads on both counts while revenue is the
  // measure.
  const sold = [
    { name: "Soup", qty: 30, revenue: 300 },
    { name: "Steak", qty: 10, revenue: 400 },
  ];
  // Returns the mode and the first dish of two of the groups; `undefined` means that the group is
  // empty.
  const names = (costs: [string, number][]) => {
    const { highVolHighMetric, lowVolHighMetric, metricMode } = menuMatrix(sold, new Map(costs));
    return [metricMode, highVolHighMetric[0]?.name, lowVolHighMetric[0]?.name];
  };
  // Steak has no cost here, and one dish without a cost is enough to fall back from margin to
  // revenue.
  expect(names([["soup", 1]])).toEqual(["revenue", undefined, "Steak"]);
  // The steak costs more than it brings.
  expect(
    names([
      ...([
        ["soup", 1],
        ["steak", 45],
      ] as [string, number][]),
    ]),
  ).toEqual(["margin", "Soup", undefined]);
});

test("only days beyond the limits stand out", () => {
  // The four trading days average 400 / 4 = 100, so the limits are 135 and 55: 136 and 50 fall
  // outside, 130 and 84 inside. The day without orders or money must not count; with it the mean
  // would be 80 and 130 would stand out as well.
  const { deviations } = dailyVariance([
    ...[136, 50, 130, 84].map((gross, place) => day(`2026-03-0${place + 1}`, gross)),
    day("2026-03-09", 0, 0),
  ]);
  expect(deviations.map(({ percentVsMean }) => percentVsMean)).toEqual([36, -50]);
  // Two active days are one short of the three that a mean needs.
  expect(dailyVariance([day("2026-03-01", 5), day("2026-03-02", 9)]).sufficient).toBe(false);
});

test("the shortfall is what an average day uses beyond the shelf", () => {
  // The second row has no id and is matched by its name, regardless of case and spaces. That makes
  // 50 portions × 0.25 kg = 12.5 kg in 5 days, or 2.5 kg a day, and 1 kg on the shelf leaves 1.5
  // kg short.
  const { lines, facts } = stockShortfallForecast(
    5,
    [
      { menu_item_id: "1", name: "Pilaf", qty: 40 },
      { menu_item_id: null, name: "pilaf ", qty: 10 },
    ],
    [{ id: "1", name: "Pilaf" }],
    [{ menu_item_id: "1", stock_item_id: "rice", qty: 0.25 }],
    [{ id: "rice", name: "Rice", unit: "kg", qty: 1, cost: 1 }],
  );
  expect(lines).toMatchObject([{ totalUsedInRange: 12.5, shortfallForOneDay: 1.5 }]);
  expect(facts[1]?.value).toBe(
    "used 12.5 kg total, avg 2.5 kg/day, on hand 1 kg, 1-day shortfall 1.5 kg",
  );
});

test("an answer is shown with figures of the report only", () => {
  const days = [day("2026-03-01", 532, 14)];
  const busyHours = hourlyPeaks([{ hour: 19, orders: 14, gross: 532 }]);
  const facts = reportFacts(
    {
      ...{ from: "2026-03-01", to: "2026-03-01", channel: "all", busyHours, days },
      ...{ sales: summariseSales(days), methods: [], topItems: [] },
    },
    (amount) => `₹${amount.toFixed(2)}`,
  );
  expect(facts.find(({ id }) => id === "hour-19")).toEqual({
    id: "hour-19",
    label: "Peak hour 19:00–20:00",
    value: "14 orders (100%), gross ₹532.00 (532.00)",
  });
  // Cites one real fact by default, so each case below changes a single thing: the figure, the
  // citation or the flag.
  const check = (answer: string, citations = ["tot-gross"], insufficient = false) =>
    validateReportAnswer({ answer, citations, insufficient }, facts);
  // "532" passes although the facts write it with decimals, so figures are not compared as plain
  // text. The figure 890 occurs in no fact. When the answer is marked insufficient, the wrong
  // figure does not fail it but has its text replaced.
  expect(check("You sold ₹532.")).toMatchObject({ valid: true });
  expect(check("You sold ₹890.")).toMatchObject({ valid: false, badNumbers: ["890"] });
  expect(check("You sold ₹532.", ["made-up"])).toMatchObject({ valid: false });
  expect(check("It was about ₹890.", [], true)).toMatchObject({
    valid: true,
    answer: "The selected report range does not contain the figures needed.",
  });
});

test("a day on which money only went back counts", () => {
  // Without orders there is nothing to divide by, so the average is 0 and not −Infinity.
  expect(summariseSales([day("2026-03-01", -100, 0)])).toMatchObject({
    sufficient: false,
    totalGross: -100,
    avgTicket: 0,
  });
});

test("the export has one line for each day, and ends without a line feed", () => {
  // No day has a fee, so the column for delivery fees is missing from the header and the row.
  expect(salesCsv([day("2026-03-01", 532.5, 14)], "dine_in")).toBe(
    "Business date,Channel filter,Orders,Gross revenue,Net sales,Tax,Discounts,Tips\n2026-03-01,dine_in,14,532.5,532.5,0,0,0",
  );
});
