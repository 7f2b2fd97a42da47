/*
 * Works out what a portion of each dish costs in ingredients and sorts the sold dishes into four
 * groups, by volume and by earnings per portion. `dishCostMap` stores costs under `dishKey`, and
 * `withCost` looks them up with the same key, so sales rows are matched to costs by name and not
 * by id. `menuMatrix` compares margins only when every sold dish has a cost, and otherwise falls
 * back to revenue per portion. `describe` picks the wording by the same coverage, so title and
 * numbers agree.
 */
import { roundMoney } from "../../core/money";

export type TopItemRow = { name: string; qty: number; revenue: number };
export type Recipe = { menu_item_id: string; stock_item_id: string; qty: number };
/** An outlet's dish knows the head office's one that it follows. */
export type MenuItem = { id: string; name: string; hq_item_id?: string | null };
export type StockItem = { id: string; name: string; unit: string; qty: number; cost: number };
/** What the head office has worked out for a portion of a dish. */
export type HqDishCost = {
  menu_item_id: string | null;
  dish_name_match: string | null;
  unit_production_cost: number;
};
/** Ingredient cost of one portion, by `dishKey`. */
export type DishCostMap = ReadonlyMap<string, number>;
export type MenuClassification = ReturnType<typeof menuMatrix>;
export type ClassifiedItem = ReturnType<typeof withCost>;

export const dishKey = (name: string) => name.trim().toLowerCase();

/**
 * A dish of which one ingredient has no price has no cost of its own: half a cost would look like a fine margin. Then the
 * head office's counts.
 */
export function dishCostMap(
  stockItems: readonly StockItem[],
  recipes: readonly Recipe[],
  menuItems: readonly MenuItem[],
  hqCosts: readonly HqDishCost[] = [],
): DishCostMap {
  // Items without a positive cost are left out, so that the lookup below finds nothing for them
  // instead of a price of 0.
  const prices = new Map(
    stockItems.filter(({ cost }) => cost > 0).map(({ id, cost }) => [id, cost]),
  );
  const costs = new Map<string, number>();
  const totals = new Map<string, number>();
  for (const { menu_item_id, stock_item_id, qty } of recipes) {
    // NaN sticks to a sum: an ingredient of 0.2 × 50 adds 10, but one unpriced ingredient turns
    // the dish's whole total into NaN, in whatever order the recipes come.
    const cost = qty * (prices.get(stock_item_id) ?? Number.NaN);
    totals.set(menu_item_id, (totals.get(menu_item_id) ?? 0) + cost);
  }
  for (const { id, name } of menuItems) {
    const cost = totals.get(id);
    // NaN is falsy, so dishes with an unpriced ingredient drop out here. If two dishes share a
    // key, the later one in `menuItems` wins.
    if (cost && cost > 0) costs.set(dishKey(name), roundMoney(cost));
  }
  for (const { menu_item_id, dish_name_match, unit_production_cost: cost } of hqCosts) {
    // Written as a negation so that NaN is skipped too, which `cost <= 0` would let through.
    if (!(cost > 0)) continue;
    // A head office row fits a dish by the dish's own id or by the one it follows, so one row can
    // price several dishes. A row without an id links to none and counts by its name alone.
    const dishes = menuItems.filter(
      ({ id, hq_item_id }) => menu_item_id && [id, hq_item_id].includes(menu_item_id),
    );
    // Old bills have the old name of a dish, unless another one bears it now.
    const isTaken =
      dishes.length > 0 &&
      menuItems.some(
        (item) => !dishes.includes(item) && dishKey(item.name) === dishKey(dish_name_match ?? ""),
      );
    for (const name of [isTaken ? "" : dish_name_match, ...dishes.map((dish) => dish.name)]) {
      const key = dishKey(name ?? "");
      // The first cost stays: one from the outlet's own recipes beats the head office's, and an
      // earlier head office row beats a later one.
      if (key && !costs.has(key)) costs.set(key, roundMoney(cost));
    }
  }
  return costs;
}

/** Which dishes are popular, and which of them pay. */
export function menuMatrix(topItems: readonly TopItemRow[], costs: DishCostMap) {
  // The quantity must be above zero because `withCost` divides by it.
  const items = topItems
    .filter(({ name, qty }) => name && qty > 0)
    .map((item) => withCost(item, costs));
  const costCoverageCount = items.filter(({ unitCost }) => unitCost !== undefined).length;
  // All or nothing: a margin for some dishes and a revenue for others could not share one average.
  const hasCostData = items.length > 0 && costCoverageCount === items.length;
  const metricOf = ({ unitMargin, unitRevenue }: ClassifiedItem) => unitMargin ?? unitRevenue;
  const metric = hasCostData ? metricOf : ({ unitRevenue }: ClassifiedItem) => unitRevenue;
  const avgQty = mean(items.map(({ qty }) => qty));
  // Each dish weighs the same here, whether it sold 2 portions or 200.
  const avgMetricPerUnit = mean(items.map(metric));
  // A dish exactly on an average counts as above it, so a single sold dish lands in the high/high
  // group. With quantities 30 and 10 the average is 20, and only the first is popular.
  const group = (isPopular: boolean, isDear: boolean) =>
    items.filter(
      (item) => item.qty >= avgQty === isPopular && metric(item) >= avgMetricPerUnit === isDear,
    );
  return {
    sufficient: items.length > 0,
    metricMode: hasCostData ? ("margin" as const) : ("revenue" as const),
    hasCostData,
    costCoverageCount,
    totalItemsCount: items.length,
    ...describe(items.length, costCoverageCount),
    avgQty,
    avgMetricPerUnit,
    highVolHighMetric: group(true, true),
    highVolLowMetric: group(true, false),
    lowVolHighMetric: group(false, true),
    lowVolLowMetric: group(false, false),
  };
}

/**
 * Revenue 600 from 4 portions is 150 each; at a cost of 60 the margin is 90 a portion and 360 in
 * total. Without a cost both margins stay undefined, so they can't be mistaken for zero.
 */
function withCost(item: TopItemRow, costs: DishCostMap) {
  const unitRevenue = item.revenue / item.qty;
  const unitCost = costs.get(dishKey(item.name));
  const unitMargin = unitCost === undefined ? undefined : unitRevenue - unitCost;
  const totalMargin = unitMargin === undefined ? undefined : unitMargin * item.qty;
  return { ...item, unitRevenue, unitCost, unitMargin, totalMargin };
}

/**
 * An empty list gives 0, as the divisor is then 1.
 */
const mean = (values: readonly number[]) =>
  values.reduce((total, value) => total + value, 0) / (values.length || 1);

/**
 * No dishes must be tested first, since 0 of 0 would otherwise pass as fully costed.
 */
function describe(dishes: number, costed: number) {
  if (dishes === 0) {
    return {
      sectionTitle: "Sales Volume & Revenue Breakdown",
      metricHeading: "Revenue",
      explanation:
        "Insufficient data: 0 sold dishes in this date range. Recipe ingredient costs are also required before margin can be calculated.",
    };
  }
  if (costed === dishes) {
    return {
      sectionTitle: "Item Volume & Ingredient Margin Classification",
      metricHeading: "Ingredient Margin",
      explanation: `Computed from sold quantities, gross item revenue, and configured recipe / BOM ingredient costs (${costed}/${dishes} dishes costed; excludes labour and overhead).`,
    };
  }
  return {
    sectionTitle: "Item Volume & Gross Revenue Classification",
    metricHeading: "Revenue",
    explanation: costed
      ? `Labelled strictly as Gross Revenue because only ${costed} of ${dishes} sold dishes have recipe/BOM ingredient costs. Configure recipe ingredient costs for all dishes to compute margin.`
      : "Labelled strictly as Gross Revenue. Recipe / BOM ingredient costs are required to compute item margin.",
  };
}
