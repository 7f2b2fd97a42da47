/*
 * Checks whether there is enough data to plan the kitchen's preparation, and estimates how far the
 * stock falls short of an average day. `prepReadiness` turns plain counts into a checklist with
 * links to the pages where gaps are filled. `stockShortfallForecast` goes from sold dishes through
 * their recipes to ingredient amounts, and from there to a daily average set against the shelf.
 * Neither calls the other, so the forecast also runs on incomplete data and then has fewer lines
 * or none.
 */
import { counted } from "../../core/counted";
import { roundMoney } from "../../core/money";
import { dishKey, type MenuItem, type Recipe, type StockItem } from "./menu-matrix";

export type SoldDish = { menu_item_id: string | null; name: string; qty: number };
export type PrepReadiness = ReturnType<typeof prepReadiness>;
export type StockShortfall = ReturnType<typeof stockShortfallForecast>;

type ReadinessItem = {
  id: string;
  label: string;
  detail: string;
  met: boolean;
  actionHref?: string;
  actionLabel?: string;
};

export function prepReadiness(
  paidOrders: number,
  portions: number,
  recipes: number,
  stockItems: number,
) {
  const items: ReadinessItem[] = [
    paidOrders > 0 && portions > 0
      ? {
          id: "sales",
          label: "Paid sales in selected date range",
          detail: `${counted(paidOrders, "paid order")} (${counted(portions, "dish portion")} sold)`,
          met: true,
        }
      : {
          id: "sales",
          label: "Paid sales in selected date range",
          detail:
            "0 paid orders in selected date range — widen the date range or record sales first",
          met: false,
        },
    {
      id: "recipes",
      label: "Dish ingredient recipes configured",
      detail: recipes
        ? `${counted(recipes, "dish-to-ingredient recipe link")} found`
        : "No dish recipes configured yet — link ingredients per portion in Menu → Edit dish",
      met: recipes > 0,
      actionHref: "/menu",
      actionLabel: "Configure recipes",
    },
    {
      id: "stock",
      label: "Active stock items & on-hand quantities",
      detail: stockItems
        ? `${counted(stockItems, "active stock item")} tracked`
        : "No stock items tracked yet — add ingredients and shelf counts in Stock",
      met: stockItems > 0,
      actionHref: "/stock",
      actionLabel: "Open Stock",
    },
  ];
  // One unmet item is enough to make the whole list not ready.
  return { ready: items.every(({ met }) => met), items };
}

/** What an average day uses of each ingredient, and how much of that is missing on the shelf. */
export function stockShortfallForecast(
  tradingDays: number,
  sold: readonly SoldDish[],
  menuItems: readonly MenuItem[],
  recipes: readonly Recipe[],
  stockItems: readonly StockItem[],
) {
  // At least one day, so that a range without trading doesn't divide by zero.
  const days = Math.max(1, tradingDays);
  // Serves sales rows that carry no dish id. When two dishes share a key, the later one's id is
  // used.
  const ids = new Map(menuItems.map(({ id, name }) => [dishKey(name), id]));
  const soldQty = new Map<string, number>();
  for (const { menu_item_id, name, qty } of sold) {
    const id = menu_item_id ?? ids.get(dishKey(name));
    // Rows that lead to no dish are left out, and several rows of the same dish add up.
    if (id && qty > 0) soldQty.set(id, (soldQty.get(id) ?? 0) + qty);
  }
  const usage = new Map<string, number>();
  for (const { menu_item_id, stock_item_id, qty } of recipes) {
    // With 40 portions sold and 0.15 of an ingredient in each, 6 are used; over 4 days that is 1.5
    // a day, and with 1 on hand the shortfall is 0.5. Dishes sharing an ingredient add to the same
    // entry.
    const used = (soldQty.get(menu_item_id) ?? 0) * qty;
    if (used > 0) usage.set(stock_item_id, (usage.get(stock_item_id) ?? 0) + used);
  }
  const known = new Map(stockItems.map((item) => [item.id, item]));
  // The largest shortfall comes first; among equal ones, such as all those at 0, the heavier daily
  // use does.
  const lines = [...usage]
    .flatMap(([id, used]) => {
      const item = known.get(id);
      // An ingredient that isn't in `stockItems` has no name, unit or shelf count to show, so it
      // gets no line.
      if (!item) return [];
      const avgDailyUsage = roundMoney(used / days);
      const onHandQty = roundMoney(item.qty);
      return {
        stockItemId: id,
        stockName: item.name,
        unit: item.unit,
        totalUsedInRange: roundMoney(used),
        avgDailyUsage,
        onHandQty,
        shortfallForOneDay: Math.max(0, roundMoney(avgDailyUsage - onHandQty)),
      };
    })
    .sort(
      (a, b) => b.shortfallForOneDay - a.shortfallForOneDay || b.avgDailyUsage - a.avgDailyUsage,
    );
  // The facts take the first 30 lines at most, while `lines` keeps them all. Their ids follow the
  // rank, so the same ingredient can have another id after the next calculation.
  const facts = [
    { id: "prep-days", label: "Observed active trading days in sample", value: String(days) },
    ...lines.slice(0, 30).map((line, place) => ({
      id: `prep-${place + 1}`,
      label: `${line.stockName} (${line.unit})`,
      value: `used ${line.totalUsedInRange} ${line.unit} total, avg ${line.avgDailyUsage} ${line.unit}/day, on hand ${line.onHandQty} ${line.unit}, 1-day shortfall ${line.shortfallForOneDay} ${line.unit}`,
    })),
  ];
  return { lines, facts };
}
